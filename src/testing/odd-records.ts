/** Copies of a record, in each of which one value is missing, null or of another type. */
export function oddOnes(record: object): object[] {
  const text = JSON.stringify(record);
  let values = 0;
  JSON.parse(text, () => values++);
  return [undefined, null, 12, 'text', [null]].flatMap((odd) =>
    Array.from({ length: values - 1 }, (_, place) => {
      let visited = 0;
      return JSON.parse(text, (_, value) => (visited++ === place ? odd : value));
    }),
  );
}

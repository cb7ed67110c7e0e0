/** What the focus reaches next on the page: a field, a choice or a button. */
export function fieldAfter(field: HTMLElement): HTMLElement | undefined {
  const onPage = field
    .closest('.ion-page')
    ?.querySelectorAll<HTMLElement>(':is(input, textarea, button):enabled');
  const reachable = [...(onPage ?? [])].filter((one) => one.getClientRects().length);
  return reachable[reachable.indexOf(field) + 1];
}

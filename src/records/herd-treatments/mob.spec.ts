import { listedOnce } from './mob';

it('keeps each animal of a mob once, by number, as whichever kind of text or number it came', () => {
  const listed = listedOnce([12, '5', 12, '12', 7, 100].map((animalCode) => ({ animalCode })));
  expect(listed.map(({ animalCode }) => Number(animalCode))).toEqual([5, 7, 12, 100]);
});

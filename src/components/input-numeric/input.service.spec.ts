import { InputService } from './input.service';

const inputService = new InputService();

it.each([
  ['1234', 3, 0, '123'],
  ['123456', undefined, 0, '123456'],
  ['12.5', 5, 0, '12'],
  ['1.2.3', 5, 1, '1.2'],
  ['12.', 5, 1, '12.'],
  ['-1234', 3, 0, '-12'],
  ['', 5, 1, ''],
])('cuts the text "%s" to %s whole and %s fraction characters: "%s"', (text, whole, fraction, kept) => {
  expect(inputService.stripNumericString(text, whole, fraction)).toBe(kept);
});

it.each([
  ['12.7', 3, 0, 12],
  ['1.99', 5, 1, 1.9],
  ['0.05', 5, 1, 0],
  ['0.0000001', 5, 2, 0],
  ['0.1', 5, 2, 0.1],
  ['1e21', 4, 0, 1000],
  [' 007 cows', 5, 0, 7],
  ['-123', 3, 0, -12],
  ['cows', 3, 0, null],
  ['.', 3, 1, null],
  ['Infinity', 3, 1, null],
])('reads "%s" with %s whole and %s fraction digits as %s', (text, whole, fraction, number) => {
  expect(inputService.getNormalisedNumericInput(text, whole, fraction)).toBe(number);
});

it.each([
  ['123456.78', '12345.7'],
  ['-12.34', '-12.3'],
  ['warm', ''],
])('turns the temperature "%s" into "%s" in its field', (typed, shown) => {
  const field = document.createElement('input');
  field.value = typed;
  field.addEventListener('input', (event) => inputService.normaliseFloatInput(event));
  field.dispatchEvent(new Event('input'));
  expect(field.value).toBe(shown);
});

/*
 * Checks that HTML keeps its words, line breaks and styles, and loses everything else.
 */
import { fromHtml } from './from-html';
import { markup } from './markup';

it.each([
  ['Wash & dry', 'Wash & dry'],
  [
    '<b>10&deg;C</b> or <em>below</em>,<br>100 m<sup>2</sup>',
    markup`<b>10°C</b> or <i>below</i>,<br>100 m<sup>2</sup>`,
  ],
  ['<p>First</p><p class="x">Second</p>', markup`First<br>Second`],
])('reads how words are set: %s', (html, text) => {
  // Compares the words alone, which works for plain and marked-up texts; the next line adds the
  // styles.
  expect(String(fromHtml(html))).toBe(String(text));
  if (typeof text !== 'string') expect(fromHtml(html)).toMatchObject({ runs: text.runs });
});

it('takes over nothing that could run, load or lead away', () => {
  const ran = vi.fn();
  vi.stubGlobal('ran', ran);
  const harmful =
    '<script>ran()</script><img src=x onerror="ran()"><a href="javascript:ran()" onclick="ran()">Tap</a>';
  // The script, the image and the drawing leave no run at all; the link leaves its word, without a
  // `link`.
  expect(fromHtml(`${harmful}<svg onload="ran()"></svg>`)).toEqual({ runs: [{ text: 'Tap' }] });
  expect(ran).not.toHaveBeenCalled();
});

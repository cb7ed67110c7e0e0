/*
 * Checks how templates, inserted values, lists and web addresses become runs, the pieces of text
 * with their styles. Most tests compare `runs` directly, since `String` drops the styles.
 */
import { joined, linked, markup } from './markup';

describe('markup', () => {
  it('knows line breaks, bold, italic and raised figures', () => {
    expect(markup`Clear <b>Paddock <i>7</i></b>?<br/>4 kg/m<sup>2</sup>`.runs).toEqual([
      { text: 'Clear ' },
      { text: 'Paddock ', bold: true },
      { text: '7', bold: true, italic: true },
      { text: '?' },
      { text: '\n' },
      { text: '4 kg/m' },
      { text: '2', raised: true },
    ]);
  });

  it('leaves alone what a person typed', () => {
    const name = '<b>Herd</b> <img src=x onerror=alert(1)> & <br> co';
    // Run 0 is "Remove ", so run 1 is the name: one piece, tags and all, in the style open around
    // it.
    expect(markup`Remove <i>${name}</i>?`.runs[1]).toEqual({ text: name, italic: true });
  });

  it('takes in other marked-up texts', () => {
    const cow = markup`<b>${407}</b>`;
    // An inserted text keeps its own bold and also takes on the italic that is open where it
    // stands.
    expect(markup`<i>Cow</i> ${cow} and <i>${cow}</i>`.runs).toEqual([
      { text: 'Cow', italic: true },
      { text: ' ' },
      { text: '407', bold: true },
      { text: ' and ' },
      { text: '407', bold: true, italic: true },
    ]);
    expect(String(markup`Cow ${cow}`)).toBe('Cow 407');
  });

  it('joins texts to a list, without those that say nothing', () => {
    expect(joined(['Urea', '', undefined, 'Lime'])).toBe('Urea, Lime');
    // Markup without runs counts as empty, and with nothing left the result is a plain text.
    expect(joined([markup``, undefined])).toBe('');
    expect(joined([markup`<b>3</b> days ago`, undefined, 'WITHHOLDING'], '\n')).toEqual(
      markup`<b>3</b> days ago<br>WITHHOLDING`,
    );
  });

  it.each([
    [
      'See https://example.com/fencing, or WWW.example.com/a_(b)?c=1.',
      'https://example.com/fencing',
      'https://WWW.example.com/a_(b)?c=1',
    ],
    ['(www.example.com)\nexample.com, ftp://example.com, javascript:alert(1)', 'https://www.example.com'],
    ['http:// and www. <https://example.com/"onclick="x">', 'https://example.com/'],
  ])('finds the web pages in "%s"', (text, ...links) => {
    const { runs } = linked(text);
    // Runs without a link add nothing to the list.
    expect(runs.flatMap(({ link = [] }) => link)).toEqual(links);
    expect(runs.map(({ text }) => text).join('')).toBe(text);
  });
});

import { addressIn } from './web-address';

/** A piece of text and its style. A line break is a "\n" in the text. */
export interface Run {
  readonly text: string;
  readonly bold?: boolean;
  readonly italic?: boolean;
  readonly raised?: boolean;
  readonly small?: boolean;
  /** The path of a drawing, on a field of 24 by 24, that is shown in place of the text. */
  readonly drawing?: string;
  /** Default: the colour of the surrounding text. */
  readonly ink?: 'danger' | 'primary' | 'secondary';
  /** The web page that a tap on the text opens. */
  readonly link?: string;
}

/** A short text with line breaks, bold, italic, small and raised words; `MarkedTextComponent` shows it. */
export class Markup {
  constructor(readonly runs: readonly Run[]) {}

  /** The text without its styles, for logs and screen readers. */
  toString(): string {
    return this.runs.map(({ text }) => text).join('');
  }
}

/** A plain or marked-up text. */
export type Message = string | Markup;

/** The styles of HTML elements. */
export const runStyles: Readonly<Record<string, keyof Run>> = {
  b: 'bold',
  strong: 'bold',
  i: 'italic',
  em: 'italic',
  sup: 'raised',
  small: 'small',
};

/**
 * Writes a marked-up text: markup`Remove <b>${mobName}</b>?<br>This can't be undone.`
 * Only the template itself is read as markup. Values stay plain text, so that a name with a "<" in it is shown as it
 * was typed.
 */
export function markup(texts: TemplateStringsArray, ...values: readonly (Message | number)[]): Markup {
  const runs: Run[] = [];
  const open = new Set<string>();
  const add = (text: string, own?: Run) => {
    if (text || own?.drawing)
      runs.push({ ...own, ...Object.fromEntries([...open].map((style) => [style, true])), text });
  };
  texts.forEach((marked, index) => {
    for (const piece of marked.split(/(<\/?(?:b|i|sup|small|br) *\/?>)/)) {
      const [, end, tag] = /^<(\/?)(b|i|sup|small|br) *\/?>$/.exec(piece) ?? [];
      if (!tag) add(piece);
      else if (tag === 'br') add('\n');
      else if (end) open.delete(runStyles[tag]);
      else open.add(runStyles[tag]);
    }
    const value = values[index];
    if (value instanceof Markup) value.runs.forEach((run) => add(run.text, run));
    else add(String(value ?? ''));
  });
  return new Markup(runs);
}

/**
 * A small drawing in a text: `markup\`${pictured(highBars, 'High')} Fence the drain\``. `meaning` is for screen
 * readers. It can be omitted beside a word that says the same.
 */
export function pictured(drawing: string, meaning = '', ink?: Run['ink']): Markup {
  return new Markup([{ text: meaning, drawing, ink }]);
}

/** Makes the web addresses in a text links. */
export function linked(text: Message): Markup {
  // The address ends before a full stop or a closing bracket.
  const address = /((?:https?:\/\/|\bwww\.)[^\s<>"]*[^\s<>"'.,;:!?)\]])/i;
  const runs = runsOf(text).flatMap((run) =>
    run.text.split(address).map((part, index): Run => {
      const link = /^www/i.test(part) ? `https://${part}` : part;
      return index % 2 && addressIn(link) ? { ...run, text: part, link } : { ...run, text: part };
    }),
  );
  return new Markup(runs.filter(({ text }) => text));
}

/** Joins texts, such as the products of a record. Empty ones are left out. */
export function joined(texts: readonly (Message | undefined)[], between = ', '): Message {
  const filled = texts.filter((text) => (text instanceof Markup ? text.runs.length : text)) as Message[];
  if (filled.every((text) => typeof text === 'string')) return filled.join(between);
  return new Markup(
    filled.flatMap((text, index) => [...(index ? [{ text: between }] : []), ...runsOf(text)]),
  );
}

function runsOf(text: Message): readonly Run[] {
  return text instanceof Markup ? text.runs : [{ text }];
}

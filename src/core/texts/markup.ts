import { addressIn } from './web-address';

/** A piece of text and how it is set. A line break is a "\n" in the text. */
export interface Run {
  readonly text: string;
  readonly bold?: boolean;
  readonly italic?: boolean;
  readonly raised?: boolean;
  readonly small?: boolean;
  /** The path of a drawing, on a field of 24 by 24, that stands in the place of the text. */
  readonly drawing?: string;
  /** In the colour of the text around it, unless it is to stand out. */
  readonly ink?: 'danger' | 'primary' | 'secondary';
  /** The web page that a tap on the text opens. */
  readonly link?: string;
}

/** A short text with line breaks, bold, italic, small and raised words; `MarkedTextComponent` shows it. */
export class Markup {
  constructor(readonly runs: readonly Run[]) {}

  /** The words alone, for a log or a screen reader. */
  toString(): string {
    return this.runs.map(({ text }) => text).join('');
  }
}

/** What a screen says: plain as it stands, or marked up. */
export type Message = string | Markup;

/** How HTML elements set what stands in them. */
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
 * Only what stands in the template itself is markup. Whatever is put in stays the plain text that it is, so that
 * a name with a "<" in it shows as the person typed it.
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
 * A small drawing among the words: `markup\`${pictured(highBars, 'High')} Fence the drain\``. Beside a word that says the
 * same, it needs no meaning.
 */
export function pictured(drawing: string, meaning = '', ink?: Run['ink']): Markup {
  return new Markup([{ text: meaning, drawing, ink }]);
}

/** A text in which web addresses can be tapped. */
export function linked(text: Message): Markup {
  // What ends a sentence or closes a bracket isn't part of the address.
  const address = /((?:https?:\/\/|\bwww\.)[^\s<>"]*[^\s<>"'.,;:!?)\]])/i;
  const runs = runsOf(text).flatMap((run) =>
    run.text.split(address).map((part, place): Run => {
      const link = /^www/i.test(part) ? `https://${part}` : part;
      return place % 2 && addressIn(link) ? { ...run, text: part, link } : { ...run, text: part };
    }),
  );
  return new Markup(runs.filter(({ text }) => text));
}

/** Texts one after the other, such as the products of a record. Those that say nothing are left out. */
export function joined(texts: readonly (Message | undefined)[], between = ', '): Message {
  const said = texts.filter((text) => (text instanceof Markup ? text.runs.length : text)) as Message[];
  if (said.every((text) => typeof text === 'string')) return said.join(between);
  return new Markup(said.flatMap((text, place) => [...(place ? [{ text: between }] : []), ...runsOf(text)]));
}

function runsOf(text: Message): readonly Run[] {
  return text instanceof Markup ? text.runs : [{ text }];
}

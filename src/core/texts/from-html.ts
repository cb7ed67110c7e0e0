import { Markup, type Message, type Run, runStyles } from './markup';

const ownLine = new Set(['p', 'div', 'li', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'tr']);
const unread = new Set(['script', 'style', 'template']);

/**
 * Reads a short HTML text from the co-operative. Only words and their styles are kept, so nothing in it can run, load
 * or open anything.
 */
export function fromHtml(html: string): Message {
  if (!/[<&]/.test(html)) return html;
  const template = document.createElement('template');
  template.innerHTML = html;
  const runs = runsIn(template.content, {});
  // No line break at the end.
  return new Markup(runs.at(-1)?.text === '\n' ? runs.slice(0, -1) : runs);
}

function runsIn(node: Node, style: Omit<Run, 'text'>): Run[] {
  return [...node.childNodes].flatMap((child): Run[] => {
    if (child instanceof Text) return [{ ...style, text: child.data.replace(/\s+/g, ' ') }];
    if (!(child instanceof Element) || unread.has(child.localName)) return [];
    if (child.localName === 'br') return [{ text: '\n' }];
    const own = runStyles[child.localName];
    const runs = runsIn(child, own ? { ...style, [own]: true } : style);
    return ownLine.has(child.localName) ? [...runs, { text: '\n' }] : runs;
  });
}

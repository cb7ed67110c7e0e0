import { linkedSignal, type WritableSignal } from '@angular/core';

/** The index of the tapped bar, until the chart gets other data. */
export function barSelection(content: () => unknown): WritableSignal<number | undefined> {
  return linkedSignal<string, number | undefined>({
    source: () => JSON.stringify(content()),
    computation: (shown, before) => (before?.source === shown ? before.value : undefined),
  });
}

/** The button whose bar or label was tapped. The room beside a bar belongs to none. */
export function tappedBar({ target }: Event): number | undefined {
  const element = target as Element;
  if (element.matches('.room')) return undefined;
  const bar = element.closest<HTMLElement>('[data-bar]')?.dataset['bar'];
  return bar === undefined ? undefined : Number(bar);
}

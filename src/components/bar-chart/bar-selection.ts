import { linkedSignal, type WritableSignal } from '@angular/core';

/** The position of the bar that was tapped; none again once the chart shows something else. */
export function barSelection(content: () => unknown): WritableSignal<number | undefined> {
  return linkedSignal<string, number | undefined>({
    source: () => JSON.stringify(content()),
    computation: (shown, before) => (before?.source === shown ? before.value : undefined),
  });
}

/** The button whose bar or words were tapped; the room beside a bar belongs to none. */
export function tappedBar({ target }: Event): number | undefined {
  const element = target as Element;
  if (element.matches('.room')) return undefined;
  const bar = element.closest<HTMLElement>('[data-bar]')?.dataset['bar'];
  return bar === undefined ? undefined : Number(bar);
}

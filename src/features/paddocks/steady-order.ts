import { computed, linkedSignal, type Signal } from '@angular/core';

import { sortedBy } from '@/core/lists/sorted-by';
import { type PaddockSummary } from '@/features/land/paddock-summaries';

type Summaries<S> = Signal<readonly S[] | undefined>;

/** Each paddock stays where it was first listed, as a finger may be on its way there. New ones come last. */
export function inSteadyOrder<S extends Pick<PaddockSummary, 'paddock'>>(
  summaries: Summaries<S>,
): Summaries<S> {
  const known = linkedSignal<readonly S[] | undefined, readonly string[]>({
    source: summaries,
    computation: (listed = [], before) => [
      ...new Set([...(before?.value ?? []), ...listed.map(({ paddock }) => paddock.externalGUID)]),
    ],
  });
  return computed(() => {
    const places = new Map(known().map((paddock, place) => [paddock, place]));
    const listed = summaries();
    return listed && sortedBy(listed, ({ paddock }) => [places.get(paddock.externalGUID)!]);
  });
}

import { computed, Injectable, signal } from '@angular/core';

import type { NavigationStack } from './navigation-stack';

/** The current stack: the selected tab's, or the root's while there are no tabs. */
@Injectable({ providedIn: 'root' })
export class ActiveStack {
  readonly root = signal<NavigationStack | undefined>(undefined);
  readonly current = computed(() => this.root()?.currentPage()?.innerStack?.() ?? this.root());

  /** The stacks of the other tabs lie out of sight. */
  isInSight(stack: NavigationStack): boolean {
    return stack === this.root() || stack === this.current();
  }
}

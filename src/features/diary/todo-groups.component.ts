/*
 * Lists groups of things to do as buttons and opens the page of the one that is clicked. The host
 * hides itself both while the input is `undefined` and when the list is empty, so a parent needn't
 * check. Titles are the track keys and should therefore differ within one list.
 */
import { Component, inject, input } from '@angular/core';

import { NavigationStack } from '@/navigation/navigation-stack';

import { type WayTo } from '@/navigation/way-to';
import { type TodoGroup } from './todos';

/** Things to do. Each links to its list. */
@Component({
  selector: 'app-todo-groups',
  host: { class: 'rows', '[hidden]': '!groups()?.length' },
  template: `
    @for (group of groups(); track group.title) {
      <button class="row go" (click)="open(group.opens)">
        <span>
          <span class="title">{{ group.title }}</span>
          <span class="soft">{{ group.subtitle }}</span>
        </span>
      </button>
    }
  `,
  styles: `
    :host {
      container-type: inline-size;
      display: block;
    }
    .title,
    .soft {
      display: block;
    }
    .soft {
      display: -webkit-box;
      overflow: hidden;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 2;
    }
    /* Large text: more lines, so that no cow is cut off. */
    @container (width < 18rem) {
      .soft {
        -webkit-line-clamp: 5;
      }
    }
  `,
})
export class TodoGroupsComponent {
  /** `undefined` while the records load. */
  readonly groups = input<readonly TodoGroup[]>();
  private readonly navigationStack = inject(NavigationStack);

  protected open(wayTo: WayTo) {
    // A `WayTo` is spread into the arguments of `push`, so its parts must stay in the order that
    // `push` takes them. Nothing here waits for the navigation to end.
    void this.navigationStack.push(...wayTo);
  }
}

/*
 * Shows a pillar's title and status beside an icon, or beside a dial for the earlier version. The
 * row's content is a single template, placed in a button that pushes `page` on the navigation
 * stack, or in a plain `div` if there is no page to open.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input } from '@angular/core';

import { NavigationStack } from '@/navigation/navigation-stack';
import { type PlainPage } from '@/navigation/page-names';

import { PlxDialBooleanComponent } from './plx-dial-boolean.component';
import { PlxStatusIconComponent } from './plx-status-icon.component';

/**
 * The status of a pillar, or whether it was met before the framework's current version. A tap opens the page that
 * explains the pillar.
 */
@Component({
  selector: 'app-plx-pillar-header',
  imports: [NgTemplateOutlet, PlxDialBooleanComponent, PlxStatusIconComponent],
  template: `
    @if (page(); as page) {
      <button class="row go" (click)="navigationStack.push(page)">
        <ng-container [ngTemplateOutlet]="standing" />
      </button>
    } @else {
      <div class="row"><ng-container [ngTemplateOutlet]="standing" /></div>
    }
    <ng-template #standing>
      <span class="standing">
        @if (isDialTicked() === undefined) {
          <app-plx-status-icon [statusText]="pillarStatus()" />
        } @else {
          <app-plx-dial-boolean [isDialTicked]="isDialTicked()!" />
        }
        <span>
          <span class="title">{{ title() }}</span>
          <span class="soft">{{ pillarStatus() }}</span>
        </span>
      </span>
    </ng-template>
  `,
  styles: `
    :host {
      display: block;
    }
    .standing {
      display: flex;
      align-items: center;
      gap: var(--gap-3);
    }
    .title,
    .soft {
      display: block;
    }
  `,
})
export class PlxPillarHeaderComponent {
  readonly title = input<string>();
  readonly pillarStatus = input<string>();
  /**
   * Has three states: `undefined` selects the status icon, while `true` and `false` select the
   * dial. A plain truth test in the template would show an unmet pillar with the icon instead.
   */
  readonly isDialTicked = input<boolean>();
  /**
   * May be missing: the people pillar has no help page for the earlier version, so its header
   * can't be tapped there.
   */
  readonly page = input<PlainPage>();
  /**
   * Not private, because the template calls it.
   */
  protected readonly navigationStack = inject(NavigationStack);
}

/*
 * Shows a heading, a text and whatever the parent puts between the tags, in this order, below a
 * warning icon on a centred card. It keeps no state and emits nothing: the parent handles its own
 * buttons and decides when the box goes. The host is as high as its parent and scrolls when the
 * card is higher than that.
 */
import { Component, input } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';

/** A warning that fills the screen. Its buttons are put inside. */
@Component({
  selector: 'app-warning-box',
  imports: [IconComponent],
  template: `
    <div class="box">
      <app-icon name="warning" />
      <h1>{{ heading() }}</h1>
      <p>{{ text() }}</p>
      <ng-content />
    </div>
  `,
  styles: `
    :host {
      display: grid;
      align-items: center;
      height: 100%;
      padding: var(--gap-5) var(--gap-4);
      overflow-y: auto;
      background: var(--secondary-deep);
    }
    .box {
      display: grid;
      gap: var(--gap-4);
      width: min(100%, 400px);
      margin: auto;
      padding: var(--gap-5) var(--gap-4);
      border-radius: var(--radius-large);
      background: var(--card);
      text-align: center;
    }
    app-icon {
      --icon: var(--touch);
      margin: 0 auto;
      color: var(--warning-ink);
    }
    h1 {
      font-size: var(--text-large);
      font-weight: 700;
    }
  `,
})
export class WarningBoxComponent {
  readonly heading = input.required<string>();
  readonly text = input.required<string>();
}

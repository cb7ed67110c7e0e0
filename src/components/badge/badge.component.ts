import { Component, input } from '@angular/core';

import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { type Message } from '@/core/texts/markup';

/** A count or a word that marks a row, green while the row stands open. */
@Component({
  selector: 'app-badge',
  imports: [MarkedTextComponent],
  template: `<app-marked-text class="badge" [class.badge-active]="active()" [text]="label()" />`,
})
export class BadgeComponent {
  readonly label = input.required<Message>();
  readonly active = input(false);
}

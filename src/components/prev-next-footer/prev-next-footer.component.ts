/*
 * Turns two modes into a footer with two columns, the right one twice as wide, and reports taps
 * through two outputs. It changes no step itself: the component around it decides which buttons
 * there are and what a tap does.
 */
import { Component, input, output } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';

/**
 * Each mode but `none` ends up in a class name, and the styles look for `-clear` there. `none`
 * holds the button's column with an empty span, while an undefined mode leaves nothing. So an
 * active Next stays in the right column if Prev is `none`, but fills the whole width if Prev is
 * undefined.
 */
export type FooterButtonMode = 'clear' | 'active' | 'disabled' | 'none';

/** Next and Prev, at the foot of a form with steps. */
@Component({
  selector: 'page-prev-next-footer',
  imports: [IconComponent],
  template: `
    @if (prevMode() === 'none') {
      <span></span>
    } @else if (prevMode()) {
      <button
        [class]="'button prev-button-' + prevMode()"
        [disabled]="prevMode() === 'disabled'"
        (click)="prevActionMethod.emit()"
      >
        <app-icon name="left" />Prev
      </button>
    }
    @if (nextMode() === 'none') {
      <span></span>
    } @else if (nextMode()) {
      <button
        [class]="'button next-button-' + nextMode()"
        [attr.aria-disabled]="nextMode() === 'disabled' || null"
        (click)="nextActionMethod.emit()"
      >
        {{ nextText() }}<app-icon name="go" />
      </button>
    }
  `,
  styles: `
    :host {
      --icon: var(--icon-small);
      display: grid;
      grid-template-columns: 1fr 2fr;
      gap: var(--gap-3);
      padding: var(--gap-3) calc(var(--gap-4) + var(--beside))
        calc(var(--gap-4) + var(--ion-safe-area-bottom, 0px));
      background: var(--card);
      box-shadow: 0 -1px 0 var(--line);
    }
    :only-child {
      grid-column: 1 / -1;
    }
    [class*='-clear'] {
      background: none;
      box-shadow: inset 0 0 0 var(--border) var(--disabled);
      color: var(--ink);
    }
  `,
})
export class PrevNextFooterComponent {
  readonly prevMode = input<FooterButtonMode>();
  readonly nextMode = input<FooterButtonMode>();
  readonly nextText = input('Next');
  /**
   * Silent while `prevMode` is `disabled`, because Prev then gets the real `disabled` attribute,
   * where Next gets only `aria-disabled`.
   */
  readonly prevActionMethod = output<void>();
  /** Also emitted while the button looks disabled: then the form leads to what is missing. */
  readonly nextActionMethod = output<void>();
}

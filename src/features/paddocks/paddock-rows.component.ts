import { Component, input, output } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { type ApplicationLine } from '@/records/land/lines';

import { type PaddockChoice } from './paddock-choice';

/** Paddocks with a tick each. Chosen ones show how much of them it was. */
@Component({
  selector: 'app-paddock-rows',
  imports: [IconComponent, MarkedTextComponent],
  host: { class: 'rows' },
  template: `
    @for (choice of choices(); track choice.paddock?.externalGUID ?? choice.line!.externalGUID) {
      <div class="paddock">
        <button
          type="button"
          class="row low"
          role="checkbox"
          [attr.aria-checked]="!!choice.line"
          (click)="toggled.emit(choice)"
        >
          <span class="tick" [class.on]="choice.line"><app-icon name="check" /></span>
          <span>
            <span>{{ choice.name }}</span>
            @if (choice.paddock?.blockArea; as hectares) {
              <span class="soft">{{ hectares }} Ha</span>
            }
            @if (choice.grazingText; as text) {
              <app-marked-text class="soft" [text]="text" />
            }
          </span>
          @if (choice.currentlyWithholding && !choice.line) {
            <span class="badge withheld">WITHHOLDING</span>
          }
        </button>
        @if (choice.line) {
          <button type="button" class="part" (click)="edited.emit(choice)">
            <app-marked-text class="soft" [text]="choice.part" />
            <span class="link">Edit</span>
          </button>
        }
      </div>
    }
  `,
  styles: `
    :host {
      --part: 9rem;
      display: block;
      container-type: inline-size;
    }
    .paddock {
      display: flex;
      content-visibility: auto;
      contain-intrinsic-size: auto var(--row-low);
    }
    /* Names have the same room with and without a tick, so that a tap moves no other paddock. */
    .row {
      flex: 1;
      min-width: 0;
      padding-inline-end: 0;
      overflow-wrap: anywhere;
    }
    .row:last-child {
      padding-inline-end: var(--part);
    }
    .row .soft {
      display: block;
      font-weight: 400;
    }
    .withheld {
      position: absolute;
      inset-inline-end: var(--gap-4);
      --badge: var(--danger-ink);
      --badge-ink: var(--light);
    }
    .part {
      display: flex;
      flex: none;
      justify-content: space-between;
      align-items: center;
      width: var(--part);
      gap: var(--gap-3);
      padding-inline: var(--gap-2) var(--gap-4);
      background: var(--card);
    }
    .part .link {
      min-height: 0;
    }

    /* Large text or a narrow phone: one below the other. */
    @container (width < 20rem) {
      .paddock {
        display: block;
        background: var(--card);
      }
      .row.low {
        flex-wrap: wrap;
        padding-inline-end: var(--gap-4);
      }
      .withheld {
        position: static;
      }
      .tick + span {
        flex-basis: 60%;
      }
      .part {
        width: auto;
        min-height: var(--touch);
        padding-inline-start: var(--gap-4);
      }
    }
  `,
})
export class PaddockRowsComponent<Line extends ApplicationLine> {
  readonly choices = input.required<readonly PaddockChoice<Line>[]>();
  readonly toggled = output<PaddockChoice<Line>>();
  readonly edited = output<PaddockChoice<Line>>();
}

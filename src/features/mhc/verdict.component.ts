/*
 * Offers Fail and Pass for one check, and below them the note that belongs to the chosen one.
 * Nothing is kept here: each tap or keystroke emits just the part that changed, and the display
 * follows only when the parent passes in a check that contains it.
 */
import { Component, computed, input, output } from '@angular/core';

import { AsTypedDirective } from '@/components/form-field/as-typed.directive';
import { IconComponent } from '@/components/icon/icon.component';
import { type PlantCheck } from '@/records/mhc-month-data';

/**
 * Ties each status to the field its note is written in. As INCOMPLETE has none, no text field
 * shows before a choice is made. The constant types let the template use note.field as a key of
 * the check.
 */
const notes = {
  COMPLETE: { field: 'comments', label: 'Comments (Optional)' },
  COMPLETE_WITH_ISSUES: { field: 'reason', label: 'What did you find & what did you do?' },
  INCOMPLETE: undefined,
} as const;

/** Pass or fail, each with its own note. */
@Component({
  selector: 'app-verdict',
  imports: [AsTypedDirective, IconComponent],
  template: `
    @let status = check().status;
    <div class="choices">
      <button
        class="button red"
        [class.open]="status !== 'COMPLETE_WITH_ISSUES'"
        [attr.aria-pressed]="status === 'COMPLETE_WITH_ISSUES'"
        (click)="answered.emit({ status: 'COMPLETE_WITH_ISSUES' })"
      >
        @if (status === 'COMPLETE_WITH_ISSUES') {
          <app-icon name="close" />
        }
        Fail
      </button>
      <button
        class="button"
        [class.open]="status !== 'COMPLETE'"
        [attr.aria-pressed]="status === 'COMPLETE'"
        (click)="answered.emit({ status: 'COMPLETE' })"
      >
        @if (status === 'COMPLETE') {
          <app-icon name="check" />
        }
        Pass
      </button>
    </div>
    @if (note(); as note) {
      <label class="field">
        <span class="caption">{{ note.label }}</span>
        <span class="growing" [attr.data-text]="check()[note.field]">
          <textarea
            #text
            asTyped
            maxlength="1000"
            [value]="check()[note.field]"
            (input)="write(note.field, text.value)"
          ></textarea>
        </span>
      </label>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--gap-4);
    }
    .button {
      --icon: var(--icon-small);
      flex: 1;
      min-height: calc(var(--touch) + var(--gap-2));
      color: var(--light);
    }
    .open {
      background: var(--card);
      box-shadow: inset 0 0 0 var(--border-strong) currentcolor;
      color: var(--secondary-ink);
    }
    .red.open {
      color: var(--danger-ink);
    }
    .field {
      grid-template-rows: auto 1fr;
      min-height: 150px;
    }
    .growing {
      align-self: stretch;
    }
  `,
})
export class VerdictComponent {
  readonly check = input.required<PlantCheck>();
  /**
   * Holds either a status or one note, never a whole check, so the parent has to lay it over the
   * check it has. Changing from Pass to Fail emits no note, so a comment is not cleared from here.
   */
  readonly answered = output<Partial<PlantCheck>>();
  protected readonly note = computed(() => notes[this.check().status]);

  /**
   * Gets the whole text of the field at each input, not only what was added.
   */
  protected write(field: 'comments' | 'reason', text: string) {
    this.answered.emit({ [field]: text });
  }
}

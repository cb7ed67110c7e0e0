/*
 * Draws records as rows, split into blocks, and turns touches into either an opened record or a
 * run action. A tap first passes the slide, which may use it up to close a row, and is then
 * emitted for the parent to navigate. Actions go straight to the runner.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';

import { blocksOf, NearDirective } from '@/components/long-list/near.directive';
import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { ActionButtonsComponent } from '@/components/record-action/action-buttons.component';
import { SearchedTextComponent } from '@/components/searched-text/searched-text.component';
import { StatusThrobberComponent } from '@/components/status-throbber/status-throbber.component';
import { type Message } from '@/core/texts/markup';
import { ActionRunner } from '@/actions/action-runner';
import { type RecordAction } from '@/actions/record-action';
import { type AnyRecord, identityOf } from '@/records/feed-object-base';

import { type RecordRow, type RecordSection, type RowText } from './record-tabs';
import { RowSlide } from './row-slide';

/** The records of a section. A tap opens one, a swipe shows its actions. */
@Component({
  selector: 'app-record-rows',
  imports: [
    ActionButtonsComponent,
    MarkedTextComponent,
    NearDirective,
    SearchedTextComponent,
    StatusThrobberComponent,
  ],
  templateUrl: './record-rows.component.html',
  styleUrl: './record-rows.component.css',
})
export class RecordRowsComponent<T extends AnyRecord> {
  readonly records = input.required<readonly T[]>();
  readonly row = input.required<RecordSection<T>['row']>();
  /** The searched text, marked in the names. */
  readonly searched = input('');
  readonly openRecord = output<T>();

  protected readonly blocks = computed(() => blocksOf(this.records()));
  protected readonly identityOf = identityOf;
  protected readonly sides = ['before', 'after'] as const;
  /**
   * One slide serves all rows of this component, so touching a row closes the one that was open
   * before.
   */
  protected readonly slide = new RowSlide();
  /** The row whose actions are shown below it. */
  protected readonly unfolded = signal<string | undefined>(undefined);
  private readonly actionRunner = inject(ActionRunner);

  /**
   * A toned text passes unchanged, a bare string becomes "plain", and anything else, also
   * `undefined`, gets an empty tone.
   */
  protected toned(text: RowText | undefined): { text?: Message; tone?: string } {
    if (typeof text === 'object' && 'tone' in text) return text;
    return { text, tone: typeof text === 'string' ? 'plain' : '' };
  }

  /**
   * The slide is asked first, even for a row without a page: asking is also what closes an open
   * row.
   */
  protected tap(record: T, { isAll }: RecordRow<T>) {
    if (!this.slide.swallowsTap() && !isAll) this.openRecord.emit(record);
  }

  /**
   * Without `standsFor`, the action gets just this record.
   */
  protected run(action: RecordAction<T>, record: T, { standsFor = [record] }: RecordRow<T>) {
    this.slide.close();
    void this.actionRunner.run(action, standsFor);
  }
}

import {
  ApplicationRef,
  Component,
  computed,
  contentChildren,
  effect,
  inject,
  Injector,
  input,
  type OnInit,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { ConfirmCancelComponent } from '@/components/confirm-cancel/confirm-cancel.component';
import { KeyboardSpacerComponent } from '@/components/keyboard-spacer/keyboard-spacer.component';
import { onPageEntered } from '@/components/page-entered';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { beginStep } from '@/components/prev-next-footer/begin-step';
import { PrevNextFooterComponent } from '@/components/prev-next-footer/prev-next-footer.component';
import { StageTrackComponent } from '@/components/stage-track/stage-track.component';
import { type AnalyticsEvent } from '@/core/analytics/analytics-names';
import { moveFocusOn } from '@/navigation/focus';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { type FormCounts } from './form-counts';
import { FormStepDirective } from './form-step.directive';

/** The inside of a page on which a record is entered or changed, in one step or several (`formStep`). */
@Component({
  selector: 'app-record-form',
  imports: [
    ConfirmCancelComponent,
    IonContent,
    KeyboardSpacerComponent,
    PageHeaderComponent,
    PrevNextFooterComponent,
    StageTrackComponent,
  ],
  templateUrl: './record-form.component.html',
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class RecordFormComponent implements OnInit {
  readonly title = input.required<string>();
  /** The text on the last step's button. */
  readonly doneText = input('Save');
  readonly canRemove = input(false);
  /** Asked before CANCEL discards what was entered. */
  readonly cancelQuestion = input<string>();
  /** Called first on CANCEL. If it returns true, the page has already navigated. */
  readonly customCancelMethod = input<() => boolean>();
  readonly counts = input<FormCounts>({});
  readonly save = output();
  readonly remove = output();

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly app = inject(ApplicationRef);
  private readonly injector = inject(Injector);
  private readonly content = viewChild.required(IonContent);
  private readonly steps = contentChildren(FormStepDirective);
  private toFocus?: HTMLElement;
  protected readonly position = signal(0);
  protected readonly step = computed(() => this.steps()[this.position()]);
  protected readonly stepNames = computed(() => this.steps().map((step) => step.formStep()));
  protected readonly isLast = computed(() => this.position() === this.steps().length - 1);

  constructor() {
    effect(() => {
      for (const step of this.steps()) {
        step.isShown.set(step === this.step());
        step.isOneOfSeveral.set(this.steps().length > 1);
      }
    });
    onPageEntered(() => {
      this.countScreen(false);
      this.toFocus?.focus();
      this.toFocus = undefined;
    });
  }

  ngOnInit() {
    this.count(...(this.counts().start ?? []));
  }

  /** Focuses the element when the user returns from a picker. */
  focusOnReturn(element: HTMLElement) {
    this.toFocus = element;
  }

  canDoPrev(): boolean {
    return this.position() > 0;
  }

  doPrev() {
    if (!this.canDoPrev()) return;
    this.move(-1);
    this.count(this.counts().previous);
  }

  /** Next or Save. If an answer is missing, it leads there instead. */
  goOn() {
    // The same touch may just have left a field and so emptied other answers: the steps only know that once it is drawn.
    this.app.tick();
    if (!this.step().canGoOn()) return this.step().focusFirstMissing();
    if (this.isLast()) {
      this.count(...(this.counts().save ?? []));
      this.save.emit();
    } else {
      this.count(this.counts().next);
      this.move(1);
    }
  }

  protected countCancel() {
    this.count(this.counts().cancel?.[this.position()]);
  }

  private move(by: number) {
    this.position.update((position) => position + by);
    moveFocusOn(this.injector, () => this.step().element);
    this.countScreen(true);
    void beginStep(this.content());
  }

  private countScreen(isMove: boolean) {
    const name = this.counts().screen?.(this.step().screenPart(), isMove);
    if (name) this.gaService.trackView(name);
  }

  private count(...events: (AnalyticsEvent | undefined)[]) {
    for (const event of events) if (event) this.gaService.trackEvent(event);
  }
}

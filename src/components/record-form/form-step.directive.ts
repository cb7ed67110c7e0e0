import { computed, Directive, ElementRef, inject, input, signal } from '@angular/core';

/** One step of a record's form, under the name that stands in the header: `<section formStep="Disease" …>`. */
@Directive({
  selector: '[formStep]',
  exportAs: 'formStep',
  host: {
    class: 'form',
    role: 'group',
    '[attr.aria-label]': 'isOneOfSeveral() ? formStep() : null',
    '[hidden]': '!isShown()',
  },
})
export class FormStepDirective {
  readonly formStep = input.required<string>();
  /** Whether all has been answered that has to be. */
  readonly isComplete = input.required<boolean>();
  /** The step's part of the name under which its screen is counted. */
  readonly screenPart = input('');
  readonly isShown = signal(false);
  /** Only then its name tells anything. */
  readonly isOneOfSeveral = signal(false);
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly faults = signal<readonly (() => unknown)[]>([]);
  /** Whether a person may go on from here. */
  readonly canGoOn = computed(() => this.isComplete() && !this.faults().some((fault) => fault()));

  /** A field tells while it can't be saved as it stands. Gives a way to forget it. */
  watch(fault: () => unknown): () => void {
    this.faults.update((faults) => [...faults, fault]);
    return () => this.faults.update((faults) => faults.filter((other) => other !== fault));
  }

  /** What can't be saved as it stands, or the first question that is required and has no answer, else the beginning. */
  firstOpen(): Element {
    const wrong = this.element.querySelector('[aria-invalid=true]');
    if (wrong) return wrong.closest('.field') ?? wrong;
    const questions = this.element.querySelectorAll('[aria-required=true], [aria-label$=required]');
    const isOpen = (it: Element) =>
      it instanceof HTMLInputElement || it instanceof HTMLTextAreaElement
        ? !it.value
        : !it.querySelector('.on');
    const open = [...questions].find((it) => !it.closest('[hidden]') && isOpen(it));
    return open?.closest('.field') ?? open ?? this.element;
  }
}

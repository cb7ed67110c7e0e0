import { computed, Directive, ElementRef, inject, input, signal } from '@angular/core';

import { isTypedIn, moveFocus, usesKeys } from '@/navigation/focus';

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

  /** To the first question that is answered wrongly, or says it is required and has no answer, else to the beginning. */
  leadToOpen(): void {
    const questions = this.element.querySelectorAll<HTMLElement>(
      '.wrong, [aria-invalid=true], [aria-required=true], [aria-label$=required]',
    );
    // What was chosen of a group bears the class "on".
    const isOpen = (it: HTMLElement) =>
      it instanceof HTMLInputElement || it instanceof HTMLTextAreaElement
        ? !it.value.trim()
        : !it.querySelector('.on');
    const isWrong = (it: HTMLElement) => it.matches('.wrong, [aria-invalid=true]') || isOpen(it);
    const open = [...questions].find((it) => !it.closest('[hidden]') && isWrong(it)) ?? this.element;
    const field = open.closest<HTMLElement>('.field') ?? open;
    field.scrollIntoView();
    // A field itself would open the phone's keyboard.
    moveFocus(isTypedIn(open) && !usesKeys() ? field : open);
  }
}

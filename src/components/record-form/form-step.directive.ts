import { computed, Directive, ElementRef, inject, input, signal } from '@angular/core';

import { moveFocus, usesKeys } from '@/navigation/focus';

/** One step of a record's form, with the name that the header shows: `<section formStep="Disease" …>`. */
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
  /** Whether all required answers are there. */
  readonly isComplete = input.required<boolean>();
  /** The step's part of its screen name in analytics. */
  readonly screenPart = input('');
  readonly isShown = signal(false);
  /** Only then screen readers hear the step's name. */
  readonly isOneOfSeveral = signal(false);
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly faults = signal<readonly (() => unknown)[]>([]);
  readonly canGoOn = computed(() => this.isComplete() && !this.faults().some((fault) => fault()));

  /** `canGoOn` is false while `fault` returns something truthy. Returns a function that ends this. */
  watch(fault: () => unknown): () => void {
    this.faults.update((faults) => [...faults, fault]);
    return () => this.faults.update((faults) => faults.filter((other) => other !== fault));
  }

  /** Moves the focus to the first question with a wrong or missing answer, else to the beginning. */
  focusFirstMissing(): void {
    const questions = this.element.querySelectorAll<HTMLElement>(
      '.wrong:not(.hint), [aria-invalid=true], [aria-required=true], [aria-label$=required]',
    );
    const first = (isIt: (it: HTMLElement) => boolean) =>
      [...questions].find((it) => !it.closest('[hidden]') && isIt(it));
    // In a group of buttons, the chosen one has the class "on".
    const isOpen = (it: HTMLElement) =>
      it instanceof HTMLInputElement || it instanceof HTMLTextAreaElement
        ? !it.value.trim()
        : !it.querySelector('.on');
    const isWrong = (it: HTMLElement) => it.matches('.wrong, [aria-invalid=true]') || isOpen(it);
    // Some amounts may be 0, others may not.
    const isZero = (it: HTMLElement) => it instanceof HTMLInputElement && Number(it.value) === 0;
    const open = first(isWrong) ?? first(isZero) ?? this.element;
    const field = open.closest<HTMLElement>('.field') ?? open;
    field.scrollIntoView();
    // A field itself would open the phone's keyboard.
    moveFocus(usesKeys() ? open : field);
  }
}

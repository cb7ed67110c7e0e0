import { Directive, ElementRef, inject, input, signal } from '@angular/core';

/** One step of a record's form, under the name that stands in the header: `<section formStep="Disease" …>`. */
@Directive({
  selector: '[formStep]',
  host: {
    class: 'form',
    role: 'group',
    '[attr.aria-label]': 'isOneOfSeveral() ? formStep() : null',
    '[hidden]': '!isShown()',
  },
})
export class FormStepDirective {
  readonly formStep = input.required<string>();
  /** Whether a person may go on from here. */
  readonly isComplete = input.required<boolean>();
  /** The step's part of the name under which its screen is counted. */
  readonly screenPart = input('');
  readonly isShown = signal(false);
  /** Only then its name tells anything. */
  readonly isOneOfSeveral = signal(false);
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The first question that is answered wrongly, or says it is required and has no answer, else the beginning. */
  firstOpen(): Element {
    const questions = this.element.querySelectorAll('.wrong, [aria-required=true], [aria-label$=required]');
    const isOpen = (it: Element) =>
      it instanceof HTMLInputElement || it instanceof HTMLTextAreaElement
        ? !it.value
        : !it.querySelector('.on');
    const open = [...questions].find((it) => !it.closest('[hidden]') && (it.matches('.wrong') || isOpen(it)));
    return open?.closest('.field') ?? open ?? this.element;
  }
}

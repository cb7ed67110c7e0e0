import { DestroyRef, Directive, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type AbstractControl } from '@angular/forms';

/** What form fields have in common: they set up their controls when they start, and report until they are gone. */
@Directive()
export abstract class FormField implements OnInit {
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit() {
    this.onInit();
  }

  /** The inputs are set, nothing is drawn yet. */
  protected abstract onInit(): void;

  /** Hands on every change of a control, whoever makes it. */
  protected reportChanges<T>(control: AbstractControl<T>, report: (value: T) => void) {
    control.valueChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(report);
  }
}

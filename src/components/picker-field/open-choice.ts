import { signal } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';

import { valueOf } from '@/components/form-field/form-signals';
import { needDescription } from '@/components/form-field/need-description';

/**
 * A name from a list with one entry for whatever it lacks, "Other" or "New". Whoever picks that entry describes
 * what is meant in a second field.
 */
export class OpenChoice {
  readonly name = new FormControl('', { nonNullable: true, validators: Validators.required });
  readonly description = new FormControl<string | null>(null);
  readonly text = valueOf(this.name);
  private readonly openEntry = signal(false);
  readonly isDescribed = this.openEntry.asReadonly();

  constructor(
    private readonly entry: 'Other' | 'New',
    private readonly shownAs = (): string => entry,
  ) {}

  /** With what the record holds that is being changed. */
  start(name: string | null | undefined, description: string | null | undefined) {
    this.take(name ?? '');
    if (this.isDescribed()) this.description.setValue(description ?? '');
  }

  take(name: string) {
    const isOpen = name === this.entry;
    this.name.setValue(isOpen ? this.shownAs() : name);
    this.openEntry.set(isOpen);
    needDescription(this.description, isOpen);
  }
}

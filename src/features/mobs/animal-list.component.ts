import {
  ChangeDetectorRef,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  model,
  signal,
  viewChild,
} from '@angular/core';

import { NumberPadDirective } from '@/components/form-field/number-pad.directive';
import { IconComponent } from '@/components/icon/icon.component';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { moveFocus, usesKeys } from '@/navigation/focus';
import { cowKey } from '@/records/herd-treatments/cow-keys';
import { type ListedAnimal } from '@/records/herd-treatments/mob';

const firstAnimals = 25;

/** The animals of a mob that a record lists. They can be changed in edit mode. */
@Component({
  selector: 'app-animal-list',
  imports: [IconComponent, NumberPadDirective],
  templateUrl: './animal-list.component.html',
  styleUrl: './animal-list.component.css',
})
export class AnimalListComponent {
  /** Not an input: on a busy phone, the next number may come before the form has passed back the last one. */
  readonly value = model<ListedAnimal[]>();
  readonly editMode = input(false);

  protected readonly expandList = signal(false);
  protected readonly isTyping = signal(false);
  /** The number in the field, if the list already has it: the user may have meant another one. */
  readonly repeated = signal<number | undefined>(undefined);
  protected readonly animals = computed(() => this.value() ?? []);
  protected readonly shown = computed(() =>
    (this.editMode() || this.expandList() ? this.animals() : this.animals().slice(0, firstAnimals)).filter(
      ({ animalCode }) => !!animalCode,
    ),
  );
  protected readonly isLong = computed(() => this.animals().length > firstAnimals);
  protected readonly isMaxInput = computed(() => this.shown().length + (this.isTyping() ? 1 : 0) >= 100);
  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');
  private readonly heading = viewChild<ElementRef<HTMLElement>>('heading');
  private readonly more = viewChild<ElementRef<HTMLElement>>('more');
  private readonly alertService = inject(AlertService);
  private readonly changeDetector = inject(ChangeDetectorRef);

  /** Adds the number that was typed, if any, and shows an empty field. */
  protected addInput() {
    const field = this.field()?.nativeElement;
    if (field) this.finaliseInput(field);
    this.isTyping.set(true);
    // The field must exist now: phones only open the keyboard for a field that gets the focus during the tap.
    this.changeDetector.detectChanges();
    this.field()?.nativeElement.focus();
    // The next number replaces one that is listed already.
    this.field()?.nativeElement.select();
  }

  /** With Enter, or the key that closes a phone's number pad, no other element gets the focus. */
  protected leave(field: HTMLInputElement, { relatedTarget }: FocusEvent) {
    const isLast = this.isMaxInput();
    const isNumber = this.finaliseInput(field);
    if (relatedTarget) return;
    if (isNumber && !isLast && usesKeys()) this.addInput();
    else moveFocus(this.repeated() && usesKeys() ? field : (this.more() ?? this.heading())?.nativeElement);
  }

  private finaliseInput(field: HTMLInputElement): boolean {
    const animalCode = Math.floor(Number(field.value));
    const isListed = this.animals().some((other) => cowKey(String(other.animalCode)) === String(animalCode));
    this.repeated.set(isListed && animalCode ? animalCode : undefined);
    if (this.repeated()) return false;
    field.value = '';
    this.isTyping.set(false);
    const isNumber = animalCode >= 1;
    if (isNumber) this.value.set([...this.animals(), { animalCode }]);
    return isNumber;
  }

  protected async remove(animal: ListedAnimal) {
    const answer = await this.alertService.confirm(
      {
        modalTitle: 'REMOVE',
        modalMessage: `Are you sure you want to remove "Cow ${animal.animalCode}"?`,
        confirmText: 'Remove',
        cancelText: 'No, keep in this group',
      },
      true,
    );
    if (!answer) return;
    this.value.set(this.animals().filter((other) => other !== animal));
    // The number in the field may no longer be a duplicate.
    if (this.repeated()) this.finaliseInput(this.field()!.nativeElement);
  }
}

import {
  ChangeDetectorRef,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';

import { NumberPadDirective } from '@/components/form-field/number-pad.directive';
import { IconComponent } from '@/components/icon/icon.component';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { moveFocus, usesKeys } from '@/navigation/focus';
import { cowKey } from '@/records/herd-treatments/cow-keys';
import { type ListedAnimal } from '@/records/herd-treatments/mob';

/** As many as a long list shows at first. */
const firstAnimals = 25;

/** The animals of a mob that a record names one by one: to read, or in edit mode to add to and take from. */
@Component({
  selector: 'app-animal-list',
  imports: [IconComponent, NumberPadDirective],
  templateUrl: './animal-list.component.html',
  styleUrl: './animal-list.component.css',
})
export class AnimalListComponent {
  readonly value = input<readonly ListedAnimal[]>();
  readonly editMode = input(false);
  readonly valueChange = output<ListedAnimal[]>();

  protected readonly expandList = signal(false);
  protected readonly isTyping = signal(false);
  /** A number in the field that the list has already. Another one may have been meant. */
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

  /** Goes straight on to the next animal when a number has just been typed. */
  protected addInput() {
    const field = this.field()?.nativeElement;
    if (field) this.finaliseInput(field);
    this.isTyping.set(true);
    // A phone opens its keyboard only for a field that takes the focus while the tap lasts.
    this.changeDetector.detectChanges();
    this.field()?.nativeElement.focus();
  }

  /** With Enter, or the key that closes a phone's number pad, nothing else takes the focus. */
  protected leave(field: HTMLInputElement, { relatedTarget }: FocusEvent) {
    const isLast = this.isMaxInput();
    const isNumber = this.finaliseInput(field);
    if (relatedTarget) return;
    if (isNumber && !isLast && usesKeys()) this.addInput();
    else moveFocus(this.repeated() && usesKeys() ? field : (this.more() ?? this.heading())?.nativeElement);
  }

  private finaliseInput(field: HTMLInputElement, animals = this.animals()): boolean {
    const animalCode = Math.floor(Number(field.value));
    const isListed = animals.some((other) => cowKey(String(other.animalCode)) === String(animalCode));
    this.repeated.set(isListed && animalCode ? animalCode : undefined);
    if (this.repeated()) return false;
    field.value = '';
    this.isTyping.set(false);
    const isNumber = animalCode >= 1;
    if (isNumber) this.valueChange.emit([...animals, { animalCode }]);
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
    const left = this.animals().filter((other) => other !== animal);
    this.valueChange.emit(left);
    // The number that waits in the field may stand there now.
    if (this.repeated()) this.finaliseInput(this.field()!.nativeElement, left);
  }
}

import { afterNextRender, Component, ElementRef, inject, Injector, input, output } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { firstControl, moveFocus } from '@/navigation/focus';

/** Entries of a kind, an `<app-entry-card>` each. The form knows which one is open. */
@Component({
  selector: 'app-entry-cards',
  imports: [IconComponent],
  template: `
    <ng-content />
    @if (addLabel(); as label) {
      <button type="button" class="link" [disabled]="!canAdd()" (click)="add()">
        <app-icon name="plus" />{{ label }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--gap-3);
    }
    .link {
      --icon: var(--icon-small);
      display: flex;
      align-items: center;
      gap: var(--gap-2);
      justify-self: end;
    }
  `,
})
export class EntryCardsComponent {
  /** Without it, no entry can be added. */
  readonly addLabel = input<string>();
  readonly canAdd = input(true);
  readonly added = output();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  protected add() {
    this.added.emit();
    // The previous card closes, which may have moved the new one off the screen.
    const showLast = () => {
      const last = [...this.element.querySelectorAll('app-entry-card')].at(-1);
      last?.scrollIntoView();
      // Unless the form has put the cursor there already.
      if (!last?.contains(document.activeElement)) moveFocus(last && firstControl(last));
    };
    afterNextRender(showLast, { injector: this.injector });
  }
}

import { afterNextRender, Component, ElementRef, inject, Injector, input, output } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';

/**
 * One of several entries on a form, such as a cow or a chemical. While it is closed, only elements with the attribute
 * `summary` are shown; the rest is only hidden, so that its fields keep their values.
 */
@Component({
  selector: 'app-entry-card',
  imports: [IconComponent],
  template: `
    @if (!isOpen()) {
      <button type="button" class="row" aria-expanded="false" [disabled]="!canOpen()" (click)="open()">
        <ng-content select="[summary]" />
        @if (canOpen()) {
          <app-icon name="down" />
        }
      </button>
    }
    <div [hidden]="!isOpen()"><ng-content /></div>
    @if (isOpen() && removeLabel(); as label) {
      <button type="button" class="link" (click)="removed.emit()">{{ label }}</button>
    }
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden;
      border-radius: var(--radius-small);
      background: var(--card);
      box-shadow: 0 0 0 1px var(--line);
    }
    .link {
      padding: 0 var(--gap-4) var(--gap-2);
      color: var(--danger-ink);
    }
  `,
})
export class EntryCardComponent {
  readonly isOpen = input.required<boolean>();
  /** False while another entry has to be finished first. */
  readonly canOpen = input(true);
  /** Without it, the entry can't be removed. */
  readonly removeLabel = input<string>();
  readonly opened = output();
  readonly removed = output();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  protected open() {
    this.opened.emit();
    // The previous card closes. If it was above this one, this one has moved.
    afterNextRender(() => this.element.scrollIntoView(), { injector: this.injector });
  }
}

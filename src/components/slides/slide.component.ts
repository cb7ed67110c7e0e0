/*
 * Lays out one slide from top to bottom. The host directive makes it a slide that the surrounding
 * component can find, without the attribute `appSlide`. The text is kept off the sides by a
 * padding of `--edge`, which the picture undoes with negative margins and a width of 100% plus
 * twice that edge; these three have to change together.
 */
import { Component, input } from '@angular/core';

import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { type Message } from '@/core/texts/markup';

import { SlideDirective } from './slide.directive';

/** A picture or a label, a title, and the content below. */
@Component({
  selector: 'app-slide',
  hostDirectives: [SlideDirective],
  imports: [MarkedTextComponent],
  template: `
    @if (image(); as address) {
      <img [src]="address" alt="" />
    }
    @if (label() !== undefined) {
      <p class="label">{{ label() }}</p>
    }
    <h1><app-marked-text [text]="heading()" /></h1>
    <ng-content />
  `,
  styles: `
    :host {
      display: grid;
      align-content: start;
      gap: var(--gap-3);
      --edge: calc(var(--gap-5) + var(--beside));
      padding-inline: var(--edge);
      text-align: center;
      font-size: var(--text-strong);
    }
    img {
      width: calc(100% + 2 * var(--edge));
      max-height: min(46vh, 100vh - 22rem);
      margin: 0 calc(-1 * var(--edge)) var(--gap-3);
      aspect-ratio: 4 / 3;
      background: var(--secondary-pale);
      object-fit: contain;
    }
    .label {
      min-height: 1.4lh;
      margin: var(--gap-6) 0 0;
      color: var(--secondary-ink);
    }
    h1 {
      font-size: var(--text-title);
      font-weight: 700;
      line-height: 1.2;
    }
  `,
})
export class SlideComponent {
  /**
   * Undefined or empty leaves the picture out. Its `alt` is empty, so screen readers pass over it,
   * and what it tells must be in the text too.
   */
  readonly image = input<string>();
  /** An empty text keeps its room. */
  readonly label = input<string>();
  readonly heading = input.required<Message>();
}

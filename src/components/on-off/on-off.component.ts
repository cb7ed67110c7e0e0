import { Component, input, output } from '@angular/core';

/** A setting that is on or off. It shows what the page says and only reports taps. */
@Component({ selector: 'app-on-off', template: '' })
export class OnOffComponent {
  readonly value = input(false);
  readonly onLabel = input('ON');
  readonly offLabel = input('OFF');
  readonly changed = output<boolean>();
}

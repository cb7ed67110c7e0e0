import { Directive } from '@angular/core';

/** What `<app-slides>` shows one at a time. */
@Directive({ selector: '[appSlide]', host: { class: 'slide' } })
export class SlideDirective {}

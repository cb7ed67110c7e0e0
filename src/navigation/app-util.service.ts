import { type ElementRef, Injectable } from '@angular/core';

import type { Page } from './pages/page';

/** What is on the screen right now: pop-ups, modal pages, pages. */
@Injectable({ providedIn: 'root' })
export class AppUtilService {
  /** The pop-up of the framework that was opened first, such as an alert box. */
  getCurrentOverlayView(): HTMLIonAlertElement | null {
    throw new Error('not built yet');
  }

  /** The modal page that was opened first. */
  getCurrentModalView(): HTMLIonModalElement | null {
    throw new Error('not built yet');
  }

  /** Closes one at most. */
  dismissAnyOverlayOrModalView(): Promise<void> {
    throw new Error('not built yet');
  }

  /** The modal page on top, or else the page on top of the stack that a person is on. */
  getCurrentPageInstance(): Page | undefined {
    throw new Error('not built yet');
  }

  /** The page at the bottom of the stack that a person is on. */
  getRootPageInstance(): Page | undefined {
    throw new Error('not built yet');
  }

  scrollElementIntoView(_elementRef: ElementRef<HTMLElement> | undefined): void {
    throw new Error('not built yet');
  }
}

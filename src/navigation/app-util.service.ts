import { DOCUMENT, type ElementRef, inject, Injectable } from '@angular/core';

import { ActiveStack } from './active-stack';
import { AppExitService } from './errors/app-exit.service';
import { type Page, pageInside } from './pages/page';

/** What is on the screen right now: pop-ups, modal pages, pages. */
@Injectable({ providedIn: 'root' })
export class AppUtilService {
  private readonly document = inject(DOCUMENT);
  private readonly activeStack = inject(ActiveStack);
  private readonly appExitService = inject(AppExitService);

  /** A pop-up of the framework's own, such as the wheel on which a time is set. */
  getCurrentOverlayView(): HTMLIonPopoverElement | null {
    return this.document.querySelector('ion-popover');
  }

  /** The modal page that was opened first. */
  getCurrentModalView(): HTMLIonModalElement | null {
    return this.getModalViews().at(0) ?? null;
  }

  /** In the order in which they were opened. */
  getModalViews(): HTMLIonModalElement[] {
    return [...this.document.querySelectorAll('ion-modal')];
  }

  /** Closes what lies over the pages, from the top, but never the notice that the app can't go on. */
  async dismissAnyOverlayOrModalView(): Promise<void> {
    if (this.appExitService.userNotified) return;
    await this.getCurrentOverlayView()?.dismiss();
    for (const modal of this.getModalViews().reverse()) await modal.dismiss();
  }

  /** The modal page on top, or else the page on top of the current stack. */
  getCurrentPageInstance(): Page | undefined {
    const modal = this.getModalViews().at(-1);
    return modal ? pageInside(modal) : this.activeStack.current()?.currentPage();
  }

  /** The page at the bottom of the current stack. */
  getRootPageInstance(): Page | undefined {
    return this.activeStack.current()?.rootPage();
  }

  /** Once what has just changed is drawn. */
  scrollElementIntoView(elementRef: ElementRef<HTMLElement> | undefined): void {
    const element = elementRef?.nativeElement;
    if (!element) console.warn('AppUtilService.scrollElementIntoView: no element');
    else setTimeout(() => element.scrollIntoView());
  }
}

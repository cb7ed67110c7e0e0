import { inject, Injectable } from '@angular/core';

import { exitApp, onBackKey } from '@/platform/app-lifecycle';

import { AppUtilService } from './app-util.service';
import { SpinnerService } from './dialogs/spinner.service';
import { NavigationService } from './navigation.service';
import type { Page } from './pages/page';

/** What the phone's back key does. */
@Injectable({ providedIn: 'root' })
export class BackButtonService {
  private readonly appUtilService = inject(AppUtilService);
  private readonly navigationService = inject(NavigationService);
  private readonly spinnerService = inject(SpinnerService);

  initialize(): void {
    onBackKey(() => void this.backButtonHandler());
  }

  /** Asks what lies on top first: a wait, a pop-up, the steps of a page, then the page itself. */
  async backButtonHandler(): Promise<void> {
    if (this.spinnerService.isShowing()) return;
    // A page on its way in is what the person means.
    await this.navigationService.getActiveNavController().idle();
    const popUp = this.appUtilService.getCurrentOverlayView();
    if (popUp) {
      await popUp.dismiss();
      return;
    }
    const page = this.appUtilService.getCurrentPageInstance();
    if (page?.canDoPrev?.()) page.doPrev?.();
    else if (page?.canGoBack?.() !== false) await this.goBack(page);
  }

  private async goBack(page: Page | undefined): Promise<void> {
    if (page?.overrideBackButton?.()) return;
    const modal = this.appUtilService.getModalViews().at(-1);
    const stack = this.navigationService.getActiveNavController();
    if (modal) await modal.dismiss();
    else if (await this.navigationService.closeMenu()) return;
    else if (stack.length() > 1) await stack.pop();
    else exitApp();
  }
}

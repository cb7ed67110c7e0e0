/*
 * Lays the status bar over the page and sets its colour and text, doing nothing in a browser.
 * `initialize` starts with a transparent bar and light text.
 */
import { inject, Injectable } from '@angular/core';

import { PlatformService } from '@/platform/platform.service';
import {
  layStatusBarOverPage,
  setStatusBarColour,
  setStatusBarText,
  type StatusBarText,
} from '@/platform/status-bar';

const transparent = '#00000000';

@Injectable({ providedIn: 'root' })
export class StatusBarService {
  private readonly platformService = inject(PlatformService);

  initialize(): void {
    if (this.platformService.isBrowser()) return;
    layStatusBarOverPage();
    this.updateStatusBar(transparent, 'lightText');
  }

  /** An iPhone's bar has no colour of its own: there the page shows through. */
  updateStatusBar(colour: string, style?: StatusBarText): void {
    if (this.platformService.isBrowser()) return;
    if (this.platformService.isAndroid()) setStatusBarColour(colour);
    // A style that is left out means light text; the previous style isn't kept.
    setStatusBarText(style === 'darkText' ? 'darkText' : 'lightText');
  }
}

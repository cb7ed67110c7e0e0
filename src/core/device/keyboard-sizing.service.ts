import { inject, Injectable } from '@angular/core';

import { PlatformService } from '@/platform/platform.service';

/** On iOS, a page can stay short after the keyboard has closed. Changing its height for a moment repairs that. */
@Injectable({ providedIn: 'root' })
export class KeyboardSizingService {
  private readonly platformService = inject(PlatformService);

  initialize(): void {
    if (!this.platformService.isIOS12()) return;
    document.addEventListener('focusout', ({ target }) => {
      const field = target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
      if (!field || target.type === 'submit') return;
      this.setPageHeight('100.1vh');
      setTimeout(() => this.setPageHeight('100vh'), 80);
    });
  }

  private setPageHeight(height: string): void {
    document.documentElement.style.height = height;
    console.log('KeyboardSizingService: page height ', height);
  }
}

/*
 * Shows the agreement's text in a block that adapts to its own width, not that of the screen. The
 * class only supplies values to the external template: two platform flags and a phone number, all
 * read once when the component is created.
 */
import { Component, inject } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { PlatformService } from '@/platform/platform.service';

/** The text of the agreement. After a change, update the date at its top. */
@Component({
  selector: 'app-agreement',
  templateUrl: './agreement.component.html',
  styles: `
    :host {
      container-type: inline-size;
      display: grid;
      gap: var(--gap-3);
      text-align: justify;
      hyphens: auto;
    }
    h3 {
      margin-top: var(--gap-3);
      text-align: start;
      font-size: var(--text-strong);
    }
    /* Large text: justified lines would have wide gaps. */
    @container (width < 18rem) {
      * {
        text-align: start;
      }
    }
  `,
})
export class AgreementComponent {
  /**
   * Must stand above the two flags: field initializers run from top to bottom, and both read it.
   */
  private readonly platformService = inject(PlatformService);
  protected readonly isAndroid = this.platformService.isAndroid();
  protected readonly isIOS = this.platformService.isIOS();
  protected readonly serviceTeamPhoneNumber = appConfig.serviceTeamPhoneNumber;
}

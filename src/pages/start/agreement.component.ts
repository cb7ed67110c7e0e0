import { Component, inject } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { PlatformService } from '@/platform/platform.service';

/** The words of the agreement. Whoever changes them changes the date at the top too. */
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
    /* Large text: a line of few words would be torn apart. */
    @container (width < 18rem) {
      * {
        text-align: start;
      }
    }
  `,
})
export class AgreementComponent {
  private readonly platformService = inject(PlatformService);
  protected readonly isAndroid = this.platformService.isAndroid();
  protected readonly isIOS = this.platformService.isIOS();
  protected readonly serviceTeamPhoneNumber = appConfig.serviceTeamPhoneNumber;
}

import { inject, Injectable, Injector } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { NetworkService } from '@/server/network/network.service';

import { AppExitService } from '../errors/app-exit.service';

/** Shows that the app is busy. Each call that shows a spinner needs one `dismissSpinner`, also after a failure. */
@Injectable({ providedIn: 'root' })
export class SpinnerService {
  private readonly appExitService = inject(AppExitService);
  private readonly injector = inject(Injector);
  private readonly networkService = inject(NetworkService);
  /** The newest last. */
  private readonly loadingStack: HTMLIonLoadingElement[] = [];

  /** Shows nothing while the app counts as offline, since nothing is waited for then. */
  async showSpinner(text: string): Promise<void> {
    if (await this.networkService.loadNetworkOffline()) {
      console.log(`SpinnerService.showSpinner: offline, not showing: ${text}`);
      return;
    }
    await this.showAlways(text);
  }

  /** Also without a connection. */
  async showAlways(text: string): Promise<void> {
    const { LoadingController } = await import('@ionic/angular/loading-controller');
    const loading = await this.injector.get(LoadingController).create({ message: text });
    this.loadingStack.push(loading);
    if (!this.appExitService.userNotified) await loading.present();
  }

  showSpinnerSendingChanges(): Promise<void> {
    return this.showSpinner(appConfig.messages.sendingChanges);
  }

  /** Closes the newest one. */
  async dismissSpinner(): Promise<void> {
    const loading = this.loadingStack.pop();
    console.log(`SpinnerService.dismissSpinner: ${loading ? this.loadingStack.length : 'none'} open`);
    await loading?.dismiss();
  }

  isShowing(): boolean {
    return this.loadingStack.length > 0;
  }
}

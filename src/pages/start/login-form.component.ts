/*
 * Runs the sign-in for two sources: the form's own fields and a one-time password that arrives as
 * an event. Both end in the same login method, which checks the network, calls the LogonService
 * and emits loginSuccess only if that reports true. What happens after a sign-in is left to the
 * parent. Apart from this, the component keeps two help addresses up to date from the
 * configuration.
 */
import { Component, computed, inject, output, signal } from '@angular/core';

import { listen } from '@/core/events/listen';
import { appConfig } from '@/core/configuration/app-config';
import { PracticesInfoService } from '@/features/support/practices-info.service';
import { AppUtilService } from '@/navigation/app-util.service';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { NetworkService } from '@/server/network/network.service';
import { LogonService } from '@/server/session/logon.service';
import { ConfigService } from '@/server/transport/config.service';

/** Signs in with name and password, or with a one-time password from another app. */
@Component({
  selector: 'app-login-form',
  templateUrl: './login-form.component.html',
  styleUrl: './login-form.component.css',
})
export class LoginFormComponent {
  readonly loginSuccess = output();

  private readonly alertService = inject(AlertService);
  private readonly appUtilService = inject(AppUtilService);
  private readonly configService = inject(ConfigService);
  private readonly logonService = inject(LogonService);
  private readonly networkService = inject(NetworkService);
  private readonly practicesInfoService = inject(PracticesInfoService);
  private readonly spinnerService = inject(SpinnerService);

  protected readonly userName = signal('');
  protected readonly password = signal('');
  /**
   * Both fields must be non-empty. The name is tested as typed, before the trimming in login.
   */
  protected readonly isComplete = computed(() => !!this.userName() && !!this.password());
  protected readonly forgotPasswordUrl = signal('');
  protected readonly forgotUsernameUrl = signal('');
  /** Prevents that a double tap submits a wrong password twice. */
  private isSubmitted = false;

  constructor() {
    // Read once at the start and again after each change of the server preferences, as another
    // server may have other addresses.
    void this.readAddresses();
    listen('serverPreferences:updated', () => void this.readAddresses());
    listen('autoLoginRequested', (userName, otp) => void this.loginWithOneTimePassword(userName, otp));
  }

  protected async onSubmit() {
    // A second tap while the first login is still running ends here, since the flag is set before
    // the first await.
    if (!this.isComplete() || this.isSubmitted) return;
    this.isSubmitted = true;
    // `finally` clears the flag after success, failure and the offline message alike, so the user
    // can try again.
    await this.login(this.userName(), this.password(), false).finally(() => (this.isSubmitted = false));
  }

  private async loginWithOneTimePassword(userName: string, otp: string): Promise<void> {
    // Empties what was typed, so the form doesn't keep a half-entered name or password next to a
    // login for possibly another user.
    this.userName.set('');
    this.password.set('');
    // Awaited before login, because login may open a spinner or an alert of its own, which this
    // call must not close.
    await this.appUtilService.dismissAnyOverlayOrModalView();
    await this.login(userName, otp, true);
  }

  private async login(userName: string, passwordOrOtp: string, isOtp: boolean): Promise<void> {
    this.practicesInfoService.forceReload();
    // Comes before the spinner, so the offline message appears without one.
    if (await this.networkService.isOfflineNow()) {
      await this.alertService.customAlert({ modalMessage: appConfig.messages.deviceOffline });
      return;
    }
    await this.spinnerService.showSpinner('Logging in');
    let isSignedOn: boolean;
    try {
      // Only the name is trimmed: " anna " is sent as "anna". Spaces can be part of a password, so
      // that goes out unchanged.
      isSignedOn = await this.logonService.logon(userName.trim(), passwordOrOtp, isOtp);
    } catch (failure) {
      await this.alertService.alert(failure);
      return;
    }
    await this.spinnerService.dismissSpinner();
    // A result of false shows no message here and leaves the form in place; a thrown failure was
    // already shown above.
    if (isSignedOn) this.loginSuccess.emit();
  }

  private async readAddresses(): Promise<void> {
    // The addresses must not be read earlier, as the configuration may still be loading when the
    // constructor runs.
    await this.configService.whenLoaded();
    this.forgotPasswordUrl.set(this.configService.getEnvConfig('forgotPasswordURL'));
    this.forgotUsernameUrl.set(this.configService.getEnvConfig('forgotUsernameUrl'));
  }
}

/*
 * Takes a user name and password and signs the user in. The order of steps matters: the logon
 * comes first, then the farm summary is loaded, and only then does navigation leave for the first
 * page. A failed logon is shown as an alert and ends the attempt, leaving the form as it was
 * filled in.
 */
import { Component, inject } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';

import { StatusBarService } from '@/core/device/status-bar.service';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { NavigationService } from '@/navigation/navigation.service';
import { Page } from '@/navigation/pages/page';
import { FarmService } from '@/server/farm/farm.service';
import { LogonService } from '@/server/session/logon.service';
import { HttpService } from '@/server/transport/http.service';

@Component({
  selector: 'page-login',
  imports: [IonContent, ReactiveFormsModule],
  templateUrl: './login.page.html',
  styleUrl: './login.page.css',
})
export class LoginPage extends Page {
  private readonly alertService = inject(AlertService);
  private readonly farmService = inject(FarmService);
  private readonly httpService = inject(HttpService);
  private readonly logonService = inject(LogonService);
  private readonly navigationService = inject(NavigationService);
  private readonly spinnerService = inject(SpinnerService);
  private readonly statusBarService = inject(StatusBarService);

  /**
   * With nonNullable the raw values are plain strings, so submitting needs no null checks.
   */
  protected readonly myForm = new FormGroup({
    userName: new FormControl('', { nonNullable: true, validators: Validators.required }),
    password: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });

  /**
   * Set on each entry, not once at creation.
   */
  protected override pageDidEnter() {
    this.statusBarService.updateStatusBar('#3a7d16', 'lightText');
  }

  protected async onSubmit() {
    const { userName, password } = this.myForm.getRawValue();
    try {
      // Cleared before the attempt, so that an error kept from earlier is not taken for one of
      // this logon.
      this.httpService.clearRecentError();
      await this.spinnerService.showSpinner('Logging in');
      // Spaces around the user name are dropped, but the password goes as typed, since a space may
      // be part of it.
      await this.logonService.logon(userName.trim(), password);
    } catch (failure) {
      await this.alertService.alert(failure);
      return;
    }
    await this.spinnerService.dismissSpinner();
    // Awaited so that the farm is known before the starting page is chosen.
    await this.farmService.loadCurrentFarmSummary(true);
    await this.navigationService.navigateOnStartup();
  }
}

/*
 * Shows whether the user wants the reminder and sends the choice to the server when the form is
 * saved. The stored choice is loaded on opening and fills the switch only if the user hasn't
 * touched it. Saving first checks the connection, then either gives a notice or sends the choice
 * behind a spinner. Errors are handled inside `saveOnline`, so every such path goes on to close
 * the page.
 */
import { Component, inject, signal } from '@angular/core';

import { CurrentFarmComponent } from '@/components/current-farm/current-farm.component';
import { OnOffComponent } from '@/components/on-off/on-off.component';
import { type FormCounts } from '@/components/record-form/form-counts';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { messages } from '@/core/configuration/messages';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { NetworkService } from '@/server/network/network.service';
import { NotificationSettingsService } from '@/server/push/notification-settings.service';

/** Turns the reminder of the monthly hygiene check on or off, for this user and device. */
@Component({
  selector: 'page-notification-settings',
  imports: [CurrentFarmComponent, FormStepDirective, OnOffComponent, RecordFormComponent],
  template: `
    <app-record-form title="NOTIFICATIONS" [counts]="counts" (save)="save()">
      <section formStep="Notifications" [isComplete]="true">
        <app-current-farm />
        <p>
          To help reduce the risk of milk quality issues you can choose to receive a reminder to complete your
          Monthly Hygiene Check.
        </p>
        <app-on-off label="Monthly Hygiene Check" [(value)]="isReminded" />
        @if (isReminded()) {
          <p>A reminder will be sent at 9am on the first Monday of every month.</p>
          <p>Please also ensure you have allowed Notifications from the app in your device's Settings.</p>
        }
      </section>
    </app-record-form>
  `,
})
export class NotificationSettingsPage extends HiddenTabsBasePage {
  private readonly alertService = inject(AlertService);
  private readonly networkService = inject(NetworkService);
  private readonly notificationSettingsService = inject(NotificationSettingsService);
  private readonly spinnerService = inject(SpinnerService);

  protected readonly counts: FormCounts = { screen: () => 'NotificationSettingsScreen' };
  /** `undefined` until it is known, or chosen before that. */
  protected readonly isReminded = signal<boolean | undefined>(undefined);

  /**
   * The stored choice can arrive after the user has tapped. With OFF tapped and `true` arriving
   * later, `false ?? true` stays false. With `||` the late value would overwrite the tap.
   */
  protected override async onInit() {
    const wasReminded = await this.notificationSettingsService.isNotificationTypeEnabled('HYGIENE_CHECK');
    this.isReminded.update((chosen) => chosen ?? wasReminded);
  }

  /** Always closes the page. A message stays open above the page below. */
  protected async save() {
    // The notice isn't awaited, because waiting until it is dismissed would keep the page open
    // behind it. Nothing is stored for later: offline, the choice is dropped.
    if (await this.networkService.loadNetworkOffline()) void this.alertService.info(messages.deviceOffline);
    else await this.saveOnline();
    // Must come after `saveOnline` has ended, so the page stays until the server has answered.
    await this.leave();
  }

  /**
   * Tells of a failed save itself and doesn't pass the error on. If it did, `save` would stop
   * before leaving.
   */
  private async saveOnline() {
    await this.spinnerService.showSpinner(messages.updatingNotificationSettings);
    try {
      // Sends the list of wanted types rather than a single switch: one entry for on, an empty
      // list for off. A further type on this page would have to be added to the same list, not
      // sent by a call of its own.
      await this.notificationSettingsService.saveSettings(this.isReminded() ? ['HYGIENE_CHECK'] : []);
      await this.spinnerService.dismissSpinner();
    } catch (error) {
      // Not awaited for the same reason as the offline notice: the page closes while the message
      // is open.
      void this.alertService.alert(error);
    }
  }
}

/*
 * Loads a farm's import setting, lets the user change it and sends it only if it differs from what
 * was saved. The farm is taken once when the page is created, and loading and saving both wait for
 * that same promise. `isOn` and `start` hold the answers on screen, while `saved` stays as the
 * state to compare them with. Answers may be given before the farm has loaded, so loading fills in
 * only what is still open. After a successful save the page closes first and then looks for
 * imported treatments.
 */
import { Component, inject, signal } from '@angular/core';

import { CurrentFarmComponent } from '@/components/current-farm/current-farm.component';
import { DateDisplayComponent } from '@/components/date-display/date-display.component';
import { OnOffComponent } from '@/components/on-off/on-off.component';
import { type FormCounts } from '@/components/record-form/form-counts';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { messages } from '@/core/configuration/messages';
import { followClock } from '@/core/dates/follow-clock';
import { type Moment } from '@/core/dates/time';
import { ImportSettingsService } from '@/features/settings/import-settings.service';
import { SaveRunner } from '@/actions/save-runner';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { mindaLive } from '@/records/external-provider';
import { type FarmProviderConfig } from '@/records/farm-summary';
import { FarmService } from '@/server/farm-data/farm.service';
import { ClientSettingsService } from '@/server/settings/client-settings.service';
import { NetworkService } from '@/server/network/network.service';

/** Whether the farm's treatments are imported from its herd-records software, and from which date on. */
@Component({
  selector: 'page-import-settings',
  imports: [
    CurrentFarmComponent,
    DateDisplayComponent,
    FormStepDirective,
    OnOffComponent,
    RecordFormComponent,
  ],
  templateUrl: './import-settings.page.html',
  styles: `
    ol {
      padding-left: var(--gap-5);
      list-style: decimal;
    }
  `,
})
export class ImportSettingsPage extends HiddenTabsBasePage {
  private readonly alertService = inject(AlertService);
  private readonly importSettingsService = inject(ImportSettingsService);
  private readonly networkService = inject(NetworkService);
  private readonly saveRunner = inject(SaveRunner);

  /** Stays the same if another farm is chosen meanwhile. */
  private readonly farm = inject(FarmService).loadCurrentFarmSummary();
  /**
   * Unset until the farm has loaded, and also afterwards if it has no such setting. Both are read
   * as off and without a date.
   */
  private saved?: FarmProviderConfig | null;
  /** `undefined` until it is known, or chosen before that. */
  protected readonly isOn = signal<boolean | undefined>(undefined);
  /** `null` imports all records. */
  protected readonly start = signal<Moment | null>(null);

  protected readonly counts: FormCounts = { screen: () => 'ImportSettingsScreen' };
  protected readonly isTrial = !inject(ClientSettingsService).isMindaIntegrationFullyLive();
  protected readonly now = followClock();

  /**
   * An answer tapped while the farm was loading wins over the saved one.
   */
  protected override async onInit() {
    this.saved = (await this.farm)?.configuredProviders?.[mindaLive];
    const wasOn = !!this.saved?.enabled;
    this.isOn.update((chosen) => chosen ?? wasOn);
    // The saved date belongs to the saved answer. If imports were on from 1 May and NO was tapped
    // before loading ended, `start` stays null; otherwise the old date would be sent along with
    // `enabled: false`.
    if (this.isOn() !== wasOn) return;
    // A saved 0 counts as no date, as it does in the comparison in `save`.
    this.start.update((chosen) => chosen || this.saved?.minimumTreatmentStartDate || null);
  }

  /**
   * A date chosen under the previous answer is dropped, so switching on begins with all records.
   */
  protected turn(isOn: boolean) {
    this.isOn.set(isOn);
    this.start.set(null);
  }

  /**
   * `onInit` began to wait for the same promise earlier, so `saved` is set before it is compared
   * here.
   */
  protected async save() {
    const farm = await this.farm;
    const config = { enabled: !!this.isOn(), minimumTreatmentStartDate: this.start() };
    // Both sides are brought to the same form first: a missing setting equals off, and a missing
    // date or 0 equals null. A farm without a setting that is left off therefore sends nothing.
    const isChanged =
      config.enabled !== !!this.saved?.enabled ||
      config.minimumTreatmentStartDate !== (this.saved?.minimumTreatmentStartDate || null);
    // Without a change there is nothing to send, so the page also closes when the device is
    // offline.
    if (!farm || !isChanged) return this.leave();
    // Returns without leaving, so the answers stay on screen for another try.
    if (await this.networkService.isOfflineNow()) return this.alertService.info(messages.deviceOffline);

    await this.saveRunner.run(this, {
      save: () => this.importSettingsService.saveImportSettings(farm, config),
      goOn: async () => {
        // Leaves before the search for treatments, so the user needn't wait for it and the message
        // appears above the page below.
        await this.leave();
        // When imports were switched off, no data is expected and none is looked for.
        if (!config.enabled || (await this.importSettingsService.hasImportedTreatments(farm))) return;
        await this.alertService.customAlert({
          modalTitle: 'OOPS',
          modalMessage:
            "We currently can't find any data for this farm.If you've just setup Tevlin it can take a few minutes for data to come through, so check again soon.",
        });
      },
    });
  }
}

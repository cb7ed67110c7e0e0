/*
 * Shows one FEP action or recommendation, with its description and the button that changes its
 * status. The followed record is the source for the title, the description and the offered change,
 * so all of them move along when the stored record does. The names of farm users are loaded apart
 * from it, and the page works without them until they arrive.
 */
import { Component, computed, inject, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { FoldedTextComponent } from '@/components/folded-text/folded-text.component';
import { IconComponent } from '@/components/icon/icon.component';
import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { ActionButtonsComponent } from '@/components/record-action/action-buttons.component';
import { followRecord } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { appConfig } from '@/core/configuration/app-config';
import { TelephonyService } from '@/core/device/telephony.service';
import { fepActionDescription, fepActionPage } from '@/features/fep-actions/fep-action-page';
import { completeAction, reopenAction } from '@/features/fep-actions/fep-action-status';
import { isAction, isCompleted } from '@/features/fep-actions/fep-actions';
import { type FepAction } from '@/records/fep-action';
import { FarmUsersService } from '@/server/farm-data/farm-users.service';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-fep-action-detail',
  imports: [
    ActionButtonsComponent,
    FactsComponent,
    FoldedTextComponent,
    IconComponent,
    MarkedTextComponent,
    RecordDetailComponent,
  ],
  templateUrl: './fep-action-detail.page.html',
  styles: `
    h2[inBand] {
      font-size: var(--text-large);
      text-wrap: balance;
    }
    .card .link {
      display: flex;
      align-items: center;
      gap: var(--gap-2);
    }
  `,
})
export class FepActionDetailPage extends RecordDetailPage {
  readonly action = input.required<FepAction>();

  private readonly farmUsersService = inject(FarmUsersService);
  /**
   * Loaded by a function of its own instead of by the name of a farm list.
   */
  private readonly users = live({ load: () => this.farmUsersService.loadUsers() });
  protected readonly shown = followRecord(this, 'fepActions', this.action, fepActionPage);
  /**
   * Read this in place of the input, which holds the record as it was when the page was opened.
   */
  protected readonly stored = computed(() => this.shown().records[0]);
  /**
   * Both kinds share this page and differ in the title by what isAction says of the record.
   */
  protected readonly title = computed(() => (isAction(this.stored()) ? 'FEP ACTION' : 'FEP RECOMMENDATION'));
  protected readonly description = computed(() => fepActionDescription(this.stored()));
  /**
   * A completed record can be reopened and any other can be completed. Reopening needs a way to
   * turn a user id into a name; until the users are loaded the lookup gets an empty list, and it
   * runs again with the real one because users is a signal.
   */
  protected readonly statusChange = computed(() =>
    isCompleted(this.stored())
      ? reopenAction((id) => this.farmUsersService.getUserDisplayName(id, this.users() ?? []))
      : completeAction,
  );

  protected readonly phoneNumber = appConfig.serviceTeamPhoneNumber;
  protected readonly telephonyService = inject(TelephonyService);
}

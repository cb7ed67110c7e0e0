import { Component, computed, inject, input } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { FoldedTextComponent } from '@/components/folded-text/folded-text.component';
import { IconComponent } from '@/components/icon/icon.component';
import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { MilestonesComponent } from '@/components/milestones/milestones.component';
import { ActionButtonsComponent } from '@/components/record-action/action-buttons.component';
import { followRecords } from '@/components/record-detail/follow-records';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { RecordDetailPage } from '@/components/record-detail/record-detail-page';
import { appConfig } from '@/core/configuration/app-config';
import { TelephonyService } from '@/core/device/telephony.service';
import {
  fepActionDescription,
  fepActionFacts,
  fepActionMilestones,
} from '@/features/fep-actions/fep-action-page';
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
    MilestonesComponent,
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
  private readonly users = live({ load: () => this.farmUsersService.loadUsers() });
  protected readonly followed = followRecords(this, 'fepActions', () => [this.action()]);
  protected readonly shown = computed(() => this.followed().records[0]);
  protected readonly title = computed(() => (isAction(this.shown()) ? 'FEP ACTION' : 'FEP RECOMMENDATION'));
  protected readonly standing = computed(() => ({
    stages: ['To Do', 'Completed'],
    at: isCompleted(this.shown()) ? 2 : 0,
  }));
  protected readonly facts = computed(() => fepActionFacts(this.shown()));
  protected readonly description = computed(() => fepActionDescription(this.shown()));
  protected readonly statusChange = computed(() =>
    isCompleted(this.shown())
      ? reopenAction((id) => this.farmUsersService.getUserDisplayName(id, this.users() ?? []))
      : completeAction,
  );
  protected readonly milestones = computed(() => fepActionMilestones(this.shown()));

  protected readonly phoneNumber = appConfig.serviceTeamPhoneNumber;
  protected readonly telephonyService = inject(TelephonyService);
}

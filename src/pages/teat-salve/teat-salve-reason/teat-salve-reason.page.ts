import { Component, computed, inject, input, signal } from '@angular/core';

import { entries } from '@/components/picker-page/picker-group';
import { PickerPageComponent } from '@/components/picker-page/picker-page.component';
import { EventService } from '@/core/events/event.service';
import { TeatSalveReasonsService } from '@/features/mobs/teat-salve-reasons.service';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';

@Component({
  selector: 'page-teat-salve-reason',
  imports: [PickerPageComponent],
  template: `<app-picker-page title="REASON FOR USE" [groups]="groups()" (picked)="selectReason($event)" />`,
})
export class TeatSalveReasonPage extends HiddenTabsBasePage {
  readonly selectedReason = input<string>();

  private readonly eventService = inject(EventService);
  private readonly teatSalveReasonsService = inject(TeatSalveReasonsService);
  private readonly reasons = signal<string[]>([]);
  protected readonly groups = computed(() => [{ options: entries(this.reasons(), this.selectedReason()) }]);

  protected override async pageDidLoad() {
    this.reasons.set(await this.teatSalveReasonsService.loadReasons());
  }

  protected selectReason(reason: string) {
    this.eventService.publish('teatSalveReason:selected', reason);
    void this.leave();
  }
}

/*
 * Asks for the reason a teat salve was used and closes with the option that was picked. The
 * reasons start out as an empty array, so the picker has one group without reasons until the
 * service has answered.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { entries } from '@/components/picker-page/picker-group';
import { PickerPageComponent } from '@/components/picker-page/picker-page.component';
import { TeatSalveReasonsService } from '@/features/mobs/teat-salve-reasons.service';
import { AskedPage } from '@/navigation/pages/asked-page';

@Component({
  selector: 'page-teat-salve-reason',
  imports: [PickerPageComponent],
  template: `<app-picker-page title="REASON FOR USE" [groups]="groups()" (picked)="close($event)" />`,
})
export class TeatSalveReasonPage extends AskedPage<'TeatSalveReasonPage'> {
  readonly selectedReason = input<string>();

  private readonly teatSalveReasonsService = inject(TeatSalveReasonsService);
  private readonly reasons = signal<string[]>([]);
  /**
   * Reads both signals, so reasons that arrive late or a changed selection rebuild the single
   * group.
   */
  protected readonly groups = computed(() => [{ options: entries(this.reasons(), this.selectedReason()) }]);

  protected override async pageDidLoad() {
    this.reasons.set(await this.teatSalveReasonsService.loadReasons());
  }
}

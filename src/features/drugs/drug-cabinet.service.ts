import { inject, Injectable } from '@angular/core';

import { AlertService } from '@/navigation/dialogs/alert.service';
import { DrugCabinetEntry } from '@/records/drug-cabinet-entry';
import { FarmService } from '@/server/farm-data/farm.service';

import { type DrugSelection } from './drug-picker';

@Injectable({ providedIn: 'root' })
export class DrugCabinetService {
  private readonly alertService = inject(AlertService);
  private readonly farmService = inject(FarmService);

  /**
   * Remembers a drug that the farm has used for the first time. The treatment is saved by then, so a refusal is told
   * and stops nothing: the entry stays stored and is sent again.
   */
  async addUsed({ drug, category, shouldAddToCabinet }: DrugSelection, farmId: number): Promise<void> {
    if (!shouldAddToCabinet) return;
    const entry = new DrugCabinetEntry(farmId, drug, category);
    await this.farmService
      .saveAndSubmitDrugCabinetEntry(entry)
      .catch((error: unknown) => this.alertService.alert(error));
  }
}

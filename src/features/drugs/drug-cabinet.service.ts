import { inject, Injectable } from '@angular/core';

import { AlertService } from '@/navigation/dialogs/alert.service';
import { DrugCabinetEntry } from '@/records/drug-cabinet-entry';
import { type FarmReference } from '@/records/feed-object-base';
import { asNew } from '@/records/merge/edit';
import { FarmService } from '@/server/farm-data/farm.service';

import { type DrugSelection } from './drug-picker';

@Injectable({ providedIn: 'root' })
export class DrugCabinetService {
  private readonly alertService = inject(AlertService);
  private readonly farmService = inject(FarmService);

  /**
   * Adds newly used drugs to the farm's cabinet. By then, the treatment is saved. A refused entry shows an alert, but
   * stays stored and is sent again.
   */
  async addUsed(
    { idFarmLogical }: FarmReference,
    fields: readonly { readonly selection?: DrugSelection }[],
  ): Promise<void> {
    for (const { selection } of fields) {
      if (!selection?.shouldAddToCabinet) continue;
      const entry = new DrugCabinetEntry(idFarmLogical!, selection.drug, selection.category);
      await this.farmService
        .save('drugCabinetEntries', asNew(entry))
        .catch((error: unknown) => this.alertService.alert(error));
    }
  }
}

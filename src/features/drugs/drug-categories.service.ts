import { inject, Injectable } from '@angular/core';

import { KeyService } from '@/records/key.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { type DrugCategory } from './drug-categories';

@Injectable({ providedIn: 'root' })
export class DrugCategoriesService {
  private readonly keyService = inject(KeyService);
  private readonly sessionStorageService = inject(SessionStorageService);

  loadDrugCategories(): Promise<DrugCategory[]> {
    return this.sessionStorageService.loadValue<DrugCategory[]>(this.keyService.getDrugCategoriesKey(), []);
  }
}

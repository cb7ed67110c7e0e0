import { inject, Injectable } from '@angular/core';

import { named } from '@/core/lists/named';
import { KeyService } from '@/records/key.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { type DrugCategory } from './drug-categories';

@Injectable({ providedIn: 'root' })
export class DrugCategoriesService {
  private readonly keyService = inject(KeyService);
  private readonly sessionStorageService = inject(SessionStorageService);

  async loadDrugCategories(): Promise<DrugCategory[]> {
    const key = this.keyService.getDrugCategoriesKey();
    const categories = named(await this.sessionStorageService.loadValue<DrugCategory[]>(key));
    return categories.map((category) => ({ ...category, drugs: named(category.drugs) }));
  }
}

/*
 * Loads the drug categories from session storage and passes both the categories and the drugs in
 * each through `named`.
 */
import { inject, Injectable } from '@angular/core';

import { named } from '@/core/lists/named';
import { feedKeys } from '@/records/feed-keys';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { type DrugCategory } from './drug-categories';

@Injectable({ providedIn: 'root' })
export class DrugCategoriesService {
  private readonly sessionStorageService = inject(SessionStorageService);

  async loadDrugCategories(): Promise<DrugCategory[]> {
    const categories = named(
      await this.sessionStorageService.loadValue<DrugCategory[]>(feedKeys.TORV_DRUG_CATEGORIES),
    );
    // The spread makes new category objects, so the loaded ones keep their own `drugs`.
    return categories.map((category) => ({ ...category, drugs: named(category.drugs) }));
  }
}

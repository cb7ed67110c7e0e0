import { inject, Injectable } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { FarmService } from '@/server/farm/farm.service';

import { previousTreatments } from './history';

@Injectable({ providedIn: 'root' })
export class HistoryService {
  private readonly clock = inject(Clock);
  private readonly farmService = inject(FarmService);

  async loadPreviousTreatments(animalIdOrBirthId: string, diseaseName: string): Promise<AnimalTreatment[]> {
    const [treatments, sickAndDiseased] = await Promise.all([
      this.farmService.loadAnimalTreatments(),
      this.farmService.loadSickAndDiseased(),
    ]);
    return previousTreatments(animalIdOrBirthId, diseaseName, treatments, sickAndDiseased, this.clock.now());
  }
}

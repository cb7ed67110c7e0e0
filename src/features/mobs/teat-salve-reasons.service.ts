import { inject, Injectable } from '@angular/core';

import { named } from '@/core/lists/named';
import { KeyService } from '@/records/key.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { reasonNames } from './teat-salves';

/** Why teats are sprayed: the co-operative's list. */
@Injectable({ providedIn: 'root' })
export class TeatSalveReasonsService {
  private readonly keyService = inject(KeyService);
  private readonly sessionStorageService = inject(SessionStorageService);

  async loadReasons(): Promise<string[]> {
    const key = this.keyService.getTeatSalveReasonKey();
    return reasonNames(named(await this.sessionStorageService.loadValue<{ name: string }[]>(key)));
  }
}

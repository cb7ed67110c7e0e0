import { inject, Injectable } from '@angular/core';

import { KeyService } from '@/records/key.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { reasonNames } from './teat-salves';

/** Why teats are sprayed: the co-operative's list. */
@Injectable({ providedIn: 'root' })
export class TeatSalveReasonsService {
  private readonly keyService = inject(KeyService);
  private readonly sessionStorageService = inject(SessionStorageService);

  async loadReasons(): Promise<string[]> {
    return reasonNames(
      await this.sessionStorageService.loadValue(this.keyService.getTeatSalveReasonKey(), []),
    );
  }
}

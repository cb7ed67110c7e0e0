import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class LogonService {
  /** Completes when everything of the user's farms is on the device; fails with an `AppError`. */
  logon(_userName: string, _passwordOrOtp: string, _isOtp = false): Promise<void> {
    throw new Error('not built yet');
  }
}

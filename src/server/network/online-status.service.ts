import { Injectable } from '@angular/core';

export interface OnlineStatus {
  isOnline: boolean;
  /** Records wait to be sent. */
  hasQueuedChanges: boolean;
  /** The server has refused a change that is still waiting. */
  hasSyncError: boolean;
}

@Injectable({ providedIn: 'root' })
export class OnlineStatusService {
  loadStatus(): Promise<OnlineStatus> {
    throw new Error('not built yet');
  }

  loadMostRecentStatus(): Promise<OnlineStatus> {
    throw new Error('not built yet');
  }
}

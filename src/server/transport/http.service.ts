import { Injectable } from '@angular/core';

/** Sends JSON to the record server, and remembers when that last failed. */
@Injectable({ providedIn: 'root' })
export class HttpService {
  post<T>(_url: string, _body: object, _timeoutMs: number): Promise<T> {
    throw new Error('not built yet');
  }

  hasRecentError(): boolean {
    throw new Error('not built yet');
  }

  clearRecentError(): void {
    throw new Error('not built yet');
  }
}

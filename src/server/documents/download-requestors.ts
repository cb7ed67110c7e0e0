import { InjectionToken } from '@angular/core';

/** The server's id of a document, and its name in the app's data folder. */
export interface DownloadableFileSpec {
  fileId: string;
  fileName: string;
}

/** A service with documents that the user can read without a connection. */
export interface DownloadRequestor {
  loadWantedFiles(): Promise<DownloadableFileSpec[]>;
}

/**
 * Provided at boot, each with `multi: true`. Documents that none of them returns any more are deleted.
 */
export const downloadRequestors = new InjectionToken<readonly DownloadRequestor[]>('download requestors', {
  providedIn: 'root',
  factory: () => [],
});

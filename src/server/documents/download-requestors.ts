import { InjectionToken } from '@angular/core';

/** One document that belongs on the device: the server's id of it, and its name in the app's data folder. */
export interface DownloadableFileSpec {
  fileId: string;
  fileName: string;
}

/** A service that knows documents which the user will want to read without a connection. */
export interface DownloadRequestor {
  loadWantedFiles(): Promise<DownloadableFileSpec[]>;
}

/**
 * All of them, each provided at boot with `multi: true`: a document that none of them wants any more is deleted.
 */
export const downloadRequestors = new InjectionToken<readonly DownloadRequestor[]>('download requestors', {
  providedIn: 'root',
  factory: () => [],
});

/*
 * Shows a PDF file in the phone's viewer and turns a failure into an `AppError` with a message for
 * the user. In a browser it fails before the viewer is asked.
 */
import { inject, Injectable } from '@angular/core';

import { ErrorService } from '@/core/errors/error.service';
import { viewDocument } from '@/platform/documents';
import { PlatformService } from '@/platform/platform.service';

@Injectable({ providedIn: 'root' })
export class FileOpenerService {
  private readonly platformService = inject(PlatformService);
  private readonly errorService = inject(ErrorService);

  /** Completes when the phone shows the document; fails with a message for the user. */
  async openPDFFileInViewer(fileName: string): Promise<void> {
    if (this.platformService.isBrowser()) {
      return this.errorService.rejectWithUserVisibleMessage('View feature not available in the browser');
    }
    console.log(`FileOpenerService.openPDFFileInViewer: ${fileName}`);
    try {
      // The `await` is needed: if the promise were returned as it is, its rejection would pass by
      // the `catch`.
      await viewDocument(fileName);
    } catch (error) {
      console.error('FileOpenerService.openPDFFileInViewer: ', error);
      return this.errorService.rejectWithUnableToOpenDocument();
    }
  }
}

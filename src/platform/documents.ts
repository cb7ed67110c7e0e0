import { bareFileName, dataFolder, isMissing, renameOwnFile } from './files';

/**
 * Downloads a document into the app's data folder. Nothing is written unless all of it arrives within the time limit.
 * It goes through the phone's memory rather than its file transfer, which asks owners of older phones for access to
 * all of their files.
 */
export async function downloadDocument(
  url: string,
  headers: Record<string, string>,
  name: string,
  timeoutMs: number,
): Promise<void> {
  const path = bareFileName(name);
  const { CapacitorHttp, Filesystem, directory } = dataFolder();
  const limits = { connectTimeout: timeoutMs, readTimeout: timeoutMs };
  const request = CapacitorHttp.get({ url, headers, responseType: 'blob', ...limits });
  const { status, data } = await within(timeoutMs, request);
  if (status !== 200 || typeof data !== 'string') throw new Error(`No document, but status ${status}`);
  if (!isPdf(data)) throw new Error('Something else than a document');
  const arriving = `${path}.new`;
  try {
    await Filesystem.writeFile({ path: arriving, data, directory });
    await renameOwnFile(arriving, path);
  } catch (failure) {
    // Half a document would take the last room on a full phone, where records need it.
    await deleteDocument(arriving);
    throw failure;
  }
}

/** Completes when the phone's viewer shows it. */
export async function viewDocument(name: string): Promise<void> {
  const path = bareFileName(name);
  const { FileViewer, Filesystem, directory } = dataFolder();
  const { uri } = await Filesystem.getUri({ path, directory });
  await FileViewer.openDocumentFromLocalPath({ path: uri });
}

/** Does nothing if the document doesn't exist. */
export async function deleteDocument(name: string): Promise<void> {
  const path = bareFileName(name);
  const { Filesystem, directory } = dataFolder();
  await Filesystem.deleteFile({ path, directory }).catch((error: unknown) => {
    if (!isMissing(error)) throw error;
  });
}

/** During maintenance, a server may send a web page with status 200 in place of the document. */
function isPdf(base64: string): boolean {
  // Android breaks the text into lines.
  const start = base64.slice(0, 1400).replace(/\s/g, '').slice(0, 1368);
  return atob(start).slice(0, 1024).includes('%PDF-');
}

async function within<T>(timeoutMs: number, work: Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout>;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`Not there after ${timeoutMs} ms`)), timeoutMs);
  });
  return Promise.race([work, late]).finally(() => clearTimeout(timer));
}

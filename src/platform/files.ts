import { phone } from './phone';

/** The app's own files are in the same folder as the documents that the server names. */
const ownFiles = ['filestorage.json'];

/**
 * Checks file names that come from outside. They must name a file directly in the app's data folder: no other folder,
 * even if something decodes the name, no hidden file, and none of the app's own.
 */
export function bareFileName(name: string): string {
  if (!isBareFileName(name)) throw new Error('Not the name of a document');
  return name;
}

export function isBareFileName(name: string | null | undefined): name is string {
  return (
    !!name &&
    !name.startsWith('.') &&
    !/[/\\:\u0000-\u001f]|%(25)*(2f|5c|00)/i.test(name) &&
    !ownFiles.some((own) => name.toLowerCase().startsWith(own))
  );
}

/** The text of one of the app's own files. `null` if it doesn't exist. */
export async function readOwnFile(name: string): Promise<string | null> {
  const { directory, encoding, Filesystem } = dataFolder();
  try {
    return (await Filesystem.readFile({ path: name, directory, encoding })).data as string;
  } catch (error) {
    if (isMissing(error)) return null;
    throw error;
  }
}

export async function writeOwnFile(name: string, text: string): Promise<void> {
  const { directory, encoding, Filesystem } = dataFolder();
  await Filesystem.writeFile({ path: name, data: text, directory, encoding });
}

/** Replaces a file that already has the new name. */
export async function renameOwnFile(from: string, to: string): Promise<void> {
  const { directory, Filesystem } = dataFolder();
  await Filesystem.rename({ from, to, directory, toDirectory: directory });
}

export function isMissing(error: unknown): boolean {
  return (error as { code?: string }).code === 'OS-PLUG-FILE-0008';
}

/** The folder of the app's files, with the plug-ins for them. */
export function dataFolder() {
  if (!phone) throw new Error('A browser has no data folder');
  return { ...phone, directory: phone.Directory.Data, encoding: phone.Encoding.UTF8 };
}

import { phone, platformName } from './phone';

/** Whether an app is installed, by its URL scheme on an iPhone and by its package on Android. */
export async function isAppThere(schemeOrPackage: string): Promise<boolean> {
  return (await phone?.AppLauncher.canOpenUrl({ url: schemeOrPackage }))?.value ?? false;
}

/** Hands an address to the operating system: a page to the browser, "tel:" to the dialler, a scheme to its app. */
export async function openByPhone(address: string): Promise<void> {
  const opened = await phone?.AppLauncher.openUrl({ url: address });
  if (!opened?.completed) throw new Error('Nothing on this phone opens the address');
}

/** Starts an app with an address that no other app may read. On an iPhone, the scheme alone decides. */
export async function openInApp(address: string, androidPackage: string): Promise<void> {
  if (platformName() === 'android') await phone?.SiblingApp.open({ address, androidPackage });
  else await openByPhone(address);
}

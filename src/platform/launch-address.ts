import { phone } from './phone';

/**
 * Calls back with each address that opens or resumes the app. Completes after the one that started it, if any. When the
 * page is loaded again, the phone still returns that one, though it has been dealt with.
 */
export async function onLaunchAddress(open: (address: string) => void): Promise<void> {
  if (!phone) return;
  await phone.App.addListener('appUrlOpen', ({ url }) => open(url));
  const [start] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  const launch = start?.type === 'reload' ? undefined : await phone.App.getLaunchUrl();
  if (launch?.url) open(launch.url);
}

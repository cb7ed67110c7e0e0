import { phone } from './phone';

/**
 * Hands over each address that opens or resumes the app. Completes when the one that started it, if any, has been
 * handed over. After a restart of the page the phone still names that one, though it has had its effect.
 */
export async function onLaunchAddress(open: (address: string) => void): Promise<void> {
  if (!phone) return;
  await phone.App.addListener('appUrlOpen', ({ url }) => open(url));
  const [start] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  const launch = start?.type === 'reload' ? undefined : await phone.App.getLaunchUrl();
  if (launch?.url) open(launch.url);
}

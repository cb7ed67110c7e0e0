/*
 * Checks the order in which listeners hear of a pause, a link and the return of the app.
 */
import { startOnPhone } from '@/testing/start-on-phone';

import { onPause, onResume } from './app-lifecycle';
import { onLaunchAddress } from './launch-address';

it('tells of the link that brings the app back before it says that the app is back', async () => {
  const phone = await startOnPhone();
  const news: string[] = [];
  onPause(() => news.push('paused'));
  onResume(() => news.push('resumed first'));
  // The call at the end unsubscribes at once, so this text must never turn up.
  onResume(() => news.push('resumed second'))();
  await onLaunchAddress((url) => news.push(url));
  // Nothing was paused yet, so this adds no news.
  await phone.resume();
  await phone.pause();
  await phone.openLink('vantelle://?destination=default');
  expect(news).toEqual(['paused', 'vantelle://?destination=default', 'resumed first']);
});

/*
 * Follows push tokens and messages through a fake iPhone, from registration to a tapped
 * notification.
 */
import { startOnPhone } from '@/testing/start-on-phone';

import { applePushToken, onPushMessage, receivePushTokens } from './push';

it('gives an iPhone both of its tokens, and the message whose tap started the app', async () => {
  const phone = await startOnPhone('ios');
  const [first, second] = [vi.fn(), vi.fn()];
  for (const receiver of [first, second]) {
    await receivePushTokens(receiver);
    await vi.waitFor(() => expect(receiver.mock.calls).toEqual([['firebase-token']]));
  }
  // The second receiver has replaced the first, which gets no further token.
  expect(first).toHaveBeenCalledOnce();
  expect(await applePushToken()).toBe('apple-token');
  phone.notifications = 'denied';
  // The token is still stored, but is withheld without permission.
  expect(await applePushToken()).toBe('');

  // Tapped before anyone listens, this message must still reach the later callback.
  await phone.tapPush({ custom_messageType: 'HYGIENE_CHECK' });
  const messages = vi.fn();
  await onPushMessage(messages);
  await phone.receivePush({ custom_messageType: 'OTHER' });
  expect(messages.mock.calls).toEqual([
    [{ custom_messageType: 'HYGIENE_CHECK', tap: 'background' }],
    [{ custom_messageType: 'OTHER' }],
  ]);
});

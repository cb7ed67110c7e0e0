/*
 * Walks through the order of the pages on the way to the tabs, then through the footprints that
 * decide whether the news is shown.
 */
import { firstPage, type StartingPoint } from './first-page';

describe('The first page', () => {
  // A footprint of 1.52.0 covers the news of 1.52, so this user goes straight to the tabs.
  const user = { hasAcceptedEula: true, hasSeenIntro: false, footprint: ['1.52.0'] };

  it.each<[string, StartingPoint]>([
    ['UpgradeAppPage', { upgrade: 'essential' }],
    ['RecommendedUpgradeAppPage', { upgrade: 'recommended', user }],
    ['LoginPage', { upgrade: 'notRequired' }],
    ['EulaPage', { upgrade: 'notRequired', user: { ...user, hasAcceptedEula: false, footprint: null } }],
    ['WelcomePage', { upgrade: 'notRequired', user: { ...user, footprint: null } }],
    ['TabsPage', { upgrade: 'notRequired', user }],
  ])('is %s', (page, start) => {
    expect(firstPage({ latestNews: '1.52', ...start })).toBe(page);
  });

  // One version at or above 1.52 is enough, wherever it stands in the list: 1.9 counts as older
  // than 1.52, yet 1.52.0 beside it settles the matter.
  it.each([
    { footprint: ['1.51.2'], news: true },
    { footprint: ['1.52.0', '1.9'], news: false },
    { footprint: ['1.52.3'], news: false },
    { footprint: ['Browser-App-Version'], news: false },
    { footprint: [], news: true },
    // An earlier version has stored what a phone didn't say.
    { footprint: [null, '1.52.0'], news: false },
    { footprint: [null], news: true },
    // Only the mark of an earlier version says that the welcome was seen.
    { footprint: null, news: true },
  ])('tells the news of 1.52 after $footprint: $news', ({ footprint, news }) => {
    const start: StartingPoint = {
      upgrade: 'notRequired',
      user: { hasAcceptedEula: true, hasSeenIntro: true, footprint },
    };
    expect(firstPage({ ...start, latestNews: '1.52' })).toBe(news ? 'WhatsNewPage' : 'TabsPage');
    // Without a version that has news, the footprint makes no difference.
    expect(firstPage(start)).toBe('TabsPage');
  });
});

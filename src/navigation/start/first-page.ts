import { compareVersions } from '@/core/versions';
import type { UpgradeLevel } from '@/server/settings/upgrade-app.service';

/** What decides where the app starts, and where it goes on after each page on the way to the tabs. */
export interface StartingPoint {
  upgrade: UpgradeLevel;
  /** `undefined` if nobody is signed in. */
  user?: {
    hasAcceptedEula: boolean;
    /** Earlier versions of the app kept only this. */
    hasSeenIntro: boolean;
    /** The versions in which the user has finished the welcome or the news. */
    footprint: readonly (string | null)[] | null;
  };
  /** The newest version that has a "What's new" page. */
  latestNews?: string;
}

export function firstPage({ upgrade, user, latestNews }: StartingPoint) {
  if (upgrade === 'essential') return 'UpgradeAppPage';
  if (upgrade === 'recommended') return 'RecommendedUpgradeAppPage';
  if (!user) return 'LoginPage';
  if (!user.hasAcceptedEula) return 'EulaPage';
  if (!user.hasSeenIntro && !user.footprint) return 'WelcomePage';
  if (latestNews && !hasSeen(latestNews, user.footprint ?? [])) return 'WhatsNewPage';
  return 'TabsPage';
}

/** "Browser-App-Version" stands for every version: a browser shows no "What's new". */
function hasSeen(news: string, footprint: readonly (string | null)[]): boolean {
  return footprint.some(
    (version) => version && (version === 'Browser-App-Version' || compareVersions(news, version) < 1),
  );
}

// The app for development. Any page opens by its address, with a sample record if it needs one:
// http://localhost:8100/#TreatmentDetailPage
// or with parameters after the name:
// http://localhost:8100/#AddItemPage={"title":"METHOD","items":["Oral","Topical"]}
import { app } from '@/main';
import { ActiveStack } from '@/navigation/active-stack';
import type { ModalName, Modals, Tone } from '@/navigation/modals';
import { NavigationService } from '@/navigation/navigation.service';
import type { PageName } from '@/navigation/page-names';
import type { firstPage } from '@/navigation/start/first-page';

import { pageSamples } from './page-samples';

/** The app starts with one of these as its only page. */
const firstPages: Record<ReturnType<typeof firstPage>, true> = {
  EulaPage: true,
  LoginPage: true,
  RecommendedUpgradeAppPage: true,
  TabsPage: true,
  UpgradeAppPage: true,
  WelcomePage: true,
  WhatsNewPage: true,
};

const { injector } = await app;
const navigationService = injector.get(NavigationService);
const activeStack = injector.get(ActiveStack);
const samples = pageSamples(injector);
let isStartShown = false;
addEventListener('hashchange', () => void openPage());
await openPage();

/** Replaces the page that was opened before. */
async function openPage() {
  const [, name, tone, given] =
    /^#(\w+)(?:\.(\w+))?(?:=(.*))?$/.exec(decodeURIComponent(location.hash)) ?? [];
  if (!name) return;
  await appHasStarted();
  await navigationService.uncoverPages();
  if (name in firstPages) {
    isStartShown = true;
    return navigationService.setRoot(name as keyof typeof firstPages);
  }
  if (isStartShown) await navigationService.navigateOnStartup();
  isStartShown = false;
  await appHasStarted();

  const params = given ? JSON.parse(given) : ((await samples[name as keyof typeof samples]?.()) ?? {});
  if (name.includes('Modal')) {
    const answer = await navigationService.openModal(
      name as ModalName,
      params as Modals[ModalName]['params'],
      tone as Tone,
    );
    console.log(`${name} answered`, answer);
  } else {
    const stack = navigationService.getActiveNavController();
    await navigationService.pushPageDirectlyAtIndex(stack, name as PageName, params, { animated: false }, 1);
  }
}

/** Completes when the tabs have their first page, or the app waits for a sign-in. */
async function appHasStarted() {
  const isThere = () => {
    const page = activeStack.current()?.currentPage();
    return page && !page.innerStack;
  };
  while (!isThere()) await new Promise(requestAnimationFrame);
}

// The app as it is developed: any page opens by its address, with its parameters as JSON.
// http://localhost:8100/#AddItemPage={"title":"METHOD","items":["Oral","Topical"],"selectItemEvent":"method:selected"}
import { app } from '@/main';
import { ActiveStack } from '@/navigation/active-stack';
import type { ModalName, Modals, Tone } from '@/navigation/modals';
import { NavigationService } from '@/navigation/navigation.service';
import type { PageCall } from '@/navigation/way-to';

const { injector } = await app;
const activeStack = injector.get(ActiveStack);
while (!activeStack.current()?.currentPage()) await new Promise(requestAnimationFrame);
addEventListener('hashchange', () => void openPage());
await openPage();

async function openPage() {
  const [, name, tone, params = '{}'] =
    /^#(\w+)(?:\.(\w+))?(?:=(.*))?$/.exec(decodeURIComponent(location.hash)) ?? [];
  if (!name) return;
  const navigationService = injector.get(NavigationService);
  if (name.includes('Modal')) {
    const answer = await navigationService.openModal(
      name as ModalName,
      JSON.parse(params) as Modals[ModalName]['takes'],
      tone as Tone,
    );
    console.log(`${name} answered`, answer);
  } else {
    await navigationService.push(...([name, JSON.parse(params)] as unknown as PageCall));
  }
}

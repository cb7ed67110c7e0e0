import { type IonContent } from '@ionic/angular/ion-content';

import { pauseTaps } from '@/navigation/touches';

/** To be called when another step has taken the place of the one that was shown. */
export function beginStep(content: IonContent): Promise<void> {
  pauseTaps();
  return content.scrollToTop(0);
}

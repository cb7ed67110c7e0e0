import { type IonContent } from '@ionic/angular/ion-content';

import { pauseTaps } from '@/navigation/touches';

/** Call it after a change of step. */
export function beginStep(content: IonContent): Promise<void> {
  pauseTaps();
  return content.scrollToTop(0);
}

import { Directive } from '@angular/core';

import { Page } from './page';

/** A page that needs the whole screen only sometimes. */
@Directive()
export abstract class OptionalTabsBasePage extends Page {
  abstract override shouldHideTabs(): boolean;
}

import { Directive } from '@angular/core';

import { Page } from './page';

/** A page that needs the whole screen: forms, pickers, settings. */
@Directive()
export abstract class HiddenTabsBasePage extends Page {
  override shouldHideTabs() {
    return true;
  }
}

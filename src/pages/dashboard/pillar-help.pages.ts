/*
 * Holds a set of help pages that differ only in the key they pass on. Each routed page hands its
 * key to one shared component, which looks up the matching help, gives its title and screen name
 * to the list page and passes the key on to the component that shows the content. The routed pages
 * have no state or logic of their own. A further page therefore needs an entry in pillarHelp and a
 * small class like those below.
 */
import { Component, computed, input } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { type PillarHelp, pillarHelp } from '@/features/dashboard/pillar-help';
import { PillarHelpComponent } from '@/features/dashboard/pillar-help.component';
import { Page } from '@/navigation/pages/page';

/**
 * With display: contents the host element makes no box, so the list page is laid out as if it
 * stood directly in the routed page.
 */
@Component({
  selector: 'app-pillar-help-page',
  imports: [ListPageComponent, PillarHelpComponent],
  template: `
    <app-list-page [title]="help().pageTitle" [screenName]="help().screenName">
      <app-pillar-help [page]="page()" />
    </app-list-page>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class PillarHelpPageComponent {
  /**
   * The type admits only keys of pillarHelp, so the lookup below needs no fallback for an unknown
   * page.
   */
  readonly page = input.required<keyof typeof pillarHelp>();
  /**
   * A required input has no value yet while the fields are being initialised, and reading it then
   * throws. The computed signal puts the lookup off until the template asks for it.
   */
  protected readonly help = computed((): PillarHelp => pillarHelp[this.page()]);
}

// Before the framework's current version

@Component({
  selector: 'page-milk-pillar-help',
  imports: [PillarHelpPageComponent],
  template: `<app-pillar-help-page page="MilkPillarHelpPage" />`,
})
export class MilkPillarHelpPage extends Page {}

/**
 * The key is a plain attribute, not a binding, so it is passed as literal text and has to match
 * the key in pillarHelp exactly.
 */
@Component({
  selector: 'page-environment-plan',
  imports: [PillarHelpPageComponent],
  template: `<app-pillar-help-page page="EnvironmentPlanPage" />`,
})
export class EnvironmentPlanPage extends Page {}

@Component({
  selector: 'page-coop-pillar-help',
  imports: [PillarHelpPageComponent],
  template: `<app-pillar-help-page page="CoopPillarHelpPage" />`,
})
export class CoopPillarHelpPage extends Page {}

@Component({
  selector: 'page-animals-pillar-help',
  imports: [PillarHelpPageComponent],
  template: `<app-pillar-help-page page="AnimalsPillarHelpPage" />`,
})
export class AnimalsPillarHelpPage extends Page {}

// The framework's current version

@Component({
  selector: 'page-environment-plan-mqf',
  imports: [PillarHelpPageComponent],
  template: `<app-pillar-help-page page="EnvironmentPlanMqfPage" />`,
})
export class EnvironmentPlanMqfPage extends Page {}

@Component({
  selector: 'page-coop-pillar-help-mqf',
  imports: [PillarHelpPageComponent],
  template: `<app-pillar-help-page page="CoopPillarHelpMqfPage" />`,
})
export class CoopPillarHelpMqfPage extends Page {}

@Component({
  selector: 'page-animals-pillar-help-mqf',
  imports: [PillarHelpPageComponent],
  template: `<app-pillar-help-page page="AnimalsPillarHelpMqfPage" />`,
})
export class AnimalsPillarHelpMqfPage extends Page {}

@Component({
  selector: 'page-people-pillar-help-mqf',
  imports: [PillarHelpPageComponent],
  template: `<app-pillar-help-page page="PeoplePillarHelpMqfPage" />`,
})
export class PeoplePillarHelpMqfPage extends Page {}

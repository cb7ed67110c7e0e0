/*
 * Shows what each tier asks for and, between the first tier and the next, a header row for each
 * focus area. The rows come from the constant pillars, so they appear at once, while the farm's
 * status in them is filled in when the loaded info arrives. The template joins the two by using a
 * pillar's status field as the key into this season's info.
 */
import { Component, inject } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { pillars } from '@/features/dashboard/pillars';
import { PlxService } from '@/features/dashboard/plx.service';
import { PlxPillarHeaderComponent } from '@/features/dashboard/plx-pillar-header.component';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

/** The tiers of the co-operative's framework, and the farm's status in each pillar this season. */
@Component({
  selector: 'page-plx-list',
  imports: [ListPageComponent, PlxPillarHeaderComponent],
  template: `
    <app-list-page title="PLEXA">
      <section class="card">
        <h2>Orvik</h2>
        <p>Unlock 7 cents per kgMS by completing all four focus areas of Orvik.</p>
      </section>
      <div class="rows">
        @for (pillar of pillars; track pillar) {
          <app-plx-pillar-header
            [title]="pillar.title"
            [page]="pillar.help"
            [pillarStatus]="info()?.thisSeason?.[pillar.status]"
          />
        }
      </div>
      <section class="card">
        <h2>Selmar</h2>
        <p>
          Unlock 3 cents per kgMS that meets the Excellence standard by achieving 30 days of Excellence &amp;
          completing Orvik.
        </p>
      </section>
      <section class="card">
        <h2>Dunral</h2>
        <p>Unlock Dunral Status by achieving 90% Days of Excellence &amp; completing Orvik &amp; Selmar.</p>
      </section>
    </app-list-page>
  `,
  styles: `
    .rows ~ .card {
      margin-top: var(--gap-2);
    }
    h2 {
      font-size: var(--text-large);
      font-weight: 700;
    }
    p {
      color: var(--ink-soft);
      font-size: var(--text-control);
    }
  `,
})
export class PlxListPage extends Page {
  private readonly plxService = inject(PlxService);
  /**
   * Object.values keeps the order in which the pillars are defined, and that is the order of the
   * rows.
   */
  protected readonly pillars = Object.values(pillars);
  /**
   * Is undefined as long as nothing is loaded, and thisSeason can be missing too. The optional
   * chaining in the template then passes an undefined status to the header instead of failing.
   */
  protected readonly info = live({ load: () => this.plxService.loadPlxDisplayInfo() });
}

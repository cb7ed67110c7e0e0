/*
 * A tap on the button puts the page named by the input on the app's navigation stack. The subtitle
 * shapes the button twice: with text in it, it stands on its own line below the title and the word
 * "More" is added; undefined or empty, it leaves out both.
 */
import { Component, inject, input } from '@angular/core';

import { NavigationStack } from '@/navigation/navigation-stack';
import { type PlainPage } from '@/navigation/page-names';

/** Names a report and opens it. */
@Component({
  selector: 'app-report-link',
  template: `
    <button class="row low go" (click)="open()">
      <span>
        {{ title() }}
        @if (subtitle(); as subtitle) {
          <span class="soft">{{ subtitle }}</span>
        }
      </span>
      @if (subtitle()) {
        <span class="soft">More</span>
      }
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
    .row > :first-child > .soft {
      display: block;
      font-weight: 400;
    }
  `,
})
export class ReportLinkComponent {
  readonly title = input.required<string>();
  readonly subtitle = input<string>();
  readonly targetPageName = input.required<PlainPage>();
  private readonly navigationStack = inject(NavigationStack);

  protected open() {
    // The input is read at the tap, so a target changed after rendering counts.
    return this.navigationStack.push(this.targetPageName());
  }
}

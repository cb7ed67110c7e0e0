/*
 * Turns the configuration of one element into what the template draws: its text, its children or
 * its list items. The signal `showExpandedView` decides which children a section has, and each
 * section has its own. Clicks bubble up through nested elements until a section or a link stops
 * them.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, signal } from '@angular/core';

import { drawings } from '@/components/icon/drawings';
import { IconComponent } from '@/components/icon/icon.component';
import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { fromHtml } from '@/core/texts/from-html';
import { OpenWebService } from '@/navigation/portal/open-web.service';
import { type InfoElement, type InfoListItem } from '@/records/practices-info';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/** Shows one element of an information page, with those inside it. */
@Component({
  selector: 'app-info-element',
  imports: [IconComponent, MarkedTextComponent, NgTemplateOutlet],
  host: { '(click)': 'toggleExpandedView($event)' },
  templateUrl: './info-element.component.html',
  styleUrl: './info-element.component.css',
})
export class InfoElementComponent {
  readonly infoElementConfig = input.required<InfoElement>();

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly openWebService = inject(OpenWebService);

  protected readonly text = computed(() => fromHtml(this.infoElementConfig().text ?? ''));
  protected readonly showExpandedView = signal(false);
  /**
   * `elements` come first in both states. After them come `compressedElements` while the section
   * is closed, and `expandedElements` instead of these when it is open.
   */
  protected readonly children = computed(() => {
    const section = this.infoElementConfig();
    if (section.type !== 'section') return [];
    const { elements = [], compressedElements = [], expandedElements = [] } = section;
    return [...elements, ...(this.showExpandedView() ? expandedElements : compressedElements)];
  });
  /**
   * Brings both forms of an item to one shape: the plain text "One" becomes an object with the
   * text "One" and neither style nor elements.
   */
  protected readonly items = computed(() => {
    const list = this.infoElementConfig();
    if (list.type !== 'ul' && list.type !== 'ol') return [];
    return (list.items ?? []).map((item) => {
      const { text = '', style, elements }: InfoListItem = typeof item === 'string' ? { text: item } : item;
      return { text: fromHtml(text), style, elements };
    });
  });
  /**
   * "tel:123" gets the phone, and any other address, even an empty one, the arrow that points out.
   */
  protected readonly linkDrawing = (href = '') => (href.startsWith('tel:') ? drawings.phone : drawings.out);

  /** A tap anywhere in a section opens or closes it, but not the sections around it. */
  protected toggleExpandedView(tap: Event) {
    // Returns before stopping the event, so that a tap on a paragraph still reaches the section
    // around it.
    if (this.infoElementConfig().type !== 'section') return;
    tap.stopPropagation();
    this.showExpandedView.update((isOpen) => !isOpen);
  }

  protected async openLink(tap: Event, href = '') {
    // Else the tap would go on to the section around the link and close it.
    tap.stopPropagation();
    this.gaService.trackEvent('Information_External_Link');
    await this.openWebService.openExternalLink(href);
  }
}

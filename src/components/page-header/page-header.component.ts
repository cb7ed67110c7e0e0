import {
  booleanAttribute,
  Component,
  computed,
  contentChild,
  inject,
  input,
  type OnInit,
  output,
} from '@angular/core';

import { ConfirmCancelComponent } from '@/components/confirm-cancel/confirm-cancel.component';
import { IconComponent } from '@/components/icon/icon.component';
import { onPageEntered } from '@/components/page-entered';
import { readingGreen, type ThemeColor } from '@/components/theme-color';
import { StatusBarService } from '@/core/device/status-bar.service';
import { EventService } from '@/core/events/event.service';
import { NavigationService } from '@/navigation/navigation.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { TabsService } from '@/navigation/tabs.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/**
 * The bar at the top of a page, with the page's title inside: green on most pages, white on forms
 * (`statusBarColor="darkText"`). A stage track put inside is shown below the title.
 */
@Component({
  selector: 'page-header',
  imports: [IconComponent],
  host: {
    role: 'banner',
    '[class.entering]': "statusBarColor() === 'darkText'",
    '[style.background]': 'ground()',
  },
  templateUrl: './page-header.component.html',
  styleUrl: './page-header.component.css',
})
export class PageHeaderComponent implements OnInit {
  readonly navigationMode = input<'back' | 'cancel' | 'menu'>();
  readonly navigationColor = input<ThemeColor>();
  /** After a new record was saved, the way back leads to the diary. */
  readonly allowDiaryLink = input(false, { transform: booleanAttribute });
  readonly actionLabel = input<string>();
  readonly actionLabelColor = input<ThemeColor>();
  /** Only for a bar that is neither green nor white. */
  readonly statusBarBackgroundColor = input<string>();
  readonly statusBarColor = input<'lightText' | 'darkText'>('lightText');
  /** Called first when the user goes back. If it returns true, the page has already navigated. */
  readonly customCancelMethod = input<() => boolean>();
  readonly actionMethod = output<void>();
  readonly cancelMethod = output<void>();

  protected readonly ground = computed(
    () => this.statusBarBackgroundColor() ?? (this.statusBarColor() === 'darkText' ? '#fff' : readingGreen),
  );
  private readonly confirmCancelComponent = contentChild(ConfirmCancelComponent);
  protected readonly navigationService = inject(NavigationService);
  private readonly navigationStack = inject(NavigationStack, { optional: true });
  private readonly eventService = inject(EventService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly statusBarService = inject(StatusBarService);
  private readonly tabsService = inject(TabsService);

  constructor() {
    onPageEntered(() => this.updateStatusBar());
  }

  ngOnInit() {
    this.updateStatusBar();
  }

  updateStatusBar(): void {
    this.statusBarService.updateStatusBar(this.ground(), this.statusBarColor());
  }

  /** For the page's own `overrideBackButton`. */
  overrideBackButton(): boolean {
    if (!this.showDiaryLink()) return false;
    this.eventService.publish('cancelAddFlow');
    return true;
  }

  showDiaryLink(): boolean {
    return (
      this.navigationMode() === 'back' &&
      this.allowDiaryLink() &&
      this.tabsService.isAddFlowCompleted() &&
      this.tabsService.isCurrentTabDiaryTab()
    );
  }

  async doCancel(): Promise<void> {
    if (this.customCancelMethod()?.()) return;
    const question = this.confirmCancelComponent();
    if (question && !(await question.checkForConfirmation())) return;
    this.eventService.publish('pageHeaderComponent:cancelAction', 'cancel');
    this.cancelMethod.emit();
    await this.navigationStack?.pop();
  }

  protected openDiary() {
    this.eventService.publish('navigateToDiaryTimeline');
    this.gaService.trackEvent('TreatmentDetail_BackToDiary');
  }
}

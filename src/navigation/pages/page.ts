import {
  type AfterViewInit,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  type OnChanges,
  type OnDestroy,
  type OnInit,
  type SimpleChanges,
} from '@angular/core';

import { NavigationStack } from '../navigation-stack';
import { OpenPages } from './open-pages';

const pages = new WeakMap<Element, Page>();

export function pageInside(modal: Element): Page | undefined {
  const element = modal.querySelector(':scope > .ion-page');
  return element ? pages.get(element) : undefined;
}

/**
 * The base of every page: `export class TreatmentDetailPage extends Page`. It gives the framework's hooks the app's
 * own names, and answers the questions that the back key and the tab bar ask. A page overrides what it needs.
 */
@Directive()
export abstract class Page implements OnChanges, OnInit, AfterViewInit, OnDestroy {
  private readonly destroyRef = inject(DestroyRef);
  private readonly element = inject<ElementRef<Element>>(ElementRef).nativeElement;
  private readonly openPages = inject(OpenPages);
  private readonly ownStack = inject(NavigationStack, { optional: true });

  constructor() {
    pages.set(this.element, this);
    this.openPages.add(this);
    this.ownStack?.pageOpened(this);
  }

  protected onInputsChanged?(changes: SimpleChanges): void;
  protected onInit?(): void;
  protected afterViewInit?(): void;
  /** Once, when the page has been built. */
  protected pageDidLoad?(): void;
  /** Each time the page comes to the top, also when its tab is selected again. */
  protected pageWillEnter?(): void;
  protected pageDidEnter?(): void;
  protected pageWillLeave?(): void;
  protected onDestroy?(): void;

  /** Has the page an earlier step of its own to go back to? */
  canDoPrev?(): boolean;
  doPrev?(): void;
  /** False: the back key does nothing here, since it would discard what was entered. */
  canGoBack?(): boolean;
  /** Saves the input and closes the page, without asking the user. Returns false if the page has to stay. */
  leaveSaved?(): Promise<boolean>;
  /** True: the page has dealt with the back key itself. */
  overrideBackButton?(): boolean;
  /** The farm of the record that the page is about, and whose lists the pickers offer. Default: the current one. */
  loadFarmId?(): Promise<number | undefined>;
  /** Covers the tab bar and the record button. */
  shouldHideTabs?(): boolean;
  /** The stack in use inside the page, where it holds any: the selected tab's. */
  innerStack?(): NavigationStack | undefined;
  /** Asked of the page at the bottom of a stack. */
  shouldShowMenu?(): boolean;

  /** Closes the page. Further calls do nothing. */
  async leave(): Promise<void> {
    await this.ownStack?.close(this);
  }

  /** False once the page was left for good. */
  isPageOpen(): boolean {
    return !this.destroyRef.destroyed;
  }

  /** Sends the framework's event for a move that the framework doesn't know of, such as a change of tab. */
  dispatchViewEvent(what: 'ionViewWillEnter' | 'ionViewDidEnter' | 'ionViewWillLeave') {
    this.element.dispatchEvent(new CustomEvent(what));
  }

  ngOnChanges(changes: SimpleChanges) {
    this.onInputsChanged?.(changes);
  }

  ngOnInit() {
    this.onInit?.();
  }

  ngAfterViewInit() {
    this.afterViewInit?.();
    this.pageDidLoad?.();
  }

  ionViewWillEnter() {
    this.ownStack?.pageShown(this);
    this.pageWillEnter?.();
  }

  ionViewDidEnter() {
    this.pageDidEnter?.();
  }

  ionViewWillLeave() {
    this.pageWillLeave?.();
  }

  ngOnDestroy() {
    this.onDestroy?.();
    this.openPages.remove(this);
    this.ownStack?.pageClosed(this);
  }
}

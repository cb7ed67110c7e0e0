import { DOCUMENT, inject, Injectable, Injector } from '@angular/core';

import { type ModalName, type Modals, OpenModal, type Tone } from './modals';
import { givenParameters } from './navigation-stack';
import { PageLoader } from './page-loader';
import { pageInside } from './pages/page';
import { blockTouchesDuring, pauseTaps } from './touches';

/** Opens modal pages. It depends on very little, so that it can show a fatal error whatever has failed. */
@Injectable({ providedIn: 'root' })
export class ModalOpener {
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly pageLoader = inject(PageLoader);

  async open<N extends ModalName>(
    name: N,
    params: Modals[N]['params'],
    tone: Tone,
  ): Promise<Modals[N]['result'] | undefined> {
    const { closing } = await blockTouchesDuring(this.topLayer(), async () => {
      const modal = await this.create(name, params, tone);
      modal.addEventListener('ionModalWillPresent', () => {
        nameDialog(modal);
        pauseTaps();
      });
      const closing = modal.onWillDismiss<Modals[N]['result']>();
      await modal.present();
      return { closing };
    });
    const { data } = await closing;
    pauseTaps();
    return data;
  }

  private async create<N extends ModalName>(name: N, params: Modals[N]['params'], tone: Tone) {
    const { ModalController } = await import('@ionic/angular/modal-controller');
    const wayOut: OpenModal<N> = { close: async (answer) => void (await modal.dismiss(answer)) };
    const { modalTitle, label } = params as { modalTitle?: string; label?: string };
    const injector = Injector.create({
      providers: [ModalController, { provide: OpenModal, useValue: wayOut }],
      parent: this.injector,
    });
    const modal = await injector.get(ModalController).create({
      component: await this.pageLoader.load(name),
      componentProps: givenParameters(params),
      cssClass: tone,
      htmlAttributes: { 'aria-label': modalTitle ?? label },
      // A dialog that refuses the back key isn't closed by a tap beside it either.
      canDismiss: async (_answer, role) => role !== 'backdrop' || pageInside(modal)?.canGoBack?.() !== false,
      injector,
    });
    return modal;
  }

  /** The modal page on top, or else the app. */
  private topLayer(): HTMLElement {
    const pages = this.document.querySelectorAll<HTMLElement>('ion-modal > .ion-page');
    return [...pages].at(-1) ?? this.document.body;
  }
}

/** Screen readers only say a dialog's name when it opens, so the name has to contain the question. */
function nameDialog(modal: HTMLIonModalElement) {
  const dialog = modal.shadowRoot?.querySelector('[role="dialog"]');
  if (!dialog) return;
  const [title, message] = ['h1, .caption', 'p'].map((text) => modal.querySelector(text)?.textContent.trim());
  dialog.ariaLabel = [dialog.ariaLabel || title, message].filter(Boolean).join(': ');
}

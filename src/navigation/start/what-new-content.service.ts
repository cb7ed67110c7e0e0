import { Injectable } from '@angular/core';

import { compareVersions } from '@/core/versions';

export interface WhatsNewSlide {
  id: number;
  image: string;
  /** Marked-up text, as the description. */
  title: string;
  description: string;
}

/** The news of each version that has any. */
const whatsNewContent: Readonly<Record<string, readonly WhatsNewSlide[]>> = {};

@Injectable({ providedIn: 'root' })
export class WhatNewContentService {
  getLatestContentKey(): string | undefined {
    return Object.keys(whatsNewContent).sort(compareVersions).at(-1);
  }

  getLatestContent(): readonly WhatsNewSlide[] | undefined {
    return whatsNewContent[this.getLatestContentKey() ?? ''];
  }
}

/*
 * Holds the slides of the "What's new" page by app version and finds the newest set. The key of
 * that set also serves as the version that the startup compares with a user's footprint, so adding
 * a later key makes the news show again to those who have finished the former one.
 */
import { Injectable } from '@angular/core';

import { markup, type Message } from '@/core/texts/markup';
import { compareVersions } from '@/core/versions';

/**
 * `slideType` tells the two kinds apart. A slide without it is a picture slide.
 */
export type WhatsNewSlide = PictureSlide | FeedbackSlide;

interface PictureSlide {
  slideType?: 'default';
  image: string;
  title: Message;
  description: Message;
}

/** Who asked for what, and what came of it. */
interface FeedbackSlide {
  slideType: 'featureByFeedback';
  title: Message;
  /**
   * Set separately from the slide type, so a feedback slide has to state it either way.
   */
  whatsnew: boolean;
  descriptionWho: Message;
  descriptionWhat: Message;
  descriptionResult: Message;
}

/** The "What's new" slides of each version that has any. */
const whatsNewContent: Readonly<Record<string, readonly WhatsNewSlide[]>> = {
  '1.52': [
    {
      image: 'assets/imgs/whatsnew/latest/whatsnew-slide-01.svg',
      title: 'Landscape view for iPads',
      description: 'You asked for it: turn your iPad on its side, and Vantelle turns with it.',
    },
    {
      image: 'assets/imgs/whatsnew/latest/whatsnew-slide-02.svg',
      title: 'Import from MINDA LIVE',
      description: markup`Bring over what you have recorded in MINDA LIVE instead of entering it twice before your farm dairy assessment. Turn it on in <b>Settings</b>.`,
    },
    {
      image: 'assets/imgs/whatsnew/latest/whatsnew-slide-03.svg',
      title: 'Support Land',
      description:
        'Mark a paddock as support land, and what you apply there goes to the right section of your farm dairy records.',
    },
    {
      image: 'assets/imgs/whatsnew/latest/whatsnew-slide-04.svg',
      title: 'Autologin to web',
      description:
        'The web pages that you open from the menu know who you are: no more typing of user name and password.',
    },
    {
      image: 'assets/imgs/whatsnew/latest/whatsnew-slide-05.svg',
      title: 'Your Feedback Counts',
      description: markup`Much of what is new began with a farmer’s idea. Tell us yours: choose <b>Send Feedback</b> in the menu.`,
    },
  ],
};

@Injectable({ providedIn: 'root' })
export class WhatNewContentService {
  getLatestContentKey(): string | undefined {
    // Sorted as versions, because as text 1.9 would come after 1.52. `Object.keys` returns a new
    // array, so sorting leaves the content as it is, and the order in which the versions are
    // written above doesn't matter.
    return Object.keys(whatsNewContent).sort(compareVersions).at(-1);
  }

  getLatestContent(): readonly WhatsNewSlide[] {
    // Without any version there are no slides, and the caller gets an empty list instead of
    // `undefined`.
    return whatsNewContent[this.getLatestContentKey() ?? ''] ?? [];
  }
}

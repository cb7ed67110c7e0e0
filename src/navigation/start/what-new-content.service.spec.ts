import { TestBed } from '@angular/core/testing';

import { compareVersions } from '@/core/versions';
import { providePages } from '@/testing/pages';

import { version } from '../../../package.json';
import { WhatNewContentService } from './what-new-content.service';

it('tells nothing of what does not exist yet', () => {
  const titles = () =>
    TestBed.inject(WhatNewContentService)
      .getLatestContent()
      .map(({ title }) => title);
  expect(titles()).toEqual(['Landscape view for iPads', 'Autologin to web']);
  TestBed.resetTestingModule().configureTestingModule({
    providers: providePages({ FeedbackPage: async () => expect.fail() }),
  });
  expect(titles()).toContain('Your Feedback Counts');
});

it('belongs to a version that people have: news of a later one would show again each time', () => {
  const news = TestBed.inject(WhatNewContentService).getLatestContentKey();
  expect(news && compareVersions(news, version)).toBeLessThan(1);
});

/*
 * Compares the newest slides with the version in package.json: news of 1.52 passes for an app of
 * 1.52.0 or later.
 */
import { TestBed } from '@angular/core/testing';

import { compareVersions } from '@/core/versions';

import { version } from '../../../package.json';
import { WhatNewContentService } from './what-new-content.service';

it('belongs to a version that people have: news of a later one would show again each time', () => {
  const news = TestBed.inject(WhatNewContentService).getLatestContentKey();
  expect(news && compareVersions(news, version)).toBeLessThan(1);
});

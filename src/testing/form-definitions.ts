import { inject, Injector } from '@angular/core';

import { type FormDefinition } from '@/components/record-form/form-definition';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { type WayTo } from '@/navigation/way-to';
import { type AnyRecord } from '@/records/feed-object-base';
import { pageTable } from '@/shell/page-table';

import { pageSamples } from './development/page-samples';
import { pageClass, type TestApp } from './season/test-app';

/** All pages with a form, each with a sample record if it needs one. */
export async function formPages(app: TestApp): Promise<WayTo[]> {
  const samples: Partial<Record<string, () => unknown>> = pageSamples(app.run(() => inject(Injector)));
  const pages: unknown[] = [];
  for (const name of Object.keys(pageTable)) {
    const isForm = (await pageClass(name)).prototype instanceof RecordFormPage;
    if (isForm) pages.push([name, (await samples[name]?.()) ?? {}]);
  }
  expect(pages.length).toBeGreaterThan(15);
  return pages as WayTo[];
}

/** Of all pages with a form. The form for cows saves several records, so it has no definition. */
export async function formDefinitions(app: TestApp): Promise<FormDefinition<AnyRecord>[]> {
  const forms: FormDefinition<AnyRecord>[] = [];
  for (const way of await formPages(app)) {
    const page = await app.open(way);
    if (page.formDefinition) forms.push(page.formDefinition as unknown as FormDefinition<AnyRecord>);
    page.close();
  }
  return forms;
}

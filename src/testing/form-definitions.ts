import { inject, Injector } from '@angular/core';

import { type FormDefinition } from '@/components/record-form/form-definition';
import { RecordFormPage } from '@/components/record-form/record-form-page';
import { type WayTo } from '@/navigation/way-to';
import { type AnyRecord } from '@/records/feed-object-base';
import { pageTable } from '@/shell/page-table';

import { pageSamples } from './development/page-samples';
import { pageClass, type TestApp } from './season/test-app';

/** Of all pages with a form. The form for cows saves several records, so it has no definition. */
export async function formDefinitions(app: TestApp): Promise<FormDefinition<AnyRecord>[]> {
  const samples: Partial<Record<string, () => unknown>> = pageSamples(app.run(() => inject(Injector)));
  const forms: FormDefinition<AnyRecord>[] = [];
  for (const name of Object.keys(pageTable)) {
    if (!((await pageClass(name)).prototype instanceof RecordFormPage)) continue;
    const page = await app.open([name, (await samples[name]?.()) ?? {}] as unknown as WayTo);
    if (page.formDefinition) forms.push(page.formDefinition as unknown as FormDefinition<AnyRecord>);
    page.close();
  }
  expect(forms.length).toBeGreaterThan(14);
  return forms;
}

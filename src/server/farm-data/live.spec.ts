import { Component, ErrorHandler, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { asNew } from '@/records/merge/edit';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { FarmService } from './farm.service';
import { live } from './live';

@Component({ template: '{{ ids() }}' })
class DrenchPage {
  readonly ids = live('drenchTreatments', (drenches) =>
    drenches.map(({ externalGUID }) => externalGUID).join(),
  );
}

/** Loads that end when the test says so. */
function slowLoads() {
  const loads: PromiseWithResolvers<string>[] = [];
  const load = () => {
    loads.push(Promise.withResolvers<string>());
    return loads.at(-1)!.promise;
  };
  return { loads, load };
}

const publish = (topic: 'feed:refreshed' | 'paddockSortPreferences:updated') =>
  TestBed.inject(EventService).publish(topic);
const changeFarm = () => TestBed.inject(EventService).publish('farmSelector:selected', { id: 200 });
const flush = () => new Promise((resolve) => setTimeout(resolve));

beforeEach(async () => {
  await emptyDevice();
  await signIn();
});

it('shows the records of a kind, and again whenever one is saved', async () => {
  const page = TestBed.createComponent(DrenchPage);
  const farmService = TestBed.inject(FarmService);
  const save = async (externalGUID: string) => {
    const drench = { externalGUID, active: true, farm: { idFarmLogical: 100 } } as DrenchTreatment;
    await farmService.save('drenchTreatments', asNew(drench));
  };
  await save('A');
  await vi.waitFor(() => expect(page.nativeElement.textContent).toBe('A'));
  await save('B');
  await vi.waitFor(() => expect(page.nativeElement.textContent).toBe('A,B'));
});

describe('of several loads', () => {
  it('shows that which started last, and the old value until then', async () => {
    const { loads, load } = slowLoads();
    const shown = TestBed.runInInjectionContext(() =>
      live({ load, topics: ['paddockSortPreferences:updated'] }),
    );
    TestBed.tick();
    loads[0].resolve('first');
    await flush();

    publish('feed:refreshed');
    publish('paddockSortPreferences:updated');
    expect(shown()).toBe('first');
    loads[2].resolve('latest');
    await flush();
    loads[1].resolve('late');
    await flush();
    expect(shown()).toBe('latest');

    changeFarm();
    expect(shown()).toBeUndefined();
  });

  it('waits for the last when asked to reload', async () => {
    const { loads, load } = slowLoads();
    const shown = TestBed.runInInjectionContext(() => live({ load }));
    TestBed.tick();
    const reloaded = shown.reload().then(() => shown());
    publish('feed:refreshed');
    loads[1].resolve('asked for');
    await flush();
    loads[2].resolve('latest');
    expect(await reloaded).toBe('latest');
  });
});

it('keeps what has nothing to do with farms when another is chosen', async () => {
  const load = vi.fn(async () => 'by name');
  const shown = TestBed.runInInjectionContext(() => live({ load, isSharedByFarms: true }));
  TestBed.tick();
  await flush();
  changeFarm();
  expect(shown()).toBe('by name');
  expect(load).toHaveBeenCalledOnce();
});

it('follows a page’s inputs, until the page is closed', async () => {
  const loaded: string[] = [];
  @Component({ template: '{{ notes() }}' })
  class PaddockPage {
    readonly paddock = input.required<string>();
    readonly notes = live({
      load: async () => {
        loaded.push(this.paddock());
        return `notes of ${this.paddock()}`;
      },
    });
  }
  const page = TestBed.createComponent(PaddockPage);
  page.componentRef.setInput('paddock', 'A');
  await vi.waitFor(() => expect(page.nativeElement.textContent).toBe('notes of A'));
  page.componentRef.setInput('paddock', 'B');
  await vi.waitFor(() => expect(page.nativeElement.textContent).toBe('notes of B'));

  page.destroy();
  publish('feed:refreshed');
  expect(loaded).toEqual(['A', 'B']);
});

it('hands a failure to the one place for uncaught errors, or to who asked', async () => {
  const handleError = vi.spyOn(TestBed.inject(ErrorHandler), 'handleError').mockReturnValue();
  const failure = new Error('no storage');
  const shown = TestBed.runInInjectionContext(() => live({ load: () => Promise.reject(failure) }));
  TestBed.tick();
  await flush();
  expect(handleError).toHaveBeenCalledExactlyOnceWith(failure);
  await expect(shown.reload()).rejects.toBe(failure);
});

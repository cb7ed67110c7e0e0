import { Component, ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { AppExitService } from '@/navigation/errors/app-exit.service';
import { Page } from '@/navigation/pages/page';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { EulaService } from '@/server/session/eula.service';
import { LogonService } from '@/server/session/logon.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { MyApp } from '@/shell/my-app';

import { createRecordServer } from '../../dev-server/record-server.ts';
import { answers } from '../../e2e/phone/answers.ts';
import { type PretendPhone } from '../../e2e/phone/pretend-phone.ts';
import { providePages } from './pages';
import { startOnPhone } from './phone';
import { emptyDevice } from './signed-in';

const operations = Object.entries(answers).flatMap(([plugIn, methods]) =>
  Object.keys(methods).map((method) => [plugIn, method] as const),
);
const [sam, farm] = [502, 20518];
const server = createRecordServer();

@Component({ selector: 'page-login', template: 'sign in' })
class LoginPage extends Page {}
@Component({ selector: 'page-tabs', template: 'farm' })
class TabsPage extends Page {}

/** What would end the app. */
const faults: unknown[] = [];
const note = (fault: unknown) => faults.push(fault);

interface Process {
  listeners(event: string): (() => void)[];
  removeAllListeners(event: string): void;
  on(event: string, listener: (fault: unknown) => void): void;
}
const { process } = globalThis as unknown as { process: Process };
const uncaught = 'unhandledRejection';
const usual = process.listeners(uncaught);

describe('A phone that once refuses', () => {
  let phone: PretendPhone;
  const saved: string[] = [];

  beforeAll(async () => {
    process.removeAllListeners(uncaught);
    process.on(uncaught, note);
    for (const level of ['log', 'info', 'warn', 'error'] as const) console[level] = () => undefined;
    phone = await startOnPhone();
    vi.stubGlobal('requestIdleCallback', setTimeout);
    vi.stubGlobal('fetch', async (url: string, { body }: { body: string }) =>
      Response.json(await server.handle(url, JSON.parse(body))),
    );
    await emptyDevice();
    await start();
    await signOn();
    await TestBed.inject(EulaService).acceptEula(sam);
    await TestBed.inject(SessionStorageService).saveValue(`appVersionFootprint:${sam}`, ['1.52.0']);
  });
  beforeEach(() => {
    faults.length = 0;
    phone.accept();
  });
  afterAll(() => {
    process.removeAllListeners(uncaught);
    for (const listener of usual) process.on(uncaught, listener);
  });

  const signOn = () => TestBed.inject(LogonService).logon('sam', 'willow');

  async function start() {
    // The app before it hears the phone, too.
    TestBed.inject(AppExitService).userNotified = true;
    TestBed.resetTestingModule();
    document.body.replaceChildren();
    TestBed.configureTestingModule({
      rethrowApplicationErrors: false,
      providers: [
        providePages({ LoginPage: { LoginPage }, TabsPage: { TabsPage } } as never),
        { provide: ErrorHandler, useValue: { handleError: note } },
      ],
    });
    document.body.append(TestBed.createComponent(MyApp).nativeElement as Element);
    const firstPage = () => expect(document.querySelector('page-login, page-tabs')).toBeTruthy();
    await vi.waitFor(firstPage, { interval: 5 }).catch(note);
    await settled();
  }

  /** The app has nothing more to ask of the phone. */
  async function settled() {
    for (let quiet = 0, known = 0; quiet < 3; quiet++) {
      await new Promise((resolve) => setTimeout(resolve, 10));
      if (phone.calls.length > known) quiet = 0;
      known = phone.calls.length;
    }
  }

  async function resume() {
    await phone.pause();
    await phone.resume();
    await settled();
  }

  async function save() {
    const externalGUID = `drench ${saved.length}`;
    const drench = { externalGUID, active: true, farm: { idFarmLogical: farm } } as DrenchTreatment;
    await TestBed.inject(FarmService).save('drenchTreatments', drench);
    saved.push(externalGUID);
    await settled();
  }

  async function mustGoOn(after: string) {
    expect(faults, after).toEqual([]);
    expect(document.querySelector('ion-nav')?.textContent, after).toBe('farm');
    const farmService = TestBed.inject(FarmService);
    expect(await farmService.loadCurrentFarmDisplayName(), after).toBe(`${farm} Willow Bend`);
    const shown = (await farmService.load('drenchTreatments')).map(({ externalGUID }) => externalGUID);
    expect(shown, after).toEqual(expect.arrayContaining(saved));
  }

  it.each(operations)('%s.%s goes on', async (plugIn, method) => {
    for (const [moment, go] of Object.entries({ start, resume, save })) {
      phone.refuseOnce(plugIn, method);
      await go();
      await mustGoOn(`a refusal at the ${moment}`);
    }
    phone.accept();
    await resume();
    const known = server.records('TORV_DRENCHES_TREATMENTS', farm).map(({ externalGUID }) => externalGUID);
    expect(known).toEqual(expect.arrayContaining(saved));
  });
});

import { TestBed } from '@angular/core/testing';

import { asNew } from '@/records/merge/edit';
import { FarmService } from '@/server/farm-data/farm.service';
import { NetworkService } from '@/server/network/network.service';
import { type FeedPostPayload } from '@/server/transport/server-messages';
import { AnsweredApp } from '@/testing/answered-app';
import { paddock } from '@/testing/land';
import { nowIs } from '@/testing/treatments';

import { noteForm, noteOn } from './paddock-notes';

const now = nowIs('3 Jun 08:00');
let app: AnsweredApp;

beforeEach(async () => {
  app = await AnsweredApp.open(now);
});

const notes = () => TestBed.inject(FarmService).loadPaddockNotes('North');

async function write(text: string) {
  const form = app.openForm(noteForm, noteOn(paddock('North')), true);
  form.answer({ date: now.today, notes: text });
  await form.save();
  return form;
}

it('keeps a new note once, however often the server refuses it', async () => {
  app.refuse();
  const form = await write(' Trough leaks');
  await form.save();
  expect(await notes()).toMatchObject([
    { farm: { idFarmLogical: 100 }, date: now.today, notes: ' Trough leaks', paddock: { active: true } },
  ]);
  expect([app.news, app.went]).toEqual([['alert', 'alert'], []]);

  app.server.offline = true;
  await form.save();
  expect(await notes()).toHaveLength(1);
  expect(app.went).toEqual(['back']);
});

async function addPaddockOffline() {
  app.server.offline = true;
  await TestBed.inject(FarmService).saveAndSubmit({ paddocks: [asNew(paddock('North'))] });
  app.server.offline = false;
  await TestBed.inject(NetworkService).isOfflineNow();
}

it('reaches the server after its paddock', async () => {
  await addPaddockOffline();
  await write('Trough leaks');
  const sent = app.server
    .requestsTo('/v2/Feed/Post')
    .flatMap(({ payloads }) => payloads as FeedPostPayload[]);
  expect(sent.map(({ method }) => method.name)).toEqual(['upsertPaddock', 'upsertPaddockNote']);
});

it('is saved, though the server refuses what was changed of its paddock', async () => {
  await addPaddockOffline();
  app.server.answer('/v2/Feed/Post', ({ payloads }: { payloads: FeedPostPayload[] }) => ({
    responseCode: '0',
    payload: payloads.map(({ method }) => ({ successful: method.name !== 'upsertPaddock' })),
  }));
  await write('Trough leaks');
  expect(await notes()).toMatchObject([{ notes: 'Trough leaks' }]);
  expect([app.news, app.went]).toEqual([[], ['back']]);
});

it('changes a note, and removes it without a question', async () => {
  await write('Trough leaks');
  const form = app.openForm(noteForm, (await notes())[0]);
  form.answer({ notes: 'Mended' });
  await form.save();
  expect(await notes()).toMatchObject([{ date: now.today, notes: 'Mended' }]);

  await app.openForm(noteForm, (await notes())[0]).remove();
  expect(await notes()).toEqual([]);
  const [removed] = await TestBed.inject(FarmService).load('allPaddockNotes', { includeInactive: true });
  expect(removed).toMatchObject({ active: false, paddock: { active: false, paddockExternalGUID: 'North' } });
  expect([app.asked, app.news]).toEqual([[], []]);
});

it('keeps a note that the server doesn’t let go', async () => {
  await write('Trough leaks');
  app.refuse();
  app.went.length = 0;
  await app.openForm(noteForm, (await notes())[0]).remove();
  expect(await notes()).toHaveLength(1);
  expect([app.news, app.went]).toEqual([['alert'], []]);
});

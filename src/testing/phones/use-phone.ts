/*
 * Uses the app's services as two people would, and so fills a phone with records, choices and
 * waiting changes. usePhone runs the steps in a fixed order on the services that openPhone has set
 * up. The later steps need the earlier ones: record and loseConnection load lists without naming a
 * farm, after makeChoices has selected one, and loseConnection changes a treatment that record has
 * saved. Nothing is returned, as the result is what the phone has stored.
 */
import { TestBed } from '@angular/core/testing';

import { monthOf } from '@/core/dates/time';
import { UserPreferencesService } from '@/features/paddocks/user-preferences.service';
import { StartupPageService } from '@/navigation/start/startup-page.service';
import { asNew } from '@/records/merge/edit';
import { type AgrichemicalApplication } from '@/records/agrichemical-application';
import { DrugCabinetEntry } from '@/records/drug-cabinet-entry';
import { type AnyRecord } from '@/records/feed-object-base';
import { type MhcMonthData } from '@/records/mhc-month-data';
import { PaddockNote, PaddockReference } from '@/records/paddock-note';
import { AgrichemicalProduct, FeedProduct, FertiliserProduct, ProductCabinetEntry } from '@/records/products';
import { type RecordListName, type RecordsOf } from '@/records/record-lists';
import { RedPagesService } from '@/features/support/red-pages.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { UpgradeAppService } from '@/server/settings/upgrade-app.service';
import { NetworkService } from '@/server/network/network.service';
import { NotificationSettingsService } from '@/server/push/notification-settings.service';
import { EulaService } from '@/server/session/eula.service';
import { LogonService } from '@/server/session/logon.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { FileStorageService } from '@/server/storage/file-storage.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { ConfigService } from '@/server/transport/config.service';

import { type FakeServer } from '../fake-server';
import { day, grazed, ofProduct, onPaddock, paddock, spread, sprayed } from '../land';
import { dose, drenched, driedOff, found, halfDay, salved, treated, vaccinated } from '../treatments';

const farm = { idFarmLogical: 100 };
/**
 * Quotes, angle brackets, an ampersand and a line break are easily changed when text is stored or
 * sent, and such a change shows up when the records are compared.
 */
const notes = 'Left hind, "hot" & <swollen>\nSee the vet';
/**
 * Ends a treatment with one dose: ended('5 Jun AM') gives that half-day both as the last treatment
 * date and to the only dose.
 */
const ended = (on: string) => ({ lastTreatmentDate: halfDay(on), treatmentDoses: [dose(on)] });

/** What was recorded on the phone: at least one of every kind, and treatments in each of their states. */
export const recorded = (): { [Name in RecordListName]?: RecordsOf<Name> } => ({
  animalTreatmentsOrSickAndDiseased: [
    treated('12', {
      treatmentDoses: [dose('3 Jun AM', { notes: 'She kicked' })],
      affectedAreas: ['Left Back'],
      notes,
      method: 'Intra-mammary',
      administeredBy: 'Vet',
      extendWhpBy24Hrs: 'Yes',
      meatWithholdingPeriod: 10,
    }),
    treated('ABCD-19-13', { status: 'Withholding', ...ended('5 Jun AM') }),
    treated('14', { status: 'Withholding', ...ended('1 Jun AM') }),
    treated('15', {
      status: 'Completed',
      ...ended('20 May PM'),
      returnedToVATDate: halfDay('24 May PM'),
      animalKestrow: { farm, animal: { animalCode: '15', birthId: 'ABCD-19-15' } },
    }),
    treated('16', { active: false }),
    found('17', { affectedAreas: ['Left Front'], otherDiseaseDetail: 'Slipped on the race' }),
    found('18', { outcome: 'Died', outcomeDate: halfDay('4 Jun AM'), ageOfCowAtDeath: '7' }),
  ],
  drenchTreatments: [
    drenched('Herd A', { treatmentDoses: [dose('3 Jun AM')], animals: [{ animalCode: '12' }] }),
    drenched('Herd B', { status: 'Withholding', ...ended('5 Jun AM') }),
  ],
  vaccineTreatments: [vaccinated('Heifers', { treatmentStartDate: halfDay('8 Jun AM') })],
  dryCowTreatments: [driedOff('Late calvers', { status: 'Withholding', teatSealant: 'Sealfast' })],
  teatSalveTreatments: [salved('Herd A')],
  drugCabinetEntries: [new DrugCabinetEntry(100, 'Orbacef', 'Mastitis Antibiotics')],
  fertiliserApplications: [
    Object.assign(spread('Pond water', [onPaddock('North', 60), onPaddock('South')], '1 Jun'), {
      recordingMethod: 'Amount',
      amountApplied: 2.5,
      amountUnit: 't',
      applicationMethod: 'Spreader',
      notes,
    }),
  ],
  feedApplications: [
    Object.assign(grazed('1/2 of North', '4 Jun'), { products: [ofProduct('3 Bales of Silage')] }),
  ],
  agrichemicalApplicationsV2: [
    Object.assign(sprayed([onPaddock('South')], '4 Jun PM', 7), {
      products: [ofProduct('2 Litres of Mix')],
      plant: { name: 'Gorse' },
      locationType: 'Paddock',
      applicationMethod: 'Boom',
      rateApplied: 200,
      windSpeed: '5 - 10 km/hour',
      windDirection: 'West',
    }),
  ],
  // An earlier version of the app recorded it.
  agrichemicalApplications: [
    {
      externalGUID: 'old spray',
      active: true,
      farm,
      location: 'North',
      plant: { name: 'Gorse' },
      appliedDate: day('30 May'),
      withholdingPeriod: 14,
    } as AgrichemicalApplication,
  ],
  allPaddockNotes: [
    Object.assign(new PaddockNote(100), {
      paddock: new PaddockReference('North'),
      date: day('3 Jun'),
      notes,
    }),
  ],
  mhcFarmData: [
    {
      mhcRecordPK: { date: monthOf(day('3 Jun')), farmID: 100 },
      content: {
        checks: [
          { '@c': '.PlantCheck', type: 'CLAWS', status: 'COMPLETE_WITH_ISSUES', reason: 'Worn' },
          { '@c': '.WashCheck', type: 'VAT_WASH', status: 'COMPLETE', washStartTemp: '84' },
        ],
      },
      version: 1,
    } as MhcMonthData,
  ],
});

/** The record of another farm. */
const elsewhere = <T extends AnyRecord>(record: T): T => ({ ...record, farm: { idFarmLogical: 200 } });
/**
 * Changes and returns the product it is given. The name doubles as its id, and but is applied
 * last, so it may replace either.
 */
const own = <P extends AnyRecord>(product: P, name: string, but: Partial<P> = {}): P =>
  Object.assign(product, { externalGUID: name, name }, but);

/**
 * Two people use a new phone, one after the other, until Wednesday afternoon. In the end, one record is in flight, and
 * its request never arrives: the app can be closed.
 */
export async function usePhone(server: FakeServer): Promise<void> {
  await signOn('ash');
  await TestBed.inject(UserPreferencesService).setPaddockSortPreferences({
    sortType: 'paddock-name',
    ascending: false,
  });
  await TestBed.inject(UserSessionService).logout(true, null, true);

  await signOn('kim');
  await makeChoices();
  await record();
  // Comes last, since it leaves a request unanswered that a later step could wait for.
  await loseConnection(server);
}

async function signOn(name: string): Promise<void> {
  await TestBed.inject(LogonService).logon(name, 'gate');
  // Agreement and welcome are recorded by user id, so each person needs their own, and the id is
  // read from the session once the logon has finished.
  const session = await TestBed.inject(UserSessionService).loadSession();
  await TestBed.inject(EulaService).acceptEula(session!.userID);
  await TestBed.inject(StartupPageService).userHasSeenWelcome(session!.userID);
}

async function makeChoices(): Promise<void> {
  await TestBed.inject(ConfigService).setServerConfig('custom', 'http://shed.example/wexmoor-web');
  // Kim has two farms. Farm 100 is selected before the download below, which is for the current
  // farm, and the sample has a PDF for that farm alone.
  await TestBed.inject(FarmService).selectFarmById(100);
  await TestBed.inject(UserPreferencesService).setPaddockSortPreferences({
    sortType: 'last-grazed',
    ascending: true,
  });
  await TestBed.inject(NotificationSettingsService).saveSettings([]);
  await TestBed.inject(UpgradeAppService).setRemindMeLater();
  await TestBed.inject(RedPagesService).downloadPdfForCurrentFarm();
  // lookAround loads this value and the tab index by the same two names, so they have to change
  // together.
  await TestBed.inject(FileStorageService).saveValue('kept in a file', { limit: 5 });
  await TestBed.inject(SessionStorageService).rememberValue('selectedTabIndex', 2);
}

async function record(): Promise<void> {
  const farmService = TestBed.inject(FarmService);
  // Products and paddocks come before the records that mention them: '3 Bales of Silage' names a
  // product with its unit, and onPaddock('North', 60) a paddock.
  await farmService.saveAndSubmit({
    fertiliserProducts: [
      asNew(own(new FertiliserProduct(100), 'Pond water', { nitrogenPercent: 3, rateUnit: 'litres/ha' })),
    ],
    feedProducts: [asNew(own(new FeedProduct(100), 'Silage', { unit: 'Bales' }))],
    agrichemicalProducts: [asNew(own(new AgrichemicalProduct(100), 'Mix', { unit: 'Litres' }))],
    paddocks: [
      asNew(paddock('North', { blockArea: 2.5 })),
      asNew(paddock('South')),
      asNew(paddock('Swamp', { active: false })),
    ],
    productCabinetEntries: [asNew(new ProductCabinetEntry(100, 'Pond water'))],
    feedProductCabinetEntries: [asNew(new ProductCabinetEntry(100, 'Silage'))],
    agrichemicalProductCabinetEntries: [asNew(new ProductCabinetEntry(100, 'Mix'))],
  });
  // Ridge and the Hill herd belong to farm 200 though farm 100 is selected, so the phone holds
  // records of both farms.
  await farmService.saveAndSubmit({ paddocks: [asNew(elsewhere(paddock('Ridge')))] });
  await farmService.save('drenchTreatments', asNew(elsewhere(drenched('Hill herd'))));
  // A new list needs only an entry in recorded to be saved here. A test in phones.spec.ts fails as
  // long as a list has nothing for farm 100.
  for (const [list, records] of Object.entries(recorded())) {
    for (const record of records) await farmService.save(list as RecordListName, asNew(record));
  }
  // Nothing here creates an action, so one must have come from the server. With an empty list,
  // action would be undefined and the copy would hold just the two new fields.
  const [action] = await farmService.load('fepActions');
  // A copy, so that action stays as it was loaded and can be passed on as what was seen before the
  // change.
  const completed = { ...action, sourceStatus: 'Completed', completedBy: 'Kim Ferndale' };
  await farmService.saveUnlessRefused('fepActions', [{ record: completed, seen: [action] }]);
}

/** Queues records: one after a lost response, a new and a changed one from offline, and one that is in flight. */
async function loseConnection(server: FakeServer): Promise<void> {
  const farmService = TestBed.inject(FarmService);
  const save = (cow: string) => farmService.saveUnlessRefused('animalTreatments', [asNew(treated(cow))]);
  // Set before cow 21 is saved, so that the post of her treatment is the one whose answer is lost.
  // Cow 22 and the change to the salve treatment follow from there.
  server.trouble('/v2/Feed/Post', 'answer lost');
  await save('21');
  await save('22');
  // Saved by record, which has to run first. It is the one salve treatment in recorded.
  const [salve] = await farmService.load('teatSalveTreatments');
  const record = { ...salve, lastTreatmentDate: halfDay('5 Jun AM') };
  await farmService.save('teatSalveTreatments', { record, seen: [salve] });

  await TestBed.inject(NetworkService).isOfflineNow();
  // Asked for before the save, or the request could get through before the server holds it.
  const request = server.hold('/v2/Feed/Post');
  // Not awaited, since the save may wait for an answer that does not come, and the test would then
  // hang.
  void save('23');
  // Goes on only once the request has reached the server. useToday reads the phone's contents
  // right after this, while the request is still unanswered.
  await request.arrived;
}

import { TestBed } from '@angular/core/testing';

import { AppVersionService } from '@/core/device/app-version.service';
import { wayTo } from '@/navigation/way-to';
import { AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { ProductLine } from '@/records/land/lines';
import { FarmService } from '@/server/farm-data/farm.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { NetworkService } from '@/server/network/network.service';
import { LogonService } from '@/server/session/logon.service';
import { AnsweredApp } from '@/testing/answered-app';
import { FakeServer } from '@/testing/fake-server';
import { nowIs } from '@/testing/treatments';

import { signOn } from '../../../dev-server/api-client.ts';
import { createRecordServer } from '../../../dev-server/record-server.ts';
import { type FormDefinition } from '@/components/record-form/form-definition';
import { agrichemicalProducts } from '@/features/products/agrichemical-products';
import { removalFrom } from '@/features/products/product-cabinet';
import { type ProductFamily } from '@/features/products/product-family';
import { productsToSave } from './products-to-save';

const sprayEntry: FormDefinition<AgrichemicalApplicationV2> = {
  of: {
    listName: 'agrichemicalApplicationsV2',
    detailPage: () => wayTo('AgrichemicalsListPage'),
  },
  create: (farmId) => new AgrichemicalApplicationV2(farmId),
  fieldNames: ['products'],
};

async function open() {
  const recordServer = createRecordServer();
  const app = await AnsweredApp.open(nowIs('5 Jun 16:30'), [], new FakeServer(recordServer));
  await TestBed.inject(AppVersionService).initialize();
  await TestBed.inject(LogonService).logon('aroha', 'totara');
  const farmService = TestBed.inject(FarmService);
  const load = () => farmService.load('agrichemicalProductCabinetEntries');
  const [entry] = await load();
  const find = async () => (await load()).find(({ externalGUID }) => externalGUID === entry.externalGUID);
  const products = [new ProductLine({ productExternalGUID: entry.product.externalGUID })];
  const earlier = Object.assign(new AgrichemicalApplicationV2(entry.farm.idFarmLogical!), { products });
  return {
    app,
    recordServer,
    entry,
    async spray({ isRepeated = true } = {}) {
      const form = app.openForm(sprayEntry, isRepeated ? earlier : undefined, true);
      form.answer({ products });
      await form.save(productsToSave(form, agrichemicalProducts));
    },
    async takeOut() {
      app.yes();
      await app.run(removalFrom(agrichemicalProducts as unknown as ProductFamily), (await find())!);
    },
    isInCabinet: async () => !!(await find()),
    async isInCabinetAfterRefresh() {
      app.server.offline = false;
      await TestBed.inject(RefreshService).refresh();
      expect(await farmService.hasQueuedChanges()).toBe(false);
      return !!(await find());
    },
  };
}

it.each<[string, (line: FakeServer) => void, boolean]>([
  ['stays in the cabinet with a spray that was saved offline', (line) => (line.offline = true), true],
  ['stays there when the connection broke', (line) => line.trouble('/v2/Feed/Post', 'unreachable'), true],
  ['leaves it after a spray that the server had', () => undefined, false],
])('a chemical that somebody else takes out %s', async (_, disturb, isKept) => {
  const { app, recordServer, entry, spray, isInCabinetAfterRefresh } = await open();
  disturb(app.server);
  await spray();
  const tane = await signOn(recordServer, 'tane');
  await tane.save('TORV_AGRICHEMICAL_PRODUCT_CABINET', { ...entry, active: false });
  expect(await isInCabinetAfterRefresh()).toBe(isKept);
});

it.each([false, true])(
  'a chemical that was taken out stays out when a spray is repeated, offline: %s',
  async (offline) => {
    const { app, takeOut, spray, isInCabinet, isInCabinetAfterRefresh } = await open();
    await takeOut();
    app.server.offline = offline;
    await spray();
    expect([await isInCabinet(), await isInCabinetAfterRefresh()]).toEqual([false, false]);
  },
);

it('a spray that is stored is never told to be lost with the entry of its chemical', async () => {
  const { app, recordServer, spray } = await open();
  app.server.trouble('/v2/Feed/Post', 'refused');
  recordServer.makeTrouble({ path: '/v2/Feed/Post', what: 'refuse-records' });
  await spray();
  expect([app.told, app.went]).toEqual([[], ['AgrichemicalsListPage']]);
});

it('a chemical that was used again offline can be taken out before that is sent', async () => {
  const { app, takeOut, spray, isInCabinet, isInCabinetAfterRefresh } = await open();
  await takeOut();
  app.server.offline = true;
  await spray({ isRepeated: false });
  expect(await isInCabinet()).toBe(true);
  app.server.offline = false;
  await TestBed.inject(NetworkService).isOfflineNow();
  await takeOut();
  expect([await isInCabinet(), await isInCabinetAfterRefresh()]).toEqual([false, false]);
});

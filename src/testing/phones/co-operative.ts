/*
 * Fixed data for the fake record server: the spec hands coOperative to createRecordServer, and the
 * phone then gets its people, farms, lists and dockets from there. The helpers fill in the fields
 * that repeat. Nearly all the data belongs to farm 100, while farm 200 gives Kim a second farm.
 */
import { type Sample, type User } from '../../../dev-server/sample/sample.ts';
import { day, product } from '../land';

/**
 * The user name is the first name in lower case, so 'Kim' signs on as 'kim'. The steps in
 * use-phone.ts use one password for both people, so it is fixed here.
 */
const user = (id: number, firstName: string, farms: number[]): User => ({
  id,
  firstName,
  name: `${firstName} Ferndale`,
  farms,
  userName: firstName.toLowerCase(),
  password: 'gate',
  note: '',
});

/**
 * An open action on farm 100. The phone is used on 5 Jun, so '1 Jun' is already past and '30 Jun'
 * still lies ahead.
 */
const planAction = (id: number, actionName: string, until: string) => ({
  id,
  actionName,
  sourceStatus: 'Open',
  targetCompletionDate: day(until),
  active: true,
  farm: { idFarmLogical: 100 },
});

const docket = {
  id: 1,
  active: true,
  deliveryReference: 'FD-1',
  invoiceDate: day('2 May'),
  items: [{ id: 11, lineNumber: 1, isVisible: true, productDescription: 'Dairy Blend', quantity: 2 }],
};

/** What people and farms the co-operative knows, and a little of everything that only it can record. */
export const coOperative: Sample = {
  users: [user(1, 'Ash', [100]), user(2, 'Kim', [100, 200])],
  farms: [
    { id: 100, userFarmName: 'River Flats' },
    { id: 200, userFarmName: 'Hill Block' },
  ],
  records: {
    TORV_FEP_ACTIONS: [
      planAction(7, 'Fence the stream', '30 Jun'),
      planAction(8, 'Cover the silage', '1 Jun'),
    ],
  },
  lists: {
    TORV_DISEASES: [{ name: 'Mastitis' }],
    TORV_DRUG_CATEGORIES: [{ name: 'Drenches', drugs: [{ name: 'Zincbolt' }] }],
    TORV_TEAT_SALVE_REASONS: [{ name: 'Sunburn' }],
    TORV_PLANTS: [{ name: 'Gorse' }],
    TORV_FERTILISER_PRODUCTS: [product('Urea')],
    TORV_FEED_PRODUCTS: [product('Hay')],
    TORV_AGRICHEMICAL_PRODUCTS_GLOBAL: [product('Gorsefell')],
  },
  farmData: {
    TORV_FEED_DOCKETS: { 100: { feedDockets: { 'docket 1': docket } } },
    TORV_RED_PAGES_PDF: { 100: { fileID: 'doc/100', fileName: 'practices.pdf', seasonStartYear: 2024 } },
    TANKER_ETA: { 100: [{ arrivalAtFarmNzt: day('6 Jun'), arrivalAtSiteStatus: 'Estimated' }] },
  },
  documents: {},
  // It would like everybody to have a later version.
  clientSettings: { 'nz.co.quenlow.vantelle': { currentSupportedVersion: '99' } },
};

/*
 * Lists the sample's farms and tells which of them have years of records. Their ids tie the sample
 * together: tables such as the drug cabinets and feed dockets use them as keys, so a changed id
 * has to change there too.
 */
import type { Calendar } from './calendar.ts';
import type { Farm } from './sample.ts';

/** Farms that have kept everything for so many years. */
export const longKept = new Map([
  [30077, 3],
  [30078, 9],
]);

export function farms({ day }: Calendar): Farm[] {
  // Either name can be absent, and 14612 has neither, so the list covers each combination of the
  // two.
  return [
    {
      id: 10234,
      userFarmName: 'Totara Flat',
      globalFarmName: 'Winstanley Dairies No 1',
      configuredProviders: {
        'MINDA Live': { enabled: true, minimumTreatmentStartDate: null, configLastUpdated: day(-40) },
      },
    },
    { id: 10871, userFarmName: 'Kahu Terrace', globalFarmName: 'Winstanley Dairies No 2' },
    { id: 11406, userFarmName: 'Rimu Downs', globalFarmName: 'Rimu Downs Partnership' },
    { id: 12950, userFarmName: 'Stony Creek' },
    { id: 13377, globalFarmName: 'Pukeko Road Sharemilkers' },
    { id: 14612 },
    {
      id: 20518,
      userFarmName: 'Willow Bend',
      globalFarmName: 'Oakden Family Trust',
      accessStartDate: day(-200),
    },
    { id: 30077, userFarmName: 'Long Acre', globalFarmName: 'Long Acre Farming' },
    { id: 30078, userFarmName: 'Old Acre', globalFarmName: 'Long Acre Farming No 2' },
  ];
}

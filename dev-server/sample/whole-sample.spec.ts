/*
 * Checks the whole sample at several moments, since its dates are worked out from the time it is
 * made for. One test sends the records to a real server as phones would, the other looks for the
 * states that the sample should show.
 */
import { type ApiClient, signOn } from '../api-client.ts';
import { farmOf, identityOf, type ServerRecord } from '../record-kinds.ts';
import { createRecordServer } from '../record-server.ts';
import { sampleAt } from './whole-sample.ts';

/**
 * A leap day is among them.
 */
const times = ['2026-04-04T21:30Z', '2026-06-01T00:30Z', '2026-09-26T19:00Z', '2028-02-29T11:00Z'];

describe.each(times)('the sample of %s', (time) => {
  const now = Date.parse(time);
  const sample = sampleAt(now);
  // The histories are made on demand, so they have to be called here to be checked at all.
  const histories = [...sample.histories!.values()].map((make) => make());

  it('holds only records that phones could have sent by then, each with a mark of its own', async () => {
    // The server starts without records, so that each one arrives as new and isn't compared with
    // itself.
    const server = createRecordServer({
      clock: { time: () => now },
      sample: { ...sample, records: {}, histories: undefined },
    });
    const phones = new Map<number, ApiClient>();
    for (const { userName, farms, refusal } of sample.users) {
      // These users can't sign on or have no farm to save for.
      if (refusal || !farms.length) continue;
      const phone = await signOn(server, userName);
      // Where users share a farm, the phone of the later one is kept.
      for (const farm of farms) phones.set(farm, phone);
    }
    for (const [channel, records] of [sample.records, ...histories].flatMap(Object.entries<ServerRecord[]>)) {
      // The server keeps records by channel, farm and identity, so two with the same place would
      // overwrite each other.
      const places = records.map((record) => `${farmOf(record)} ${identityOf(channel, record)}`);
      expect(new Set(places).size).toBe(records.length);
      expect(records.filter((record) => (record['lastUpdatedDate'] as number) > now)).toEqual([]);
      // Thousands of them came out of the same mould.
      for (const record of records.slice(0, 300)) {
        const { error } = await phones.get(farmOf(record)!)!.save(channel, record);
        expect(error).toBeUndefined();
      }
    }
  });

  it('has a farm with 5,000 treatments, and one with something in every state', () => {
    expect(histories[0]['TORV_GENERIC_TREATMENTS']).toHaveLength(5000);
    const ofTotaraFlat = (channel: string) => sample.records[channel].filter((one) => farmOf(one) === 10234);
    // Records of one channel may tell their state in different fields: sick animals have an
    // outcome and no status.
    const statesOf = (channel: string) =>
      new Set(ofTotaraFlat(channel).map((one) => one['status'] ?? one['outcome']));
    const outcomes = ['Sold', 'Culled', 'Dried Off', 'Buried on Farm', 'Other', 'Sick', 'Recovered'];
    for (const [channel, ...states] of [
      ['TORV_GENERIC_TREATMENTS', 'Treating', 'Withholding', 'Completed', ...outcomes],
      ['TORV_DRENCHES_TREATMENTS', 'Treating', 'Withholding', 'Completed'],
      ['TORV_DRY_COW_TREATMENTS', 'Treating', 'Withholding', 'Cleared'],
      ['TORV_TEAT_SALVE_TREATMENTS', 'Treating', 'Completed'],
      ['TORV_VACCINE_TREATMENTS', 'Treating', 'Completed'],
    ]) {
      // More states than these may occur, such as Pet Food, but none of these may be lacking.
      expect([...statesOf(channel)]).toEqual(expect.arrayContaining(states));
    }
  });
});

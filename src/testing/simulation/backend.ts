import { logon, ApiClient } from '../../../dev-server/api-client.ts';
import { type ServerRecord } from '../../../dev-server/record-kinds.ts';
import { createRecordServer, type RecordServer } from '../../../dev-server/record-server.ts';
import { type Sample } from '../../../dev-server/sample/sample.ts';

/** The people who use the phones, and the farms that each may ever see. */
export const people = { kim: [100, 200], ash: [100] };

export type Person = keyof typeof people;

const password = 'secret';

/** The co-operative: its record server, and what is decided there. */
export class Backend {
  readonly server: RecordServer;
  /** The server cuts off the milliseconds at which records were saved. */
  keepsSeconds = false;
  readonly farmsOf: Record<Person, number[]> = { ...people };

  constructor(private readonly time: () => number) {
    this.server = createRecordServer({ clock: { time }, sample });
    const handle = this.server.handle.bind(this.server);
    this.server.handle = (url, body) => handle(url, this.keepsSeconds ? inSeconds(body) : body);
  }

  /** From now on the server takes nothing from phones on which this person has signed in. */
  endSessions(person: Person) {
    this.server.changeAccess(person, { password });
  }

  changeFarms(person: Person, farms: number[]) {
    this.farmsOf[person] = farms;
    this.server.changeAccess(person, { farms });
  }

  /** Nobody's name and time stand on this version. */
  changePlanAction(farm: number): Promise<ServerRecord> {
    const [action] = this.server.records('TORV_FEP_ACTIONS', farm);
    const nobody = { lastUpdatedUser: undefined, lastUpdatedDate: undefined, save: undefined };
    return this.save('TORV_FEP_ACTIONS', { ...action, ...nobody });
  }

  /** By the office, or an earlier version of the app: neither asks first what others have changed. */
  correct(channel: string, record: ServerRecord): Promise<ServerRecord> {
    const lastUpdatedDate = this.time() - (this.time() % 1000) + 7;
    return this.save(channel, { ...record, lastUpdatedUser: 99, lastUpdatedDate });
  }

  private async save(channel: string, record: ServerRecord): Promise<ServerRecord> {
    const { logonResult } = await logon(this.server, 'office', password);
    const { result } = await new ApiClient(this.server, logonResult.token).save(channel, record);
    return result!.object!;
  }
}

function inSeconds(body: unknown): unknown {
  return JSON.parse(JSON.stringify(body), (field, value) =>
    field === 'lastUpdatedDate' && value ? Math.floor(value / 1000) * 1000 : value,
  );
}

/** What was answered before the phones knew of it. */
export const firstAnswers = { notes: 'first', method: 'first', milkingWithholdingPeriod: 500 };

/** Animals that were found sick. */
const findings = ['a', 'b', 'c'];
const sickAnimal = (farm: number, finding: string) => ({
  externalGUID: `found ${finding} on ${farm}`.padEnd(36, '-'),
  active: true,
  outcome: 'Sick',
  animalKestrow: { farm: { idFarmLogical: farm } },
});

const sample: Sample = {
  users: Object.entries({ ...people, office: people.kim }).map(([userName, farms], index) => ({
    id: index + 1,
    userName,
    password,
    farms,
    name: userName,
    firstName: userName,
    note: '',
  })),
  farms: people.kim.map((id) => ({ id })),
  records: {
    TORV_FEP_ACTIONS: people.kim.map((farm) => ({
      ...firstAnswers,
      id: farm + 1,
      active: true,
      farm: { idFarmLogical: farm },
    })),
    TORV_GENERIC_TREATMENTS: people.kim.flatMap((farm) =>
      findings.map((finding) => sickAnimal(farm, finding)),
    ),
    TORV_DRENCHES_TREATMENTS: people.kim.map((farm) => ({
      ...firstAnswers,
      externalGUID: `old ${farm}`,
      active: true,
      treatmentStartDate: Date.UTC(2026, 7, 31, 12),
      farm: { idFarmLogical: farm },
    })),
  },
  lists: {},
  farmData: {},
  documents: {},
  clientSettings: {},
};

import { logon, Phone } from '../../../dev-server/phone.ts';
import { createRecordServer, type RecordServer } from '../../../dev-server/record-server.ts';
import { type Sample } from '../../../dev-server/sample/sample.ts';

/** The people who use the phones, and the farms that each may ever see. */
export const people = { kim: [100, 200], ash: [100] };

export type Person = keyof typeof people;

const password = 'secret';

/** The co-operative: its record server, and what is decided there. */
export class Office {
  readonly server: RecordServer;
  readonly farmsOf: Record<Person, number[]> = { ...people };

  constructor(time: () => number) {
    this.server = createRecordServer({ clock: { time }, sample });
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
  async changePlanAction(farm: number) {
    const { logonResult } = await logon(this.server, 'office', password);
    const [action] = this.server.records('TORV_FEP_ACTIONS', farm);
    const nobody = { lastUpdatedUser: undefined, lastUpdatedDate: undefined, said: undefined };
    await new Phone(this.server, logonResult.token).save('TORV_FEP_ACTIONS', { ...action, ...nobody });
  }
}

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
      id: farm + 1,
      active: true,
      farm: { idFarmLogical: farm },
    })),
    TORV_DRENCHES_TREATMENTS: people.kim.map((farm) => ({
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

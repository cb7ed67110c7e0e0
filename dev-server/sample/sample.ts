import type { ServerRecord } from '../record-kinds.ts';

/** Everything that a server begins with. */
export interface Sample {
  users: User[];
  farms: Farm[];
  /** By channel: records of the kinds that phones save. Each record names its farm. */
  records: Record<string, ServerRecord[]>;
  /** By farm: more records, thousands of them. They are made when somebody first asks for the farm. */
  histories?: Map<number, () => Sample['records']>;
  /** By channel: data that is the same for everyone. */
  lists: Record<string, unknown>;
  /** By channel and farm id: what the server tells about each farm. */
  farmData: Record<string, Record<number, unknown>>;
  /** Files that phones can fetch, by their id. */
  documents: Record<string, Uint8Array>;
  /** Settings of each of the co-operative's apps, by its package identifier. */
  clientSettings: Record<string, unknown>;
}

/** What one subject brings to the sample. */
export type SubjectSample = Partial<Pick<Sample, 'records' | 'lists' | 'farmData' | 'documents'>>;

export interface User extends Access {
  id: number;
  userName: string;
  /** The full name. */
  name: string;
  firstName: string;
  preferredName?: string;
  /** What to sign in with this user for. */
  note: string;
}

/** What decides whether and where a user gets in. */
export interface Access {
  password: string;
  farms: number[];
  refusal?: 'LOGIN_FAILED_NOT_ACTIVATED' | 'LOGIN_FAILED_ACCESS_DENIED';
}

export interface Farm {
  id: number;
  userFarmName?: string;
  globalFarmName?: string;
  /** Before this the farm belonged to someone else. */
  accessStartDate?: number;
  /** Outside systems that send records of this farm, by name. */
  configuredProviders?: Record<string, ProviderConfig>;
}

export interface ProviderConfig {
  enabled: boolean;
  minimumTreatmentStartDate: number | null;
  configLastUpdated: number;
}

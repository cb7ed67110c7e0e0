import { inject, type Signal } from '@angular/core';

import { Clock } from '@/core/dates/clock';
import { pick } from '@/core/lists/pick';
import { NavigationService } from '@/navigation/navigation.service';
import { type AnyRecord } from '@/records/feed-object-base';
import { getPaddocksToSave, paddockLinesOf } from '@/records/land/to-save';
import { type Edit, stillThere } from '@/records/merge/edit';
import { type RecordListName } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';
import { isReferenced, type RecordGroups, unchangedGroups } from '@/server/farm-data/referenced-lists';

import { trimmed } from './answers';
import { type FormDefinition } from './form-definition';
import { areCalledAlike, confirmName } from './naming';

/** What the server has to know besides the record that a form saves. */
export interface SavedWith<T> {
  /**
   * Products and cabinet entries that the server may not know yet: it gets them before the record that refers to them,
   * as it does the record's paddocks.
   */
  saveFirst?(record: T): RecordGroups | Promise<RecordGroups>;
  /** If a new record can't be sent at once, these are queued, too: others may remove them before it is sent. */
  queueWith?(record: T): Promise<RecordGroups>;
}

/** Puts the answers of a form on its record and saves it. It stays the same record, however often it has to be saved. */
export class AnswerSaver<T extends AnyRecord> {
  private readonly clock = inject(Clock);
  private readonly farmService = inject(FarmService);
  private readonly navigationService = inject(NavigationService);
  /**
   * The record as the form opened with it, and then what each attempt to save has handed over: it may have been stored, even
   * if the server refused it.
   */
  private versions: readonly T[] = [];
  /** A removed record that is brought back in place of a new one. */
  private restored?: T;

  constructor(
    private readonly form: FormDefinition<T>,
    private readonly toChange: Signal<T | undefined>,
    private readonly loadFarmId: () => Promise<number | undefined>,
  ) {}

  /** Returns `false` if the name is taken, or if the user doesn't confirm it. */
  async checkName(answers: Partial<T>): Promise<boolean> {
    const { naming } = this.form;
    if (!naming) return true;
    const before = this.toChange();
    const record = { ...answers, externalGUID: (before ?? this.versions.at(0))?.externalGUID } as T;
    if (this.restored && areCalledAlike(record, this.restored, naming.within)) return true;
    const ofFarm = await this.loadFarmId();
    const load = (name: RecordListName) => this.farmService.load(name, { ofFarm });
    const confirmed = await confirmName(record, before, naming, load, this.navigationService);
    this.restored = typeof confirmed === 'object' ? confirmed : undefined;
    return !!confirmed;
  }

  /** Returns the record as it is stored then. */
  async save(answers: Partial<T>, others: SavedWith<T>): Promise<T> {
    return stillThere(await this.store(await this.build(answers), others));
  }

  /** The next answers are those of another new record. */
  startAgain() {
    this.versions = [];
    this.restored = undefined;
  }

  /** An edit of the record as it was when the form opened. */
  private async build(answers: Partial<T>): Promise<Edit<T>> {
    // It comes back as it was, without the form's answers.
    if (this.restored) {
      const removed = await this.loadStored(this.restored);
      return { record: { ...removed, active: true }, seen: [removed] };
    }
    const { form } = this;
    const before = this.toChange();
    const seen = this.versions.length ? this.versions : [before ?? (await this.create())];
    const record = structuredClone(seen.at(-1)!);
    const entered = trimmed(before ? (pick(answers as T, form.fieldNames) as Partial<T>) : answers, before);
    if (form.apply) form.apply(record, entered, this.clock.now());
    else Object.assign(record, entered);
    form.tidy?.(record);
    form.check?.(await this.loadStored(seen[0]), record, seen[0]);
    this.versions = [...seen, structuredClone(record)];
    return { record, seen };
  }

  private async create(): Promise<T> {
    return this.form.create((await this.loadFarmId()) ?? (await this.farmService.needFarm()).id);
  }

  /** The server gets first what the record refers to. Records that others refer to are sent in the same way. */
  private async store(edit: Edit<T>, { saveFirst, queueWith }: SavedWith<T>): Promise<T> {
    const { ifRefused, of } = this.form;
    const { record } = edit;
    const lines = paddockLinesOf(record);
    const ofFarm = await this.loadFarmId();
    const paddocks = lines.length ? await this.farmService.load('allPaddocks', { ofFarm }) : [];
    const referenced = { paddocks: getPaddocksToSave(lines, paddocks), ...(await saveFirst?.(record)) };
    if (isReferenced(of.listName)) {
      await this.farmService.saveAndSubmit({ ...unchangedGroups(referenced), [of.listName]: [edit] });
      return this.loadStored(record);
    }
    await this.sendOthers(referenced);
    if (ifRefused === 'drop') return (await this.farmService.saveUnlessRefused(of.listName, [edit]))[0];
    const sent = await this.farmService.save(of.listName, edit);
    if (!sent && !this.toChange() && queueWith) await this.sendOthers(await queueWith(record));
    return sent ?? this.loadStored(record);
  }

  /** Whatever becomes of these, the record is saved: a paddock's new name, once refused, would keep back all its sprays. */
  private async sendOthers(referenced: RecordGroups) {
    await this.farmService
      .saveAndSubmit(unchangedGroups(referenced))
      .catch((failure: unknown) =>
        console.warn('What the record names could not be saved with it: ', failure),
      );
  }

  /** As it was given, if it is stored no more. */
  private async loadStored(record: T): Promise<T> {
    return (await this.farmService.loadAgain(this.form.of.listName, [record])).at(0) ?? record;
  }
}

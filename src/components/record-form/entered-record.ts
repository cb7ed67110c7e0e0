import { computed, inject, linkedSignal, type Signal } from '@angular/core';

import { AppError } from '@/core/errors/app-error';
import { EventService } from '@/core/events/event.service';
import { type PayloadOf, type Topic } from '@/core/events/topics';
import { ActionRunner } from '@/navigation/actions/action-runner';
import { type News, type RecordChange } from '@/navigation/actions/record-action';
import { SaveRunner } from '@/navigation/actions/save-runner';
import { NavigationService } from '@/navigation/navigation.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { type PageName } from '@/navigation/page-names';
import { type DefinitionName, FeedDefinitionService } from '@/records/feed-definition.service';
import { type FeedRecord } from '@/records/feed-object-base';
import { type FeedObjectDefinition } from '@/records/feed-object-definition';
import { FarmService } from '@/server/farm-data/farm.service';

import { type RecordFormPage } from './record-form-page';

/** How a kind of record is entered, in one record at a time. */
export interface EnteredKind<T extends FeedRecord> {
  readonly kind: DefinitionName;
  create(farmId: number): T;
  /** What the form fills in; it leaves all else alone. */
  readonly asks: readonly (keyof T)[];
  /** What is already chosen when a new one is entered. */
  readonly defaults: Partial<T>;
  /** Puts the record in order before it is saved. */
  complete?(record: T): void;
  news(record: T, isNew: boolean): News;
  /** Where a new record shows, in the place of the form. */
  shownOn(record: T): readonly [page: PageName, takes: object];
  readonly removal: RecordChange<T>;
}

/**
 * The record behind a form. A new one belongs to the farm that was the current one when the form was opened, and
 * stays the same record however often it has to be saved.
 */
export class EnteredRecord<T extends FeedRecord> {
  /** What the form has been told so far. */
  readonly answers = linkedSignal(() => {
    const record = this.existing();
    if (this.isNew() || !record) return this.kind.defaults;
    return Object.fromEntries(this.kind.asks.map((field) => [field, record[field]])) as Partial<T>;
  });
  readonly isNew = computed(() => !this.existing()?.externalGUID);

  private readonly actionRunner = inject(ActionRunner);
  private readonly eventService = inject(EventService);
  private readonly farmService = inject(FarmService);
  private readonly feedDefinitionService = inject(FeedDefinitionService);
  private readonly navigationService = inject(NavigationService);
  private readonly navigationStack = inject(NavigationStack);
  private readonly saveRunner = inject(SaveRunner);
  private created?: T;

  constructor(
    private readonly page: RecordFormPage,
    private readonly kind: EnteredKind<T>,
    private readonly existing: Signal<T | undefined>,
  ) {}

  answer(answers: Partial<T>) {
    this.answers.update((before) => ({ ...before, ...answers }));
  }

  /** `alongside` saves what else came of the form, and deals with its own failures. */
  save(alongside?: (record: T) => Promise<void>): Promise<void> {
    const isNew = this.isNew();
    return this.saveRunner.run(this.page, {
      save: async () => {
        const record = await this.store();
        await alongside?.(record);
        return record;
      },
      saved: (record) => {
        const [topic, ...payload] = this.kind.news(record, isNew);
        this.eventService.publish('EnteredRecord', topic, payload as PayloadOf<Topic>);
      },
      goOn: (record) =>
        isNew
          ? this.navigationService.replaceCurrentPage(this.navigationStack, ...this.kind.shownOn(record))
          : this.page.leave(),
    });
  }

  async remove() {
    const removed = await this.actionRunner.run(this.kind.removal, [this.existing()!]);
    if (removed) await this.page.leave();
  }

  private async store(): Promise<T> {
    const definition = this.feedDefinitionService[this.kind.kind];
    const record = this.isNew() ? await this.loadCreated(definition) : await this.loadExisting(definition);
    Object.assign(record, this.answers());
    this.kind.complete?.(record);
    return (await this.farmService.saveAndSubmitFeedObjectByDefinition(definition, record)) ?? record;
  }

  /** The first attempt to save it may have stored it, and sent it after all. */
  private async loadCreated(definition: FeedObjectDefinition): Promise<T> {
    const farm = await this.page.farm;
    if (!farm) throw new AppError();
    this.created ??= this.kind.create(farm.id);
    const [stored] = await this.farmService.loadAgain(definition, [this.created]);
    return stored ?? this.created;
  }

  /** Somebody else may have given a dose meanwhile. */
  private async loadExisting(definition: FeedObjectDefinition): Promise<T> {
    const [stored] = await this.farmService.loadAgain(definition, [this.existing()!]);
    if (stored?.active) return stored;
    throw Object.assign(new AppError(), { userVisibleMessage: 'This record has been removed meanwhile.' });
  }
}

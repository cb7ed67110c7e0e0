import { inject, Injectable } from '@angular/core';

import { AppError } from '@/core/errors/app-error';
import { type FeedRecord } from '@/records/feed-object-base';
import { type FeedObjectDefinition } from '@/records/feed-object-definition';
import { ApiService } from '@/server/transport/api.service';
import { type FeedPostPayload, type FeedPostResult, success } from '@/server/transport/server-messages';

import { type RecordPlace } from './record-step';
import { Turns } from './turns';

/** What came of a request: an answer for each of its items, a refusal of it all, or nothing that can be used. */
export type PostOutcome =
  | { readonly results: FeedPostResult[] }
  | { readonly refused: true }
  | { readonly unreachable: AppError };

/** Posts records to the server, and sees to it that no record is on its way twice at the same time. */
@Injectable({ providedIn: 'root' })
export class RecordSender {
  private readonly apiService = inject(ApiService);
  private readonly turns = new Turns();

  inTurn<T>(places: readonly RecordPlace[], work: () => Promise<T>): Promise<T> {
    const keys = places.map(({ parentKey, identity }) => `${parentKey} ${identity}`);
    return this.turns.take(keys, work);
  }

  async post(token: string, payloads: readonly FeedPostPayload[]): Promise<PostOutcome> {
    try {
      const answer = await this.apiService.feedPost(token, payloads);
      if (answer.responseCode === success) return { results: answer.payload };
      const { responseCode, errorID, message, path } = answer;
      console.warn('Feed/Post was refused.', `code: ${responseCode} ${errorID} ${message} ${path}`);
      return { refused: true };
    } catch (error) {
      if (error instanceof AppError && error.httpError) return { unreachable: error };
      throw error;
    }
  }
}

export function buildPostRequestPayload(definition: FeedObjectDefinition, record: FeedRecord): FeedPostPayload {
  const { updatedLocally: _, localId: __, localFarmId: ___, storedUnder: ____, ...object } = record;
  return {
    channel: definition.channel,
    method: { name: definition.methodName, object, returnTargetObject: true },
  };
}

/*
 * Lets the app's HTTP transport post straight to a record server in memory, and turns the server's
 * simulated troubles into the failures that the app expects from a network.
 */
import { type Provider } from '@angular/core';

import { HttpFailure, HttpTransport } from '@/server/transport/http-transport';

import { type RecordServer } from '../../dev-server/record-server.ts';
import { TransportFailure } from '../../dev-server/trouble.ts';

/** For `providers` of a test bed: the development record server at the place of the network. */
export function provideRecordServer(server: RecordServer): Provider {
  const post = (url: string, body: object) =>
    server.handle(url, body).catch((failure: unknown) => {
      // Other errors pass unchanged, so a bug in the server does not look like network trouble.
      if (!(failure instanceof TransportFailure)) throw failure;
      const { status, message } = failure;
      if (status === 'silent') throw new HttpFailure('timed out', url);
      if (status === 'lost') throw new HttpFailure('unreachable', url);
      throw new HttpFailure('refused', url, status, message);
    });
  return { provide: HttpTransport, useValue: { post } satisfies Pick<HttpTransport, 'post'> };
}

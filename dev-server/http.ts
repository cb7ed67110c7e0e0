/*
 * Turns HTTP requests into calls to a `RecordServer`, and their results into responses. `answer`
 * chooses by path and method between the control commands, a browser's preflight, the app's JSON
 * calls, a document and a placeholder page. Whatever fails on the way ends in its one `catch`,
 * where the failure's status decides whether the client gets an error, a broken connection or
 * nothing.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { json } from 'node:stream/consumers';

import type { AppSettings } from './journal.ts';
import type { RecordServer } from './record-server.ts';
import type { Access } from './sample/sample.ts';
import { TransportFailure, type Trouble } from './trouble.ts';

/**
 * The app is at another port and so at another origin: without these headers the browser would
 * withhold the answers from it.
 */
const forTheApp = {
  'access-control-allow-origin': '*',
  'access-control-allow-headers': 'accept, content-type, token',
  'access-control-max-age': '600',
};

/** Puts a record server behind a port. */
export async function answer(
  server: RecordServer,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  try {
    const url = URL.parse(request.url ?? '/', 'http://localhost');
    if (!url) throw new TransportFailure(400, 'This is no address');
    const { pathname, searchParams } = url;
    // Stands before the choice of a route, so it covers the control commands as well as the
    // records.
    if (request.method !== 'GET' && isFromElsewhere(request)) {
      throw new TransportFailure(403, 'Only the app may change anything here');
    }
    if (pathname.startsWith('/control/')) {
      send(response, 200, 'application/json', await control(server, pathname, searchParams, request));
    } else if (request.method === 'OPTIONS') {
      response.writeHead(204, forTheApp).end();
    } else if (request.method === 'POST') {
      const answered = await server.handle(pathname, await json(request));
      send(response, 200, 'application/json', JSON.stringify(answered));
    } else if (pathname.endsWith('/v2/salesforce/getPdf')) {
      const file = await server.document(searchParams.get('fileID') ?? '', request.headers['token']);
      send(response, 200, 'application/pdf', file);
    } else {
      send(response, 200, 'text/html; charset=utf-8', placeholder(pathname, searchParams.get('retURL')));
    }
  } catch (failure) {
    if (!(failure instanceof TransportFailure)) console.error(failure);
    // Other errors, such as a body that isn't JSON, have no status: they become a 500 with their
    // own message.
    const { status = 500, message = '' } = failure as Partial<TransportFailure>;
    // `lost` cuts the connection. `silent` sends nothing and leaves it open, so the client goes on
    // waiting.
    if (status === 'lost') response.destroy();
    else if (status !== 'silent') send(response, status, 'text/plain; charset=utf-8', message);
  }
}

/** Whether a page of another web site asks. The app is on the same machine, at another port. */
function isFromElsewhere({ headers: { origin, host } }: IncomingMessage): boolean {
  // Only host names are compared, so `localhost:4200` may call `localhost:8101`. Without an
  // `origin`, as with `curl`, a request passes. An origin of `null` can't be parsed and counts as
  // elsewhere.
  return !!origin && URL.parse(origin)?.hostname !== URL.parse(`http://${host}`)?.hostname;
}

function send(response: ServerResponse, status: number, type: string, body: string | Uint8Array): void {
  response.writeHead(status, { ...forTheApp, 'content-type': type }).end(body);
}

/**
 * For tests and people outside this process: `curl -d '{"what":"slow","delay":3000}' localhost:8101/control/trouble`
 */
async function control(
  server: RecordServer,
  path: string,
  query: URLSearchParams,
  request: IncomingMessage,
): Promise<string> {
  // The one command that only reads, so it comes before the check for a POST.
  if (path === '/control/records') {
    return JSON.stringify(server.records(query.get('channel') ?? '', Number(query.get('farm'))));
  }
  if (request.method !== 'POST') throw new TransportFailure(405, `${path} takes a POST`);
  switch (path) {
    case '/control/trouble':
      server.makeTrouble((await json(request)) as Trouble);
      break;
    case '/control/calm':
      server.calm();
      break;
    case '/control/access': {
      // The name only selects the user. Just the fields that were sent are passed on as changes.
      const { userName, ...access } = (await json(request)) as Partial<Access> & { userName: string };
      server.changeAccess(userName, access);
      break;
    }
    case '/control/settings':
      server.changeSettings((await json(request)) as AppSettings);
      break;
    case '/control/fresh':
      server.startAfresh();
      break;
    default:
      throw new TransportFailure(404, `There is no ${path}`);
  }
  // Commands have no result, but the response is declared as JSON and has to parse.
  return '{}';
}

/** A stub for the co-operative's web pages, which the app opens in the browser. */
function placeholder(path: string, goesOnTo: string | null): string {
  // Without a `retURL` this is `null`, which `??` below turns into an empty text; otherwise the
  // page would show the word null.
  const target = goesOnTo && `<p>It signs the farmer on and goes on to <b>${escaped(goesOnTo)}</b>.</p>`;
  return `<!doctype html><title>Web portal</title><p>A page of the web portal: ${escaped(path)}</p>${target ?? ''}`;
}

function escaped(text: string): string {
  // Replaces all signs in a single pass, so the ampersands that it inserts aren't escaped again.
  return text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);
}

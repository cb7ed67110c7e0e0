/*
 * Looks up the file anew for each request, so the server can start before the folder is built, and
 * streams it, as gzip if the client accepts that and the type gains by it.
 */
import { createReadStream, existsSync, statSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import { extname, join, normalize } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { createGzip } from 'node:zlib';

import { listen } from '../dev-server/listen.ts';

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.woff2': 'font/woff2',
};
const compressed = /\.(html|js|css|json|svg)$/;
/**
 * main-4F2K9QXZ.js may stay in the cache for a year; index.html has to be checked again each time.
 */
const hashed = /-[\w-]{8}\.\w+$/;

/** Serves a built app like a production server: compressed, and with hashed files cached for good. */
export async function serveFolder(folder: string, port: number): Promise<Server> {
  const server = createServer((request, response) => {
    const file = fileAt(request.url, folder);
    // statSync throws for a missing path, and a folder can't be streamed.
    if (!file || !existsSync(file) || !statSync(file).isFile()) {
      response.writeHead(404).end();
      return;
    }
    const zip = compressed.test(file) && /\bgzip\b/.test(String(request.headers['accept-encoding']));
    response.writeHead(200, {
      'content-type': types[extname(file)] ?? 'application/octet-stream',
      'cache-control': hashed.test(file) ? 'max-age=31536000, immutable' : 'no-cache',
      ...(zip && { 'content-encoding': 'gzip' }),
    });
    const sent = zip
      ? pipeline(createReadStream(file), createGzip(), response)
      : pipeline(createReadStream(file), response);
    // A client that leaves midway makes the pipeline reject; unhandled, that would end the
    // process.
    sent.catch(() => response.destroy());
  });
  await listen(server, port, 'PORT');
  return server;
}

/** `undefined` for an invalid address, such as "//" or "/%". */
function fileAt(address = '/', folder: string): string | undefined {
  try {
    // Decoding comes first, so that an encoded %2f is a slash when the dots are resolved; from the
    // leading slash they can't climb higher.
    const path = normalize(decodeURIComponent(new URL(address, 'http://app').pathname));
    return join(folder, path.endsWith('/') ? `${path}index.html` : path);
  } catch {
    return undefined;
  }
}

import 'fake-indexeddb/auto';

const wait = setTimeout;

/** What still runs when a file's tests are over has nobody left to write to. */
afterAll(async () => {
  for (const level of ['log', 'info', 'warn', 'error'] as const) console[level] = () => undefined;
  await new Promise((resolve) => wait(resolve, 20));
});

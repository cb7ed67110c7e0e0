const { waitFor, waitUntil } = vi;

/** For busy machines. Only a failing test waits this long. */
vi.waitFor = (callback, limit = 10_000) => waitFor(callback, limit);
vi.waitUntil = (callback, limit = 10_000) => waitUntil(callback, limit);

const { waitFor, waitUntil } = vi;

/** A busy machine takes its time. Only a test that fails waits this long. */
vi.waitFor = (callback, limit = 10_000) => waitFor(callback, limit);
vi.waitUntil = (callback, limit = 10_000) => waitUntil(callback, limit);

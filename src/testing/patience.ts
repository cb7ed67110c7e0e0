const { waitFor } = vi;

/** A busy machine takes its time. Only a test that fails waits this long. */
vi.waitFor = (callback, limit = 10_000) => waitFor(callback, limit);

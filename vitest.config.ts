import { defineConfig } from 'vitest/config';

export default defineConfig({
  // Every service writes a log: only that of a failed test is worth reading.
  test: {
    environment: 'jsdom',
    isolate: true,
    testTimeout: 15_000,
    hookTimeout: 30_000,
    silent: 'passed-only',
  },
});

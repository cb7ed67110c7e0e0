import { defineConfig } from 'vitest/config';

/** Flows of the built app in a real browser, as a person uses it. */
export default defineConfig({
  test: {
    globals: true,
    environment: 'node',
    include: ['e2e/flows/*.flow.ts'],
    setupFiles: ['src/testing/patience.ts'],
    testTimeout: 120_000,
    hookTimeout: 60_000,
    maxWorkers: 4,
  },
});

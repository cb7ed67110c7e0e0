import { defineConfig } from 'vitest/config';

/** For what runs in Node itself: the record server and the project's own tools. */
export default defineConfig({
  test: {
    globals: true,
    environment: 'node',
    testTimeout: 15_000,
    include: ['{dev-server,lint,scripts}/**/*.spec.ts'],
  },
});

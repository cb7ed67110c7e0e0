import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: { environment: 'jsdom', isolate: true, testTimeout: 15_000 },
});

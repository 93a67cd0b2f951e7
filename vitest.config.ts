import { defineConfig } from 'vitest/config';

const shared = {
  resolve: {
    alias: [
      { find: /^#\//, replacement: `${import.meta.dirname}/src/` },
      { find: /^react-native$/, replacement: 'react-native-web' },
    ],
    extensions: ['.web.tsx', '.web.ts', '.tsx', '.ts', '.jsx', '.js', '.json'],
  },
  define: { __DEV__: 'false' },
};

export default defineConfig({
  test: {
    projects: [
      {
        ...shared,
        test: {
          name: 'unit',
          setupFiles: ['tests/setup.ts'],
          include: ['{src,local,supabase,tests}/**/*.test.{ts,tsx}'],
          exclude: ['tests/journeys/**', 'tests/phone/**'],
          testTimeout: 60_000,
          hookTimeout: 120_000,
          expect: { poll: { timeout: 15_000 } },
        },
      },
      {
        ...shared,
        test: {
          name: 'journeys',
          include: ['tests/journeys/**/*.test.ts'],
          globalSetup: 'tests/build-web.ts',
          testTimeout: 180_000,
          hookTimeout: 180_000,
          // As patient as the browser's own waits: a busy machine is not a fault.
          expect: { poll: { timeout: 30_000 } },
          // The output names what needed its second try, so that its race can be mended.
          retry: process.env.CI ? 1 : 0,
        },
      },
      {
        ...shared,
        test: {
          name: 'phone',
          include: ['tests/phone/**/*.test.ts'],
          testTimeout: 300_000,
          hookTimeout: 180_000,
          expect: { poll: { timeout: 30_000 } },
        },
      },
    ],
  },
});

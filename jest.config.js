// Many packages ship as modules or with types in them; these few are ready to run and slow to transform.
const transformIgnorePatterns = ['/node_modules/(react|react-dom|scheduler|jest[^/]*|@jest)/'];
const moduleNameMapper = { '^@/(.*)$': '<rootDir>/src/$1' };

module.exports = {
  // Each takes most of a gigabyte: one for every core, and a machine that does something else, too, runs out of memory.
  maxWorkers: '50%',
  // More than a test waits for anything (scripts/testSetup.ts), so that it can say what didn't come.
  testTimeout: 120_000,
  // Node takes a second to put away a worker's memory, and far longer on a busy machine: that is no leak.
  workerGracefulExitTimeout: 60_000,
  projects: [
    {
      displayName: 'app',
      preset: 'jest-expo',
      roots: ['<rootDir>/src'],
      testMatch: ['<rootDir>/src/**/*.test.{ts,tsx}'],
      setupFilesAfterEnv: ['<rootDir>/scripts/testSetup.ts'],
      moduleNameMapper,
      transformIgnorePatterns,
    },
    {
      displayName: 'practice',
      testEnvironment: 'node',
      roots: ['<rootDir>/practice', '<rootDir>/src'],
      testMatch: ['<rootDir>/practice/**/*.test.ts'],
      // What the tests use of the app is what a browser runs.
      moduleFileExtensions: ['web.ts', 'web.tsx', 'ts', 'tsx', 'js', 'json'],
      setupFiles: ['<rootDir>/scripts/practiceSetup.ts'],
      transform: { '\\.[jt]sx?$': ['babel-jest', { caller: { name: 'metro', bundler: 'metro', platform: 'web' } }] },
      moduleNameMapper,
      transformIgnorePatterns,
    },
  ],
};

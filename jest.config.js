module.exports = {
  preset: 'jest-expo',
  testMatch: ['<rootDir>/{src,practice,scripts}/**/*.test.{ts,tsx}'],
  moduleNameMapper: { '^@/(.*)$': '<rootDir>/src/$1' },
  setupFiles: ['<rootDir>/scripts/testSetup.ts'],
  // Many packages ship as modules or with types in them; these few are ready to run and slow to transform.
  transformIgnorePatterns: ['/node_modules/(react|react-dom|scheduler|jest[^/]*|@jest)/'],
};

import { needsBrowser, tryBenchmarks } from './quick.ts';

// `everything.browser.test.ts` has the longest one.
await tryBenchmarks((file) => needsBrowser(file) && !file.includes('everything'));

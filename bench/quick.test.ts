import { needsBrowser, tryBenchmarks } from './quick.ts';

await tryBenchmarks((file) => !needsBrowser(file));

import { tryBenchmarks } from './quick.ts';

await tryBenchmarks();

/*
 * Has `tryBenchmarks` take just the files whose name includes `everything`.
 */
import { tryBenchmarks } from './quick.ts';

await tryBenchmarks((file) => file.includes('everything'));

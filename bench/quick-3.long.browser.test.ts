/*
 * Tries the third of four shares of the browser benchmarks.
 */
import { tryInBrowser } from './quick.ts';

await tryInBrowser(3);

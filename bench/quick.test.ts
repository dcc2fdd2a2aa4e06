import { tryWithoutBrowser } from './quick.ts';

await tryWithoutBrowser();

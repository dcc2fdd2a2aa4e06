/** Installs the browsers that Debian has, before the tests begin: two of those that did it at once would be in each other's way. */
import { findChromium, findOtherBrowsers } from './browser.ts';

findChromium();
if (process.platform === 'linux') findOtherBrowsers();

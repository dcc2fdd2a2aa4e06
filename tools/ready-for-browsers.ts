/** What the tests in a browser wait for, made while others run: browsers that Debian has, and the client as a bundle. */
import { findChromium, findOtherBrowsers } from './browser.ts';
import { bundleClient } from './serve.ts';

findChromium();
if (process.platform === 'linux') findOtherBrowsers();
await bundleClient();

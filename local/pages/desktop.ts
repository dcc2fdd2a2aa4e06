/** The window of the desktop edition: a browser with the services of the system beside it. */

import type { Intent } from '../../src/native/api.ts';
import { pluginsFor } from '../device/plugins.ts';
import { openStore } from '../device/store/page.ts';
import { describePage } from './edition.ts';

describePage('microsoftstore');
const query = Object.fromEntries(new URLSearchParams(location.search));
globalThis.plugins = pluginsFor(
  { ...query, market: 'microsoftstore' },
  (address) => void open(address),
  import.meta.env.DEV ? console.debug : () => {},
);
openStore('microsoftstore');
if (query['login'] === 'guest' && !localStorage.getItem('Settings_LastLoginTypeBackup'))
  localStorage.setItem('Settings_LastLoginTypeBackup', '1'); // as if they had played before

const __onIntent = (detail: Intent) => document.dispatchEvent(new CustomEvent('intentParamsReceived', { detail }));
Object.assign(globalThis, {
  __onIntent,
  updateSize: () => dispatchEvent(new Event('resize')),
  restartBrowser: () => location.reload(),
  enterFullScreen: () => void document.documentElement.requestFullscreen(),
  exitFullScreen: () => void document.exitFullscreen().catch(() => {}), // the player may have left by Escape
});
if (location.hash) app_vars.deeplinksUrl = location.hash.slice(1);
addEventListener('hashchange', () => __onIntent({ dataString: location.hash.slice(1) }));

// The game gets over a loss by itself; the screens before it don't.
const lost = () => window.__nativePreloader && document.dispatchEvent(new Event('gl_context_lost'));
document.querySelector('canvas')!.addEventListener('webglcontextlost', lost);

const draw = () => {
  requestAnimationFrame(draw);
  window.__drawPreloader?.();
};
draw();
try {
  await import('../../src/startup/late/main.ts').catch((error: unknown) => {
    window.showClientErrorPopup!(error);
    throw error;
  });
  document.dispatchEvent(new Event('deviceready'));
} catch (error) {
  window.showClientErrorPopup!(error);
  throw error;
}

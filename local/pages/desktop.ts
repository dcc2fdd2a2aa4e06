/** The window of the desktop edition: a browser with the services of the system beside it. */
import { version } from '../../package.json';
import type { Environment } from '../../src/host/records.ts';
import { pluginsFor } from '../device/plugins.ts';

const env: Partial<Environment> = { market: 'microsoftstore', marketVersion: version, clientVersion: version, root: '/server/mirabond/' };
globalThis.app_vars = {
  application_start_timestamp: Date.now(),
  client: { version, location: '/client' },
  earlyPreloaderEnv: JSON.stringify(env),
};
globalThis.plugins = pluginsFor(Object.fromEntries(new URLSearchParams(location.search)), (address) => void open(address));

const canvas = document.querySelector('canvas')!;
canvas.width = innerWidth * devicePixelRatio;
canvas.height = innerHeight * devicePixelRatio;
const draw = () => {
  requestAnimationFrame(draw);
  window.__drawPreloader?.();
};
draw();
await import('../../src/host/late/main.ts');
document.dispatchEvent(new Event('deviceready'));

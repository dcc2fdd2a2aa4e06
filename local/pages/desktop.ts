/** The window of the desktop edition: a browser with the services of the system beside it. */
import { pluginsFor } from '../device/plugins.ts';
import { describePage } from './edition.ts';

describePage('microsoftstore');
globalThis.plugins = pluginsFor(Object.fromEntries(new URLSearchParams(location.search)), (address) => void open(address));

const canvas = document.querySelector('canvas')!;
canvas.width = innerWidth * devicePixelRatio;
canvas.height = innerHeight * devicePixelRatio;
const draw = () => {
  requestAnimationFrame(draw);
  window.__drawPreloader?.();
};
draw();
try {
  await import('../../src/host/late/main.ts');
  document.dispatchEvent(new Event('deviceready'));
} catch (error) {
  window.showClientErrorPopup!(error);
  throw error;
}

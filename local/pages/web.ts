/** The game on the web: `/web.html?edition=site`, `guest`, `pwa` or `canvas`. */
import { editions, type Market } from '../../src/host/editions.ts';
import { openStore } from '../device/store/page.ts';
import { describePage } from './edition.ts';
import { logInOnPage } from './page-login.ts';
import { videoDecoder } from './video-decoder.ts';

try {
  const market = (new URLSearchParams(location.search).get('edition') ?? 'guest') as Market;
  if (editions[market]?.platform !== 'web') throw new Error(`There is no edition "${market}" on the web.`);
  describePage(market);
  logInOnPage(market);
  openStore(market);
  globalThis.WasmVideoDecoderAPI = videoDecoder;
  const { startPage } = await import('../../src/startup/web.ts');
  await startPage();
} catch (error) {
  window.showClientErrorPopup!(error);
  throw error;
}

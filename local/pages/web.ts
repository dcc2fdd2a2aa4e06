/** The game on the web: `/web.html?edition=site`, `guest`, `pwa` or `canvas`. */

import type { Market } from '../../src/native/editions.ts';
import { openStore } from '../device/store/page.ts';
import { playOnPage } from './edition.ts';
import { logInOnPage } from './page-login.ts';
import { videoDecoder } from './video-decoder.ts';

const market = (new URLSearchParams(location.search).get('edition') ?? 'guest') as Market;
await playOnPage(market, () => {
  logInOnPage(market);
  openStore(market);
  globalThis.WasmVideoDecoderAPI = videoDecoder;
});

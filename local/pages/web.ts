/** The game on the web: `/web.html?edition=site`, `guest`, `pwa` or `canvas`. */
import { version } from '../../package.json';
import type { Market } from '../../src/host/editions.ts';
import type { Environment } from '../../src/host/records.ts';

const market = (new URLSearchParams(location.search).get('edition') ?? 'guest') as Market;
const env: Partial<Environment> = { market, marketVersion: version, clientVersion: version, root: '/server/mirabond/' };
globalThis.app_vars = {
  application_start_timestamp: Date.now(),
  client: { version, location: '/client' },
  earlyPreloaderEnv: JSON.stringify(env),
};

const trouble = document.querySelector('dialog')!;
window.showClientErrorPopup = () => trouble.open || trouble.showModal();
const { startPage } = await import('../../src/host/web.ts');
startPage().catch((error: unknown) => {
  window.showClientErrorPopup!(error);
  throw error;
});

import { version } from '../../package.json';
import { build } from '../../src/native/build.ts';
import { editions, type Market } from '../../src/native/editions.ts';
import type { Environment } from '../../src/native/records.ts';

/** In a page no first script chooses servers and version: the page has come with the newest game, and tells the same. */
export function describePage(market: Market): void {
  const root = '/server/mirabond/';
  const env: Partial<Environment> = {
    market,
    marketId: build.marketIds[market] ?? 0,
    marketVersion: version,
    clientVersion: version,
    linkProd: new URL(build.site).hostname,
    linkCdnProd: root,
    linkCdnPreprod: root,
  };
  globalThis.app_vars = {
    ...globalThis.app_vars,
    application_start_timestamp: Date.now(),
    client: { version, location: '/client' },
    earlyPreloaderEnv: JSON.stringify(env),
  };
}

/** Starts the game on a page of the web. `prepare` gives the page what its platform has. */
export async function playOnPage(market: Market, prepare: () => void = () => {}): Promise<void> {
  try {
    if (editions[market]?.platform !== 'web') throw new Error(`There is no edition "${market}" on the web.`);
    describePage(market);
    prepare();
    const { startPage } = await import('../../src/startup/web.ts');
    await startPage();
  } catch (error) {
    window.showClientErrorPopup!(error);
    throw error;
  }
}

import { version } from '../../package.json';
import { build } from '../../src/host/build.ts';
import { setupClientType } from '../../src/host/client-type.ts';
import type { Market } from '../../src/host/editions.ts';
import type { Environment } from '../../src/host/records.ts';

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
  setupClientType(market);
}

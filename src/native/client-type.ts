import { editions, type Market, type Platform } from './editions.ts';

declare global {
  /** There while an automated test plays. */
  var uitest: unknown;
}

const types: Readonly<Record<Platform, string>> = { android: 'Android', ios: 'IOS', windows: 'UWP', web: '' };

/** The first script that runs says it once, for all after it. */
export function setupClientType(market: Market): void {
  app_vars.mrbd_client_type = types[editions[market].platform];
}

/** Tells the server's front door which kind of client asks. Pages on the web say nothing. */
export function clientHeader(): Readonly<Record<string, string>> {
  const type = globalThis.uitest ? 'autotests' : app_vars.mrbd_client_type;
  return type ? { 'X-MRBD-Client-Type': type } : {};
}

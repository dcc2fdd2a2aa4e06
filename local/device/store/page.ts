/*
 * Builds the store plugins of one market, with the page's query as settings, and merges them over
 * those in `globalThis.plugins`.
 */
import type { Market } from '../../../src/native/editions.ts';
import { pageCounter } from './sheet.ts';
import { storePlugins } from './stores.ts';

/** Gives a page its edition's store. */
export function openStore(market: Market): void {
  const query = Object.fromEntries(new URLSearchParams(location.search));
  globalThis.plugins = { ...globalThis.plugins, ...storePlugins(market, query, pageCounter) };
}

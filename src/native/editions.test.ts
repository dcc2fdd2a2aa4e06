import { expect, test } from 'vitest';
import { type Market, pageClientOf } from './editions.ts';

const iPhone = { userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_2 like Mac OS X)', platform: 'iPhone', maxTouchPoints: 5 };
const newTablet = { userAgent: 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)', platform: 'MacIntel', maxTouchPoints: 5 };
const android = { userAgent: 'Mozilla/5.0 (Linux; Android 14)', platform: 'Linux armv8l', maxTouchPoints: 5 };

test.each<[Market, typeof iPhone, boolean, number]>([
  ['pwa', iPhone, false, 309],
  ['pwa', newTablet, true, 308],
  ['pwa', android, false, 324],
  ['pwa', android, true, 323],
  ['site', iPhone, true, 26],
  ['site', iPhone, false, 225],
  ['canvas', android, false, 4],
])('%s on %o, by Facebook: %s, is client %i', (market, page, isOnFacebook, client) => {
  expect(pageClientOf(market, isOnFacebook, page)).toBe(client);
});

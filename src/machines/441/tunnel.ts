import { cells, keyOf, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { cheer } from '../../machine/steps/win-lines.ts';

export const cart = 12;
export const respinsInTunnel = 3;
/** What lies in the tunnel, the rarest first. Between all of it is rock. */
export const treasures = [29, 30, 31, 32, 33, 34, 35] as const;
export const rock = 36;

/** What runs past while the next spin is a respin, and what the server draws from then. */
export const fakeReels: readonly (readonly number[])[] = [
  [29, 35, 36, 32, 35, 36, 33, 35, 36, 34, 35, 36, 31, 35, 36, 33, 35, 36, 34, 35, 36, 31, 35, 36, 33, 34, 36, 35, 32, 36, 35, 32, 36, 35, 34, 36, 33, 35, 36, 34, 35, 36, 33, 34, 36, 35, 33, 36, 34, 35, 36, 30, 35, 36, 34, 35, 36, 33, 35, 36],
  [35, 34, 36, 31, 35, 36, 33, 34, 36, 35, 34, 36, 35, 34, 36, 35, 33, 36, 34, 35, 36, 34, 35, 36, 32, 35, 36, 34, 35, 36, 34, 35, 36, 33, 34, 36, 35, 33, 36, 34, 29, 36, 35, 32, 36, 35, 34, 36, 30, 32, 36, 35, 34, 36, 35, 31, 36, 35, 34, 36],
  [31, 34, 36, 35, 29, 36, 35, 34, 36, 32, 35, 36, 34, 35, 36, 33, 34, 36, 35, 34, 36, 30, 35, 36, 34, 35, 36, 33, 35, 36, 32, 35, 36, 34, 35, 36, 34, 35, 36, 33, 34, 36, 35, 34, 36, 35, 33, 36, 35, 34, 36, 35, 33, 36, 35, 34, 36],
  [34, 35, 36, 33, 32, 36, 35, 34, 36, 35, 34, 36, 35, 34, 36, 35, 34, 36, 35, 29, 36, 34, 35, 36, 33, 35, 36, 34, 35, 36, 30, 34, 36, 35, 33, 36, 34, 35, 36, 34, 35, 36, 33, 31, 36, 34, 35, 36, 33, 35, 36, 33, 34, 36, 33, 35, 36],
  [32, 35, 36, 30, 35, 36, 31, 34, 36, 35, 33, 36, 35, 29, 36, 35, 34, 36, 35, 33, 36, 34, 35, 36, 33, 35, 36, 33, 35, 36, 34, 35, 36, 32, 35, 36, 34, 35, 36, 34, 35, 36, 33, 35, 36, 34, 35, 36, 34, 35, 36, 33, 34, 36, 35, 34, 36, 32, 35, 36, 34, 35, 36],
]; // prettier-ignore

/** Three carts bring respins in which nothing but treasure lies between the rocks. */
export const treasureTunnel = feature({
  model: (spin: Spin) => cells(spin, cart).map(keyOf),
  play: { respinsBegin: (carts) => cheer(carts) },
  takes: [cart, ...treasures, rock],
});

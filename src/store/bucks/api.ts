/** Bucks: a currency with which offers can be paid in place of money. */

import type { SceneNode } from '../../engine/nodes/node.ts';
import { request, topic } from '../../runtime/bus.ts';
import type { PageOption } from '../pages/page.ts';

export interface GlimBucksMinPriceResult {
  readonly Result: boolean;
  /** The cheapest pack that bucks can buy: in bucks, and in money. */
  readonly MinPrice: number;
  readonly MinCost: number;
  readonly viewContextId: string;
}
export const noMinPrice: GlimBucksMinPriceResult = { Result: false, MinPrice: 0, viewContextId: '', MinCost: 0 };

export interface BucksOnboarding {
  /** Of the gift popup in which the first bucks wait, and its other buttons. */
  readonly collectAll: SceneNode;
  readonly suppressed?: readonly SceneNode[];
  /** Where the player finds them later. */
  readonly stash?: SceneNode;
}

export const GlimBucks = topic('GB.GlimBucks', {
  minPrice: request<void, GlimBucksMinPriceResult>('GetGlimBucksMinPrice', noMinPrice),
  hasAssets: request<void, boolean>('GlimBucksAssetsCheck', false),
  /** Tells what bucks are. */
  showInfo: request('ShowGlimBucksInfo'),
  /** Offers to pay an option with bucks, and answers whether the player wants that. Buying is the asker's. */
  offerPayment: request<{ option: PageOption }, boolean>('ShowGlimBucksPaymentPage', false),
  /** Once for each player. */
  onboard: request<BucksOnboarding>('StartGlimBucksOnboarding'),
});

export const GlimBucksV2 = topic('GB.GlimBucksV2', {
  /** Fills the node with the bunches of bucks and the time that each has left. */
  timersWidget: request<{ node: SceneNode }, boolean>('GlimBucksTimersWidget', false),
  /** Takes a player of the old bucks to the new ones. */
  migrate: request<void, boolean>('GlimBucksMigration', false),
});
export const BUCKS_STORE_TUTORIAL = 'glim-bucks-store-tutorial';

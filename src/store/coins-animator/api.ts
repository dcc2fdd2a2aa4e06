import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';
import { event, request, topic } from '../../runtime/bus.ts';

export interface CoinsFlight {
  readonly from: SceneNode;
  readonly coins: number;
  /** After a new level a large coin turns where the flight begins. */
  readonly feature?: 'LevelUp';
  /** Comes back with `finished`, for whoever waits for their own flight. */
  readonly token?: unknown;
}

/** Flights of coins that the server has paid already. Who still has to ask for them uses `collectCoins`. */
export const CoinsAnimation = topic('COINS_ANIMATION', {
  start: event<CoinsFlight>('START_COINS_ANIMATION'),
  finished: event<CoinsFlight>('COINS_ANIMATION_FINISHED'),
  /** Where coins fly to while no bar offers its purse, in the screen's units. */
  finishPosition: event<Vector2D>('UPDATE_COINS_ANIMATION_FINISH_POSITION'),
  /** The same flight, answered at its end. */
  showFixed: request<CoinsFlight>('ShowCoinsFlyFixedAnimation'),
});

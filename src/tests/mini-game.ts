import { unfinishedOf } from '../features/shared/recovery/stand-in.ts';
import type { GameServer } from '../framework/testkit.ts';
import type { BusRequest } from '../runtime/bus.ts';
import { SkuId } from '../runtime/server/kinds.ts';
import { usualBet } from '../stand-in/economy.ts';
import { raise, Spun } from '../stand-in/events.ts';
import { type Item, item } from '../stand-in/inventory.ts';
import type { Player } from '../stand-in/player.ts';
import { asks, type Page, type PlayableGame } from './random-play.ts';

export interface MiniGame extends PlayableGame {
  /** One of these it will have brought by its end. When it is over, the server may no longer know. */
  readonly prizes: (player: Player) => readonly (readonly Item[])[];
}

export const coins = (amount: number) => [item(SkuId.COINS, amount)];

export const spin = (player: Player, machine: number): void =>
  raise(player, Spun, { machine, kind: 'spin', bet: 2 * usualBet(player), win: 0 });

/** The same for a game that brings back by itself whoever has begun it. */
export const asksOnce =
  <A, R>(method: BusRequest<A, R>, args: A) =>
  async (page: Page, server: GameServer) => {
    if (server.change((player) => unfinishedOf(player).recoverableTypes.length) === 0) await asks(method, args)(page);
  };

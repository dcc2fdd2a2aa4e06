/** How the hike is played on the server: each full bar of the machine leads to the next station. */

import { hears } from '../../stand-in/events.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { chipsOf, names } from '../chips/stand-in.ts';
import { BonusGamePlayed, heldBonusGame, holdBonusGame } from '../games.stand-in.ts';
import { averageBetKey, itemCount, MAP_SUPER_COIN_GRAB_PRIZE_INDEX, superCoinGrabType, wheelItems, wheelType } from './pinecrest.ts';
import type { MapState } from './server.ts';

const begin = () => ({ position: 0, turns: 0, gameId: '', bet: 0, machine: 0, repeats: 0 });
const hikesOf = keeps('pinecrestMaps', (): Record<string, ReturnType<typeof begin>> => ({}));
export const hikeOf = (player: Player, key: string) => (hikesOf(player)[key] ??= begin());

export function fillHike(player: Player, key: string, bet: number, machine: number): void {
  const hike = hikeOf(player, key);
  Object.assign(hike, { turns: hike.turns + 1, bet, machine });
}

/** In average bets: what the coins are worth with which such a coin grab begins. Each one that was played adds to the next. */
export const prizeAt = (item: number): number => 6 + item / 2;
export const extraFor = (repeats: number): number => 2 * repeats;
const mostRepeats = 5;

const averageBet = (player: Player, { machine, bet }: ReturnType<typeof begin>) =>
  Math.round(chipsOf(player, machine).averageTotalBet) || bet;

/** False while a game waits, or no bar is full. From the last station, the next hike begins. */
export function hikeOn(player: Player, key: string): boolean {
  const hike = hikeOf(player, key);
  if (hike.turns === 0 || heldBonusGame(player, hike.gameId)) return false;
  hike.position = hike.position === itemCount - 1 ? 1 : hike.position + 1;
  hike.turns--;
  const wheel = wheelItems.indexOf(hike.position);
  const type = wheel >= 0 ? wheelType(wheel) : MAP_SUPER_COIN_GRAB_PRIZE_INDEX.has(hike.position) ? superCoinGrabType : '';
  if (type) hike.gameId = holdBonusGame(player, { type, machine: hike.machine, bet: averageBet(player, hike) });
  return true;
}

/** `from`: the player has just come from there. */
export function tellHike(player: Player, key: string, from?: number): Partial<MapState> {
  const hike = hikeOf(player, key);
  const { position, turns, repeats } = hike;
  const game = heldBonusGame(player, hike.gameId);
  const isCoinGrab = game?.type === superCoinGrabType;
  const kind = from !== undefined ? 'PATH' : isCoinGrab ? 'REPEAT_WIN' : undefined;
  return {
    selectable: turns > 0 && !game && from === undefined ? [{ groupId: 0, type: 'PATH' }] : [],
    averageBet: averageBet(player, hike),
    miniGame: game && { id: game.gameId, type: game.type, external: true },
    path: { position, transition: kind && { kind, from: from ?? position, position }, users: [] },
    prizeTables: [...MAP_SUPER_COIN_GRAB_PRIZE_INDEX].map((item) => ({
      item,
      multiplier: prizeAt(item),
      extraMultiplier: extraFor(repeats),
    })),
  };
}

hears(BonusGamePlayed, (player, { type }) => {
  if (type !== superCoinGrabType) return;
  for (const hike of Object.values(hikesOf(player)))
    if (heldBonusGame(player, hike.gameId)?.type === type) hike.repeats = Math.min(mostRepeats, hike.repeats + 1);
});

names(averageBetKey, (player, machine = 0) => Math.round(chipsOf(player, machine).averageTotalBet));

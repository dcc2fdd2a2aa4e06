/** How the maps of buildings are played on the server. A machine whose progress bar is full calls `fillMap`. */

import { clock } from '../../runtime/clock.ts';
import { sum } from '../../runtime/numbers.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { days } from '../../stand-in/time.ts';
import { heldBonusGame, holdBonusGame } from '../games.stand-in.ts';
import { presentsType } from '../games/presents/types.ts';
import { isOfQuest } from './keys.ts';
import { buildingCount, buildingMapOf, groups, kinds, sale } from './kinds.ts';

export const mostInBuilding = 3;
/** In bets, for each contract. */
const commissionBets = 2;

interface Estate {
  /** Full bars that the player has not used yet. */
  turns: number;
  guardUntil: number;
  buildings: { isBuilt: boolean; count: number }[];
  gameId: string;
  /** The building that the last game has come from, until the next choice. */
  collected: number;
  coinsWon: number;
  bets: number[];
}
const begin = (): Estate => ({
  turns: 0,
  guardUntil: 0,
  buildings: Array.from({ length: buildingCount }, () => ({ isBuilt: false, count: 0 })),
  gameId: '',
  collected: 0,
  coinsWon: 0,
  bets: [],
});
const estatesOf = keeps('progressMaps', (): Record<string, Estate> => ({}));
export const estateOf = (player: Player, key: string): Estate => (estatesOf(player)[buildingMapOf(key) && key] ??= begin());

const recentBets = 50;
export function fillMap(player: Player, key: string, bet: number): void {
  const estate = estateOf(player, key);
  estate.turns++;
  estate.bets = [...estate.bets, bet].slice(-recentBets);
}

export const averageBet = ({ bets }: Estate): number => sum(bets) / Math.max(1, bets.length);
export const hasGuard = ({ guardUntil }: Estate): boolean => clock.now() < guardUntil;
export const guard = (estate: Estate): void => void (estate.guardUntil = Math.max(clock.now(), estate.guardUntil) + days(1));
export const heldGame = (player: Player, { gameId }: Estate) => heldBonusGame(player, gameId);

export const commission = (estate: Estate): number =>
  Math.round(commissionBets * averageBet(estate)) * sum(estate.buildings.map(({ count }) => count));

export function selectable(player: Player, key: string): { groupId: number; type: string }[] {
  const estate = estateOf(player, key);
  if (estate.turns === 0 || heldGame(player, estate)) return [];
  const map = buildingMapOf(key);
  const { building, fill, collect } = kinds[map];
  return [
    ...(map === 'BARNS_MAP' && !hasGuard(estate) ? [{ groupId: 0, type: kinds[map].guard }] : []),
    ...groups.flatMap((groupId) => {
      const { isBuilt, count } = estate.buildings[groupId - 1]!;
      const types = isBuilt ? [count < mostInBuilding && fill, count > 0 && collect] : [building];
      return types.flatMap((type) => (type ? [{ groupId, type }] : []));
    }),
    ...(map === 'BOATS_MAP' && commission(estate) > 0 ? [{ groupId: 0, type: sale }] : []),
  ];
}

/** False when it can't be chosen now. */
export function choose(player: Player, key: string, groupId: number, type: string): boolean {
  if (!selectable(player, key).some((one) => one.groupId === groupId && one.type === type)) return false;
  const estate = estateOf(player, key);
  const { building, fill, collect } = kinds[buildingMapOf(key)];
  const chosen = estate.buildings[groupId - 1];
  Object.assign(estate, { turns: estate.turns - 1, collected: 0, coinsWon: 0 });
  if (type === sale) {
    estate.coinsWon = commission(estate);
    player.coins += estate.coinsWon;
    for (const each of estate.buildings) each.count = 0;
  } else if (!chosen) guard(estate);
  else if (type === building) chosen.isBuilt = true;
  else if (type === fill) chosen.count++;
  else if (type === collect) {
    const bet = Math.round(averageBet(estate) * (chosen.count + (hasGuard(estate) ? 1 : 0)));
    estate.gameId = holdBonusGame(player, { type: isOfQuest(key) ? presentsType.quest : presentsType.own, bet });
    estate.collected = groupId;
    chosen.count = 0;
  }
  return true;
}

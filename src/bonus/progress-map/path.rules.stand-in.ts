/** How the path map is played on the server: each full bar of the machine opens the next step. */

import { groups } from '../../stand-in/groups.ts';
import { playerWith } from '../../stand-in/people.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { heldBonusGame, holdBonusGame } from '../games.stand-in.ts';
import { presentsType } from '../games/presents/types.ts';
import { isOfQuest } from './keys.ts';
import { hasGame, jumps, stepCount } from './path.ts';
import type { MapState } from './server.ts';

const begin = () => ({ position: 0, turns: 0, gameId: '', bet: 0 });
const journeysOf = keeps('pathMaps', (): Record<string, ReturnType<typeof begin>> => ({}));
export const pathOf = (player: Player, key: string) => (journeysOf(player)[key] ??= begin());

export const fillPath = (player: Player, key: string, bet: number): void => {
  const path = pathOf(player, key);
  path.turns++;
  // The average since the last game, so that the last bar doesn't decide alone what the next one is played for.
  path.bet += (bet - path.bet) / (path.turns + (path.position % jumps));
};

/** From the end, the way begins anew. */
const after = (position: number) => (position + 1) % stepCount;

/** False when that step is not the next one, or not open yet. */
export function stepTo(player: Player, key: string, step: number): boolean {
  const path = pathOf(player, key);
  if (path.turns === 0 || heldBonusGame(player, path.gameId) || step !== after(path.position)) return false;
  Object.assign(path, { position: step, turns: path.turns - 1 });
  if (hasGame(step))
    path.gameId = holdBonusGame(player, { type: isOfQuest(key) ? presentsType.quest : presentsType.own, bet: Math.round(path.bet) });
  return true;
}

/** Those who walk together see each other on the map: some residents, and the next players who come. */
export const companies = groups('path map', { holds: 12 });
const residentsInEach = 9;

function companyOf(player: Player) {
  const own = companies.of(player) ?? companies.all().find((company) => companies.join(company, player));
  return own ?? companies.open({}, [player, ...companies.newcomers(residentsInEach)]);
}

export function placeOf(id: number, key: string): number {
  const player = playerWith(id);
  return player ? pathOf(player, key).position : id % stepCount;
}

/** `from`: the player has just come from there. */
export function tellPath(player: Player, key: string, from?: number): Partial<MapState> {
  const path = pathOf(player, key);
  const { position, turns } = path;
  const game = heldBonusGame(player, path.gameId);
  const transition =
    from !== undefined ? { kind: 'PATH', from, position } : game ? { kind: 'BONUS_GAME', from: position, position } : undefined;
  return {
    selectable: turns > 0 && !game && !transition ? [{ groupId: after(position), type: 'STEP' }] : [],
    miniGame: game && { id: game.gameId, type: game.type, external: true },
    path: {
      position,
      transition,
      users: companies
        .people(companyOf(player))
        .filter(({ id }) => id !== player.id)
        .map(({ id, name, avatar }) => ({ id, name, avatar, position: placeOf(id, key) })),
    },
  };
}

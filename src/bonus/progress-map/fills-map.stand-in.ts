/** For a machine whose full bar opens a map of buildings or a path. */

import { isQuestEdition } from '../../machine/editions.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { Deal } from '../../machine/stand-in/rules.ts';
import { current } from '../../stand-in/current-transaction.ts';
import { playOut } from '../games.stand-in.ts';
import { presents } from '../games/presents/stand-in.ts';
import { keyIn, type MapName } from './keys.ts';
import { fillPath } from './path.rules.stand-in.ts';
import { hasGame, stepCount } from './path.ts';
import { fillMap, mostInBuilding } from './rules.stand-in.ts';

/** The hike is filled by its own machine. */
type FilledMap = Exclude<MapName, 'PINECREST'>;
const tuned = kept('progress map', () => ({ bars: 0 }));

/** In bets, of the game to which the player comes with so many full bars, if they play well. */
function stakeAt(map: FilledMap, bars: number): number {
  if (map === 'PATH_MAP') return hasGame(bars % stepCount) ? 1 : 0;
  return bars % (mostInBuilding + 1) === 0 ? mostInBuilding : 0;
}

/** The player may choose once more. Tuning has nobody who could, so there the games on the map pay at once. */
export const fillsMap =
  (map: FilledMap): Deal =>
  (spin) => {
    const { player, edition, state, random } = spin;
    if (current.transaction) return (map === 'PATH_MAP' ? fillPath : fillMap)(player, keyIn(isQuestEdition(edition), map), state.bet);
    const stake = stakeAt(map, ++tuned(spin).bars);
    if (stake) spin.pay(stake * (playOut(presents, random).bets ?? 0));
  };

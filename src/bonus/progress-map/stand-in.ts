import { SkuId } from '../../runtime/server/kinds.ts';
import { item } from '../../stand-in/inventory.ts';
import type { Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { sells } from '../../stand-in/sales.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { mapOf } from './keys.ts';
import { sale } from './kinds.ts';
import { pathOf, stepTo, tellPath } from './path.rules.stand-in.ts';
import { hikeOf, hikeOn, tellHike } from './pinecrest.rules.stand-in.ts';
import { averageBet, choose, commission, estateOf, guard, hasGuard, heldGame, selectable } from './rules.stand-in.ts';
import { type MapState, ProgressMapServer } from './server.ts';

const nothing: MapState = {
  selectable: [],
  averageBet: 0,
  hasGuard: false,
  buildings: [],
  path: undefined,
  prizeTables: [],
  commission: 0,
  coinsWon: 0,
  miniGame: undefined,
};

function tell(player: Player, key: string, features: readonly string[]): MapState {
  if (mapOf(key) === 'PATH_MAP') return { ...nothing, ...tellPath(player, key) };
  if (mapOf(key) === 'PINECREST') return { ...nothing, ...tellHike(player, key) };
  const estate = estateOf(player, key);
  const game = heldGame(player, estate);
  const sellsCommissions = features.includes('SellCommission');
  return {
    ...nothing,
    selectable: selectable(player, key).filter(({ type }) => sellsCommissions || type !== sale),
    averageBet: averageBet(estate),
    hasGuard: hasGuard(estate),
    buildings: estate.buildings.map((building, i) => ({ ...building, isJustCollected: estate.collected === i + 1 })),
    commission: sellsCommissions ? commission(estate) : 0,
    coinsWon: estate.coinsWon,
    miniGame: game && { id: game.gameId, type: game.type, external: true },
  };
}

export const progressMapStandIn = standIn(ProgressMapServer, {
  state: (player, { map, features }) => tell(player, map, features),
  select(player, { map, features, selectedProgressGroupId: group, selectedProgressType: type }) {
    if (mapOf(map) === 'PATH_MAP') {
      const { position } = pathOf(player, map);
      if (!stepTo(player, map, group)) refuse(409, `Step ${group} of the map ${map} is not the next one.`);
      return { ...nothing, ...tellPath(player, map, position) };
    }
    if (mapOf(map) === 'PINECREST') {
      const from = hikeOf(player, map).position;
      if (group !== 0 || !hikeOn(player, map)) refuse(409, `The hike on the map ${map} doesn't go on now.`);
      return { ...nothing, ...tellHike(player, map, from) };
    }
    if (!choose(player, map, group, type)) refuse(409, `"${type}" of group ${group} can't be chosen on the map ${map} now.`);
    return tell(player, map, features);
  },
});

const boats = ['BOATS_MAP', 'BOATS_MAP_WITH_GLIMQUEST'];
/** The guard comes with coins, and watches over the boats of both editions. */
sells('BOATS_MAP_GUARD', [{ cost: 40, currency: 'GEMS', items: [item(SkuId.COINS, 100_000)] }], {
  bought: (player) => boats.forEach((key) => guard(estateOf(player, key))),
});

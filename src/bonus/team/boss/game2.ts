/** The boss's second game: the same vaults, with a prize pool that is asked for anew and ids that name ranges. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { idsOf } from '../../engine/values.ts';
import type { TeamGame } from '../team-game.ts';
import { bossGame } from './game.ts';
import { setPrizePoolValue } from './prize-pool-text.ts';
import { glimBoss2Player } from './state.ts';

/** `vault_[0..2]_pin` names "vault_0_pin", "vault_1_pin" and "vault_2_pin". Ids without a range stay as they are. */
export function parseResource<T>(resources: Readonly<Record<string, T>>): Record<string, T> {
  return Object.fromEntries(Object.entries(resources).flatMap(([ids, resource]) => idsOf(ids).map((id) => [id, resource] as const)));
}

/** The nodes that the game needs, by the ids under which its scene has them. */
export const inGameIdMapping = (root: SceneNode): Record<string, SceneNode> =>
  parseResource({ game: root, 'item_[0..28]': root, 'item_pin_[0..23]': root, 'multiplier_[0..23]': root, 'player_[0..7]': root });

export default ((table) => {
  for (const id of Object.keys(inGameIdMapping(table.resources.getResource()))) if (id !== 'game') table.resources.getResource(id);
  const show = bossGame(glimBoss2Player, table);
  const refresh = setPrizePoolValue(table, 'prize_pool_txt');
  return { open: (step) => [show.open(step), refresh], step: (step) => [refresh, show.step(step)] };
}) satisfies TeamGame;

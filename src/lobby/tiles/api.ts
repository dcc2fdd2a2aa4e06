/** What features put on the tiles of machines, and tiles for their own screens. */

import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Flow, Host } from '../../runtime/host.ts';
import { games } from '../catalogue/catalogue.ts';
import type { GameModel } from '../catalogue/game-model.ts';
import type { Medal } from './indications.ts';
import { type JackpotSource, jackpotSources } from './jackpots.ts';
import { type IconOverlay, iconOverlays } from './overlays.ts';
import { Tile } from './tile.ts';

export type { IconOverlay, Medal, Tile };
export { jackpotOf } from './jackpots.ts';
export { showHeroes, showScenery } from './tile-pictures.ts';

/** These machines bear a feature's medal until the host ends: `markMachines(host, 'Tournament', ids)`. */
export const markMachines = (host: Host, medal: Medal, ids: readonly number[]): void => host.get(games).markWhile(host, medal, ids);

/** A feature's jackpot on the plaques of its machines, until the host ends. */
export const showJackpots = (host: Host, source: JackpotSource): void => host.get(jackpotSources).add(host, source);

/** For more than a medal: `always: [iconOverlay({ name, needs: ['watermarks_holder'], initialize })]`. */
export const iconOverlay =
  <Id extends string>(overlay: IconOverlay<Id>): Flow =>
  (host) =>
    host.get(iconOverlays).add(host, overlay);

/** A tile of 168 by 234 that keeps itself up to date. What its `tapped` does is the caller's. */
export async function createIcon(host: Host, into: SceneNode, game?: GameModel): Promise<Tile> {
  const tile = await Tile.make(host, into, 'legible');
  if (game) tile.show(game);
  return tile;
}

import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import type { Launch } from '../api.ts';
import type { GameModel } from '../catalogue/game-model.ts';
import { onLongTap } from '../favorites/long-tap.ts';
import { launchFromTile } from '../launch/launch.ts';
import { Tile } from '../tiles/tile.ts';

/** Tiles that open their machines, for an item of the hall that has some of its own. */
export async function machineGrid(
  host: Host,
  into: SceneNode,
  machines: readonly GameModel[],
  from: Omit<Launch, 'machineId'>,
  { size = 'small', tellsJackpots = true }: { readonly size?: 'small' | 'large'; readonly tellsJackpots?: boolean } = {},
): Promise<Tile[]> {
  const tiles = await Promise.all(machines.map(() => Tile.make(host, into, size)));
  tiles.forEach((tile, i) => {
    tile.node.order = i;
    tile.tellsJackpot = tellsJackpots;
    tile.show(machines[i]);
    host.on(tile.tapped, ({ gameId }) => launchFromTile(host, { ...from, machineId: gameId }, tile.heroes));
    host.on(tile.held, (game) => onLongTap(host, game, tile.node));
  });
  return tiles;
}

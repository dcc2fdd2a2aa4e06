import { curves } from '../../../engine/actions/easing.ts';
import { settle } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { sound } from '../../../framework/motion/motion.ts';
import { build, picture, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { move, par } from '../../../runtime/steps.ts';
import { inTurn } from '../../../runtime/turns.ts';
import type { MapCrazeBoardModel } from './server.ts';
import { mapSize } from './theme.ts';

const MapCrazeTileView = sceneView('MapCraze/Arena/sceneTile.object', {
  background: picture('background', 'fit'),
  tile: states('tile', 'plain', 'marked', 'dug', 'reached'),
});
/** As drawn, before it is measured. */
const tileWidth = 48;

type TileType = MapCrazeBoardModel['tiles'][number];

/** The map with its tiles and the camel. Tiles stay for the next board. */
export async function desertMap(host: Host, into: SceneNode, camel: SceneNode) {
  const season = await optionalAsset(host, 'map_craze');
  const pictureOf = (type: TileType) => season?.media(`tile_${type}`) ?? `MapCraze/tile-${type}`;
  const tiles: ViewOf<typeof MapCrazeTileView>[] = [];
  const types: TileType[] = [];
  let { rows, columns } = { rows: 1, columns: 1 };

  const side = () => Math.min(mapSize[0] / columns, mapSize[1] / rows);
  const placeOf = (tile: number) => ({
    x: ((tile % columns) - (columns - 1) / 2) * side(),
    y: (Math.floor(tile / columns) - (rows - 1) / 2) * side(),
  });
  const standsOn = (tile: number) => {
    const { x, y } = placeOf(tile);
    return { x, y: y - side() * 0.2 };
  };
  function assignTile(tile: number, type: TileType): void {
    if (types[tile] === type) return;
    types[tile] = type;
    tiles[tile]!.background.picture = pictureOf(type);
  }

  return {
    show: inTurn(host, async (me, board: MapCrazeBoardModel) => {
      ({ rows, columns } = board);
      while (tiles.length < board.tiles.length) tiles.push(await me.wait(build(host, MapCrazeTileView, into)));
      settle(into.game); // new tiles have no width yet
      tiles.forEach(({ tile }, i) => {
        const type = board.tiles[i];
        tile.visible = type !== undefined;
        if (!type) return;
        Object.assign(tile, placeOf(i), { scale: side() / (tile.width || tileWidth) });
        assignTile(i, type);
        tile.state = board.markedTiles.includes(i) ? 'marked' : 'plain';
      });
      Object.assign(camel, standsOn(board.pawnTileIndex), { scale: (side() / camel.width) * 1.15 });
    }),
    /** The camel goes from tile to tile, and what it leaves behind is path. */
    async walk(way: readonly number[], arrives: (step: number) => unknown): Promise<void> {
      for (const [step, tile] of way.entries()) {
        const { x, y } = standsOn(tile);
        const isLeft = x < camel.x;
        const { scaleY } = camel;
        if (x !== camel.x) camel.scaleX = isLeft ? -scaleY : scaleY;
        await host.animate(
          sound('MapCraze/step'),
          par(move(camel, { x }, 300, curves.out), [
            move(camel, { y: (y + camel.y) / 2 - 16, angle: 6 }, 150, curves.out),
            move(camel, { y, angle: 0 }, 150, curves.in),
          ]),
        );
        const view = tiles[tile];
        if (!view) continue;
        const isFinal = types[tile] === 'final';
        assignTile(tile, 'path');
        view.tile.state = isFinal ? 'reached' : view.tile.state === 'marked' ? 'dug' : 'plain';
        await arrives(step);
      }
    },
    nodeOf: (tile: number): SceneNode => tiles[tile]?.tile ?? camel,
  };
}

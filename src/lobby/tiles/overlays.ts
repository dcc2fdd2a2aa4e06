import type { SceneNode } from '../../engine/nodes/node.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { OwnedList } from '../../runtime/observable.ts';
import type { GameModel } from '../catalogue/game-model.ts';

const log = logger('IconOverlayResolver', Category.FEATURE);

/** An overlay on one tile. The tile is used again for other machines. */
export interface TileOverlay {
  /** Before the first `update` for a machine. */
  prepare?(game: GameModel): void;
  update(game: GameModel): void;
  /** The machine has left the tile, or the feature ends. */
  reset(): void;
}

/** Owns a few nodes of every tile. */
export interface IconOverlay<Id extends string = string> {
  readonly name: string;
  /** Ids of nodes in the tile's scene; "watermarks_holder" is empty, for views of a feature's own. */
  readonly needs: readonly Id[];
  /** Once for each tile. `viewStateChanged` asks for another `update`. */
  initialize(nodes: Readonly<Record<Id, SceneNode>>, host: Host, viewStateChanged: () => void): TileOverlay;
}
export const iconOverlays = perSession(() => new OwnedList<IconOverlay<any>>());

/** The overlays that find their nodes. One that fails leaves the others and the tile as they are. */
export function getValidOverlays(
  host: Host,
  overlays: readonly IconOverlay[],
  find: (id: string) => SceneNode | undefined,
  viewStateChanged: () => void,
): TileOverlay[] {
  return overlays.flatMap((overlay) => {
    try {
      const nodes = overlay.needs.map((id) => {
        const node = find(id);
        if (!node) throw new Error(`Registred components don't contain needed element ${id} for icon overlay element ${overlay.name}`);
        return [id, node];
      });
      return [overlay.initialize(Object.fromEntries(nodes), host, viewStateChanged)];
    } catch (error) {
      log.error('Icon overlay initialization failed', error);
      return [];
    }
  });
}

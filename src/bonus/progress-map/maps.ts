import type { Host } from '../../runtime/host.ts';
import { BarnsMap, BoatsMap } from './buildings.ts';
import type { MapName, ProgressMapKey } from './keys.ts';
import { PathMap } from './path-map.ts';
import { showPinecrestMap } from './pinecrest-map.ts';
import { mapFeatures } from './pinecrest.ts';
import type { MapSelection, MapState } from './server.ts';

export interface OpenedMap {
  readonly key: ProgressMapKey;
  /** The machine that has opened it. */
  readonly gameId: number;
  readonly state: MapState;
  /** The state as it is now, when the player has bought something meanwhile. */
  readonly refresh: () => Promise<MapState>;
}

interface ProgressMapConfiguration {
  /** What the server adds to the usual choices. */
  readonly features: string[];
  /** What a full bar chooses by itself, where the player only watches. */
  readonly defaultSelection?: { readonly groupId: number; readonly type: string };
  /** Shows the map, until the player has chosen or left. */
  readonly select: (host: Host, opened: OpenedMap) => Promise<MapSelection | 'CLOSE' | undefined>;
}

/** A machine's map is a line here, and a name in `keys.ts`. */
export const progressMaps: Readonly<Record<MapName, ProgressMapConfiguration>> = {
  BOATS_MAP: { features: ['SellCommission'], select: (host, opened) => host.show(BoatsMap, opened) },
  PATH_MAP: { features: [], select: (host, opened) => host.show(PathMap, opened) },
  BARNS_MAP: { features: [], select: (host, opened) => host.show(BarnsMap, opened) },
  PINECREST: {
    features: [...mapFeatures],
    defaultSelection: { groupId: 0, type: 'PATH' },
    select: showPinecrestMap,
  },
};

import type { SceneNode } from '../../engine/nodes/node.ts';
import { hasFlag } from '../../framework/feature.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { list, text } from '../../runtime/record.ts';
import { neededSettings } from '../../runtime/server/game-settings.ts';
import { Contributions } from '../contributions.ts';

const log = logger('ArenaGamesController', Category.FEATURE);

/** What stands between the machines, in the order in which the kinds come. */
const usualOrder = [
  'MissionsCenter',
  'Banners',
  'FeatureView',
  'MachinePlaylist',
  'RoyalCommunalJackpot',
  'DynamicBanners',
  'DynamicFrame',
] as const;
export type ItemKind = (typeof usualOrder)[number];

/** Something as high as the hall, or upright as wide. */
export interface HallItem {
  readonly id: string;
  readonly kind: ItemKind;
  /** Among those of its kind the lowest stands first; without it, 0. */
  readonly priority?: number;
  /** After those that are there already, whatever the order of the kinds says. */
  readonly appendAtEnd?: boolean;
  /** Before the first machine. */
  readonly isLeading?: boolean;
  /** Among the club's machines. */
  readonly insideRoom?: boolean;
  /** Builds it. The host lives as long as the item is there. */
  readonly show: (host: Host, into: SceneNode) => unknown;
}

export class HallItems extends Contributions<HallItem> {
  #order: readonly ItemKind[] = usualOrder;

  /** Those of one kind stand together, in the order in which they came. */
  get inOrder(): readonly HallItem[] {
    const placed: HallItem[] = [];
    for (const item of this.all) {
      const isLater = ({ kind, priority = 0, appendAtEnd }: HallItem) =>
        !appendAtEnd && (this.getItemOrder(kind) - this.getItemOrder(item.kind) || priority - (item.priority ?? 0)) > 0;
      const before = item.appendAtEnd ? -1 : placed.findIndex(isLater);
      placed.splice(before < 0 ? placed.length : before, 0, item);
    }
    return placed;
  }

  /** The server may want another order. The missions stay first, and kinds that it doesn't name come last. */
  setupDynamicOrder(kinds: readonly ItemKind[]): void {
    if (kinds.length === 0) return;
    this.#order = ['MissionsCenter', ...kinds];
    this.changed.emit();
  }
  getItemOrder(kind: ItemKind): number {
    const place = this.#order.indexOf(kind);
    return place < 0 ? this.#order.length : place;
  }
}
export const hallItems = perSession(() => new HallItems());

/** How the operators call the kinds. */
const names = new Map(
  Object.entries<ItemKind>({
    banners: 'Banners',
    playlists: 'MachinePlaylist',
    royalJackpot: 'RoyalCommunalJackpot',
    dynamicBanners: 'DynamicBanners',
    playlistDynamicFrames: 'DynamicFrame',
    features: 'FeatureView',
  }),
);

/** Asks whether the operators want another order. */
export async function orderItems(host: Host): Promise<void> {
  if (!hasFlag(host, 'lobbyItemsDynamicOrder')) return;
  const order = await host.ask(neededSettings('ARENA_ITEMS_ORDER', { lobbyGamesArena: list({ itemId: text }) }));
  if (!order) return log.error("Can't load items order from game settings!");
  host.get(hallItems).setupDynamicOrder(order.lobbyGamesArena.flatMap(({ itemId }) => names.get(itemId) ?? []));
}

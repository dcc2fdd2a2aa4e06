import { type Host, perSession } from '../runtime/host.ts';
import type { Life } from '../runtime/life.ts';
import { Signal } from '../runtime/signal.ts';
import type { SceneNode } from '../engine/nodes/node.ts';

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
  /** Builds it. The host lives as long as the item is there. */
  readonly show: (host: Host, into: SceneNode) => unknown;
}

/** The things between the machines. They come and go with the features that bring them. */
export class HallItems {
  readonly changed = new Signal();
  #order: readonly ItemKind[] = usualOrder;
  #items: readonly HallItem[] = [];

  /** Those of one kind stand together, in the order in which they came. */
  get all(): readonly HallItem[] {
    return this.#items.toSorted((a, b) => this.getItemOrder(a.kind) - this.getItemOrder(b.kind));
  }

  add(life: Life, ...items: readonly HallItem[]): void {
    this.#set([...this.#items, ...items]);
    life.own(() => this.#set(this.#items.filter((item) => !items.includes(item))));
  }
  #set(items: readonly HallItem[]): void {
    this.#items = items;
    this.changed.emit();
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

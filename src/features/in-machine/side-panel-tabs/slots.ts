import type { SceneNode } from '../../../engine/nodes/node.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, holder, list, sceneView, states } from '../../../framework/views/view.ts';
import { type GameModel, games, launchStack, Lobby } from '../../../lobby/api.ts';
import { createIcon } from '../../../lobby/tiles/api.ts';
import { Machines } from '../../../machine/api.ts';
import { PersonalOffers } from '../../../offers/personal-offers/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { wallet } from '../../../runtime/wallet.ts';

const Slots = sceneView('MachineSidePanel/Slots/sceneScrollViewport@.object', {
  items: list('scrollContainer'),
  filter: holder('listSortingHolder'),
});
const Sorting = sceneView('MachineSidePanel/Slots/sceneSorting.object', {
  change: { ...states('sortingBtn', 'favorites', 'newest'), kind: 'button' },
});
const Cell = sceneView('MachineSidePanel/Slots/sceneSlotCell.object', { icon: holder('slotHolder') });

type Order = 'favorites' | 'newest';
const most = 6;

/** Machines that the player may want to see next: their favourites first, or those that have opened last. Never the one that they are in. */
export const recommended = (all: readonly GameModel[], current: number, order: Order, level: number): GameModel[] =>
  all
    .filter((game) => game.canOpen && game.isUnlocked(level) && game.gameId !== current)
    .sort(
      (a, b) =>
        (order === 'favorites' ? Number(b.isFavorite) - Number(a.isFavorite) : 0) ||
        b.unlockedAsRegularFromLevel - a.unlockedAsRegularFromLevel,
    )
    .slice(0, most);

/** Other machines, a tap away. */
export async function slotsTab(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, Slots, into);
  const sorting = await build(host, Sorting, view.filter);
  const current = await host.ask(Machines.current);
  const shown = rows(host, view.items, Cell, async (cell, { game }: { id: number; game: GameModel }, me) => {
    const tile = await createIcon(me, cell.icon, game);
    me.on(tile.tapped, ({ gameId: machineId }) => host.ask(Lobby.launch, { machineId, launchSource: 'MACHINE_SIDE_PANEL' }));
  });
  const order = new Observable<Order>('favorites');
  order.watch(host, (now) => {
    sorting.change.state = now;
    const open = recommended(host.get(games).all, current?.machine ?? -1, now, host.get(wallet).status.level);
    shown.show(open.map((game) => ({ id: game.gameId, game })));
  });
  host.on(sorting.change.tapped, () => void (order.value = order.value === 'favorites' ? 'newest' : 'favorites'));
}

/** The server may have an offer for who has come here from another machine's panel. */
export function offerOnArrival(host: Host): void {
  host.on(Machines.ready, async () => {
    const place = host.get(launchStack).way.findLast(({ source }) => source !== 'SLOT');
    if (place?.source === 'MACHINE_SIDE_PANEL') await host.ask(PersonalOffers.triggerOffers, { trigger: 'ENTER_SLOT_FROM_LEFT_PANEL' });
  });
}

import { curves } from '../../engine/actions/easing.ts';
import { Game } from '../../engine/game/game.ts';
import type { ListNode, Spot } from '../../engine/input/list.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { IFeatureProvider } from '../../framework/feature.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { move, par, wait } from '../../runtime/steps.ts';
import { wallet } from '../../runtime/wallet.ts';
import { Lobby } from '../api.ts';
import { type GameModel, games, updateBadges } from '../catalogue/catalogue.ts';
import { type HallItem, hallItems, orderItems } from './items.ts';
import { launch } from '../launch/launch.ts';
import { rooms } from '../catalogue/rooms.ts';
import { LinePool } from './line-pool.ts';
import { type Line, lines } from './table.ts';

/** Where the player has left the hall. */
const memory = perSession((): { spot?: Spot } => ({}));

/** The machines, as many side by side as there is room for. */
export async function hall(host: Host, list: ListNode): Promise<void> {
  const game = host.get(Game);
  const known = host.get(games);
  const items = host.get(hallItems);
  await host.wait(known.ready());

  const open = async ({ gameId, facts }: GameModel, tile: SceneNode) => {
    const { source } = rooms.find(({ type }) => type === facts.type)!;
    try {
      await launch(host, { machineId: gameId, launchSource: source }, tile);
    } catch (error) {
      if (host.ended) return;
      host.report(error);
      game.tapFailed.emit();
    }
  };
  let come = 0;
  const pool = new LinePool(
    host,
    list,
    // Not waited for: a tile may show another machine before the first has come, and can be tapped again.
    (machine, tile) => void open(machine, tile),
    (node) => come < Infinity && arrive(host, node, 45 * come++),
  );
  const show = () => {
    const lanes = game.screen.width < game.screen.height ? 4 : 2;
    const table = rooms.flatMap(({ type, title }): Line<GameModel, HallItem>[] => {
      const machines = known.getGameModelsByType(type).filter(({ facts }) => facts.isActive);
      const room = lines(title ? [] : items.inOrder, machines, lanes, ({ facts }) => facts.isLarge);
      return title && room.length > 0 ? [{ item: title, small: [] }, ...room] : room;
    });
    pool.show(table, lanes);
  };
  const update = () => pool.tiles.forEach((tile) => tile.update());
  host.on(known.changed, show);
  host.on(items.changed, show);
  host.on(game.resized, show);
  host.on(known.updated, update);
  host.on(host.get(wallet).changed, update);
  show();
  host.publish(Lobby.opened);
  host.start(updateBadges);
  host.start(orderItems);

  const place = host.get(memory);
  host.own(() => (place.spot = list.spot));
  if (place.spot) host.start(() => known.updateMachines()); // higher levels bring higher bets, and with them higher jackpots
  if (place.spot && !host.get(IFeatureProvider).isFeatureIdEnabled('backToLobbyRedirectToLobbyBeginning')) {
    while (list.end === 0) await host.next(list.ranged); // nothing can be scrolled before the first line is measured
    list.spot = place.spot;
  }
  await host.delay(600);
  come = Infinity;
}

/** The tiles come in one after the other. */
function arrive(host: Host, tile: SceneNode, after: number): void {
  tile.alpha = 0;
  tile.scale = 0.7;
  host.start((me) => me.animate(wait(after), par(move(tile, { scale: 1 }, 340, curves.spring), move(tile, { alpha: 1 }, 160, curves.out))));
}

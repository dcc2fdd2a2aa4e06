import { curves } from '../../engine/actions/easing.ts';
import { Game } from '../../engine/game/game.ts';
import type { ListNode } from '../../engine/input/list.ts';
import { settle } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { hasFlag } from '../../framework/feature.ts';
import { back, build, holder, sceneView } from '../../framework/views/view.ts';
import { answer } from '../../runtime/bus.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { insist } from '../../runtime/insist.ts';
import { Observable, reaches, stateSwitch } from '../../runtime/observable.ts';
import type { Source } from '../../runtime/signal.ts';
import { move, par, wait } from '../../runtime/steps.ts';
import { latest } from '../../runtime/turns.ts';
import { Lobby } from '../api.ts';
import { followBadges } from '../catalogue/badges.ts';
import { games } from '../catalogue/catalogue.ts';
import { type ArenaRoom, isSingleRoom, rooms, shownRoom, tableOf } from '../catalogue/rooms.ts';
import { chooseFavorites } from '../favorites/choose.ts';
import { onLongTap } from '../favorites/long-tap.ts';
import { launchStack } from '../launch/launch-stack.ts';
import { launchFromTile } from '../launch/launch.ts';
import { tilePictures } from '../tiles/tile-pictures.ts';
import { lobbyVisit } from '../visit.ts';
import { GamesTable, MachinePlaylists, pendingScroll, scrollGamesTable } from './api.ts';
import { arrange } from './arrangement.ts';
import { type Anchor, Table } from './games-table.ts';
import { hallItems, orderItems } from './items.ts';
import { LinePool } from './line-pool.ts';
import { openRoom } from './room-requests.ts';

const Loading = sceneView('MachineBadges/sceneLoading@.object', { root: holder('sceneLoadingRoot') });

/** Where the player has left each room, and the machine that they had opened last by then. */
const lastPlayed = perSession(() => new Map<ArenaRoom, { readonly anchor: Anchor | undefined; readonly machine: number }>());

/** Units of an upright screen by which the bonus button stands over the lower bar, and so over the machines. */
const hillHeight = 100;

/** Milliseconds after the login in which most features have brought what they have for the hall, and those in which it is built. */
const [togetherMs, buildingMs] = [400, 400];

/** Milliseconds that all else waits for the machines' pictures. */
const picturePatience = 3000;

/** The machines of the room that the player is in, as many side by side as there is room for. Answers once they are placed. */
export async function hall(host: Host, list: ListNode, around: SceneNode): Promise<Table> {
  const [game, known, room] = [host.get(Game), host.get(games), host.get(shownRoom)];
  await host.run(async (me) => {
    if (known.all.length === 0) me.start(() => build(me, Loading, around));
    await me.wait(known.ready());
  });

  const isOpen = new Observable(false);
  let arrivals = 0;
  const pool = new LinePool(host, list, {
    arrived: (node) => arrivals < Infinity && springUp(host, node, isOpen, 45 * arrivals++),
    tileMade(tile, me, roomOf) {
      me.on(tile.tapped, ({ gameId }) => launchFromTile(host, { machineId: gameId, launchSource: rooms[roomOf()].source }, tile.heroes));
      me.on(tile.held, (machine) => onLongTap(host, machine, tile.node));
      me.on(tile.dummyTapped, () => chooseFavorites(host));
    },
  });
  const table = new Table(list, pool, !isSingleRoom(host));
  const show = (isLooking = false) => {
    settle(game); // pages depend on the list's size
    list.endRoom = table.isUpright ? hillHeight : 0;
    table.show(arrange(host, tableOf(host, room.value), table.grid), isLooking);
  };
  // The hall comes in with what is there by then. Nothing that comes later moves a tile that the player may aim at.
  list.enabled = false;
  host.start(async (me) => {
    await untilWhole(me, pool);
    list.enabled = isOpen.value = true;
    show(true);
    await me.delay(600);
    arrivals = Infinity;
  });
  let isPlanned = false;
  const showSoon = () => {
    if (isPlanned) return;
    isPlanned = true;
    // An item that changes goes and comes again at once.
    game.nextFrame(() => {
      isPlanned = false;
      if (!host.ended) show(isOpen.value);
    });
  };
  for (const changes of [known.changed, host.get(hallItems).changed]) host.on(changes, showSoon);
  host.on(game.resized, () => show());
  room.watch(host, (now) => {
    list.scroll = 0;
    show();
    if (now === 'DEFAULT') host.publish(GamesTable.defaultRoomStarted);
  });
  stateSwitch(host, room, (me, now) => now !== 'DEFAULT' && me.on(back, () => openRoom(me, 'DEFAULT')));

  answer(GamesTable, { offset: () => ({ offset: list.scroll, maxOffset: list.end }) })(host);
  host.on(MachinePlaylists.stick, ({ id }) => scrollGamesTable(host, { itemId: id }));
  host.on(MachinePlaylists.animationPlay, ({ isPlaying }) => void (list.enabled = !isPlaying));
  if (hasFlag(host, 'lobbyCarouselLayout')) carouselLayout(host, table, pool);
  host.start(async () => {
    const pictures = host.next(pool.filled).then(() => host.get(tilePictures).settled());
    await Promise.race([pictures, host.delay(picturePatience)]);
    host.publish(Lobby.loaded);
  });
  void insist(host, followBadges);
  void insist(host, orderItems);
  host.start(() => navigate(host, table));
  // Higher levels bring higher bets, and with them higher jackpots.
  if (host.get(lobbyVisit).userCameFromSource === 'GAME') host.start(() => known.updateMachines());
  return table;
}

/** The list has arranged what it was given. */
const arranged = ({ game }: ListNode): Source<void> => ({ add: (listener) => game.nextFrame(() => game.beforeDraw(() => listener())) });

/** Goes back to where the player has left the room, and from then on to wherever features want them. */
async function navigate(host: Host, table: Table): Promise<void> {
  const { list } = table;
  const [pending, left, stack, room] = [host.get(pendingScroll), host.get(lastPlayed), host.get(launchStack), host.get(shownRoom)];
  host.own(() => void left.set(room.value, { anchor: table.anchor, machine: stack.machine }));
  const last = left.get(room.value);
  const startsAnew = host.get(lobbyVisit).userCameFromSource === 'GAME' && hasFlag(host, 'backToLobbyRedirectToLobbyBeginning');
  await host.next(arranged(list));
  if (pending.value) pending.value = { ...pending.value, isImmediate: true };
  else if (!startsAnew) {
    const hasMovedOn = last?.machine !== stack.machine && table.scrollTo({ machineId: stack.machine, isImmediate: true });
    if (last?.anchor && !hasMovedOn) table.goBackTo(last.anchor);
  }

  const follow = latest(host, async (me) => {
    await me.next(arranged(list));
    const target = pending.value;
    // An item may still be on its way; a machine that isn't in the table won't come.
    if (target && (table.scrollTo(target) || !('itemId' in target))) pending.value = undefined;
  });
  const go = () => void (pending.value && follow().catch(() => {})); // it fails only by ending
  pending.watch(host, go);
  host.on(table.changed, go);
}

const sideScale = 0.6;

/** Lines shrink towards the edges of the table. */
function carouselLayout(host: Host, table: Table, pool: LinePool): void {
  const { list } = table;
  host.on(list.scrolled, () => {
    for (const [at, { node }] of pool.shown) {
      const [start, end] = list.spanOf(at) ?? [0, 0];
      const away = Math.abs((start + end) / 2 - list.scroll - table.view / 2) / (table.view / 2);
      node.scale = 1 - (1 - sideScale) * Math.min(1, away);
    }
  });
}

/** It waits for nobody who is late. */
async function untilWhole(host: Host, pool: LinePool): Promise<void> {
  if (host.get(lobbyVisit).userCameFromSource === 'LOGIN') await host.animate(wait(togetherMs));
  if (!pool.isFilled) await host.wait(Promise.race([host.next(pool.filled), host.animate(wait(buildingMs))]));
}

/** The tiles come in one after the other, once the hall is open. */
function springUp(host: Host, tile: SceneNode, isOpen: Observable<boolean>, after: number): void {
  tile.alpha = 0;
  tile.scale = 0.7;
  host.start(async (me) => {
    await reaches(me, isOpen, Boolean);
    await me.animate(wait(after), par(move(tile, { scale: 1 }, 340, curves.spring), move(tile, { alpha: 1 }, 160, curves.out)));
  });
}

import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { hasFlag } from '../../framework/feature.ts';
import { leadsSomewhere } from '../../framework/user-actions.ts';
import { ClientType } from '../../net/client-types.ts';
import { IGameSession } from '../../net/session.ts';
import { at } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Observable } from '../../runtime/observable.ts';
import { isSameData } from '../../runtime/same-data.ts';
import { every } from '../../runtime/signal.ts';
import { latest } from '../../runtime/turns.ts';
import { type HallItem, hallItems } from '../hall/items.ts';
import { posters as listed } from '../server.ts';
import { bannerProviders, type Poster, type PosterGroup, posterGroups } from './api.ts';
import { changingBanner } from './carousel.ts';
import { loadPosters } from './poster.ts';

const log = logger('LobbyBannerController', Category.FEATURE);

const MAX_ITEMS_IN_GROUP = 8;
/** Units: narrower screens need all their room for machines. */
const wide = 1120;

interface Places {
  /** Until the player can touch the machines, the banner may still move them. */
  readonly games: SceneNode;
  readonly banner: SceneNode;
  /** Moves the machines aside while the banner is docked. */
  readonly bannerRoom: SceneNode;
  readonly bottomBanner: SceneNode;
}

/** Shows all posters in their places, anew whenever they change. Answers when the first are there. */
export async function lobbyBanners(host: Host, places: Places): Promise<void> {
  log.debug('Init banner');
  const groups = host.get(posterGroups);
  const { screen, resized } = host.get(Game);
  const show = bannersIn(host, places);
  let shown = host.child();
  let isWide = screen.width >= wide;
  let hasTurned = false;

  const idsOfWanted = () => String(groups.all.flatMap((group) => wantedOf(host, group).map(({ id }) => id)));
  let wanted = '';

  const update = latest(host, async (me) => {
    wanted = idsOfWanted();
    const next = host.child();
    let isShown = false;
    me.own(() => void (isShown || next.end()));
    const loaded = await me.wait(Promise.all(groups.all.map((group) => getPostersGroup(next, group))));
    isShown = true;
    shown.end();
    shown = next;
    const ends = loaded.flatMap(({ posters }) => posters.flatMap(({ endsAt }) => endsAt ?? []));
    if (ends.length > 0) next.on(at(Math.min(...ends)), again);
    show(loaded, isWide && (hasTurned || !places.games.enabled || places.bannerRoom.visible));
    hasTurned = false;
  });
  const again = () => host.start(() => update());

  await host.attempt(host.ask(listed));
  host.get(listed).watch(host, ({ posters }) => {
    for (const { id } of groups.all) if (id.startsWith('listed ')) groups.put(host, { id, place: 'frames', posters: [] });
    for (const group of new Set(posters.map(({ group }) => group))) {
      const place = (['sticky', 'bottom', 'frames'] as const).find((name) => name === group) ?? 'arena';
      groups.put(host, { id: `listed ${group}`, place, posters: posters.filter((poster) => poster.group === group) });
    }
  });
  host.on(groups.changed, again);
  host.on(host.get(bannerProviders).changed, again);
  // The features that posters lead to start after the lobby, and may end before it.
  host.on(every(1000), () => wanted !== idsOfWanted() && again());
  host.on(resized, () => {
    if (isWide === (isWide = screen.width >= wide)) return;
    hasTurned = true;
    again();
  });
  await update();
}

const wantedOf = (host: Host, { place, posters }: PosterGroup) =>
  place === 'frames' ? [] : posters.filter((poster) => leadsSomewhere(host, poster)).slice(0, MAX_ITEMS_IN_GROUP);

async function getPostersGroup(host: Host, group: PosterGroup): Promise<PosterGroup> {
  log.info('GetPostersGroup invoked');
  const posters = await loadPosters(host, wantedOf(host, group)).catch((error: unknown) => {
    log.info(`Downloading of poster images for group ${group.id} is cancelled`, error);
    return [];
  });
  return { ...group, posters };
}

interface Banner {
  readonly id: string;
  readonly place: keyof typeof logs;
  readonly posters: readonly Poster[];
  /** Puts it into its place, where it follows its posters until the host ends. */
  readonly open: (host: Host, posters: Observable<readonly Poster[]>) => void;
}

const logs = {
  sticky: { comes: 'Init sticky banner', goes: 'RemoveStickyBanner invoked' },
  arena: { comes: 'AddArenaBanner invoked', goes: 'RemoveArenaBanners invoked' },
  bottom: { comes: 'Init bottom banner', goes: 'RemoveBottomBanner invoked' },
};

/** Gives what shows all banners. One that is there already changes its posters and stays. */
function bannersIn(host: Host, places: Places): (groups: readonly PosterGroup[], hasRoom: boolean) => void {
  const shown = new Map<string, { readonly host: Host; readonly posters: Observable<readonly Poster[]> }>();
  return (groups, hasRoom) => {
    const wanted = wantedBanners(host, places, groups, hasRoom);
    for (const [id, banner] of shown) {
      if (wanted.some((one) => one.id === id)) continue;
      shown.delete(id);
      banner.host.end();
    }
    for (const { id, place, posters, open } of wanted) {
      const there = shown.get(id);
      if (there) {
        if (!isSameData(there.posters.value, posters)) there.posters.value = posters;
        continue;
      }
      const banner = { host: host.child(), posters: new Observable(posters) };
      shown.set(id, banner);
      log.info(logs[place].comes);
      banner.host.own(() => log.info(logs[place].goes));
      open(banner.host, banner.posters);
    }
  };
}

function wantedBanners(
  host: Host,
  { banner, bannerRoom, bottomBanner }: Places,
  groups: readonly PosterGroup[],
  hasRoom: boolean,
): Banner[] {
  const postersIn = (wanted: PosterGroup['place']) => groups.flatMap(({ place, posters }) => (place === wanted ? posters : []));
  const [sticky, bottom] = [postersIn('sticky').slice(0, MAX_ITEMS_IN_GROUP), postersIn('bottom')];
  bannerRoom.visible = hasRoom && sticky.length > 0;
  const isOnPage = host.scope.find(IGameSession)?.clientType === ClientType.FB_WEB;
  const all = [
    bannerRoom.visible
      ? inPlace('sticky', sticky, banner)
      : inHall('sticky', sticky, { id: 'sticky banner', kind: 'Banners', isLeading: true }),
    ...groups.flatMap((group) => (group.place === 'arena' ? arenaBanners(host, group) : [])),
    ...(isOnPage ? [inPlace('bottom', bottom, bottomBanner)] : []),
  ];
  return all.filter(({ posters }) => posters.length > 0);
}

const looks = { sticky: 'Lobby', arena: 'Arena', bottom: 'Bottom' } as const;

const inPlace = (place: 'sticky' | 'bottom', posters: readonly Poster[], into: SceneNode): Banner => ({
  id: `${place} in its place`,
  place,
  posters,
  open: (host, now) => host.start(() => changingBanner(host, into, looks[place], now)),
});

const inHall = (place: 'sticky' | 'arena', posters: readonly Poster[], item: Omit<HallItem, 'show'>): Banner => ({
  id: item.id,
  place,
  posters,
  open: (host, now) => host.get(hallItems).put(host, { ...item, show: (me, into) => changingBanner(me, into, looks[place], now) }),
});

/** One banner for each type of poster. */
function arenaBanners(host: Host, { id, posters }: PosterGroup): Banner[] {
  const appendAtEnd = !hasFlag(host, 'lobbyItemsDynamicOrder');
  return [...new Set(posters.map(({ type }) => type))].map((type) => {
    const own = posters.filter((poster) => poster.type === type);
    const kind = type === 'DYNAMIC_BANNERS' ? 'DynamicBanners' : 'Banners';
    return inHall('arena', own, { id: `banner ${id} ${type}`, kind, appendAtEnd });
  });
}

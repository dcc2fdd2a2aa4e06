import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { hasFlag } from '../../framework/feature.ts';
import { ClientType } from '../../net/client-types.ts';
import { IGameSession } from '../../net/session.ts';
import { at } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { every } from '../../runtime/signal.ts';
import { latest } from '../../runtime/turns.ts';
import { hallItems } from '../hall/items.ts';
import { posters as listed } from '../server.ts';
import { bannerProviders, type Poster, type PosterGroup, posterGroups } from './api.ts';
import { bannerCarousel } from './carousel.ts';
import { leadsSomewhere, loadPosters } from './poster.ts';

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
    show(next, places, loaded, isWide && (hasTurned || !places.games.enabled || places.bannerRoom.visible));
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

function show(host: Host, { banner, bannerRoom, bottomBanner }: Places, groups: readonly PosterGroup[], hasRoom: boolean): void {
  const postersIn = (wanted: PosterGroup['place']) => groups.flatMap(({ place, posters }) => (place === wanted ? posters : []));
  const sticky = postersIn('sticky').slice(0, MAX_ITEMS_IN_GROUP);
  const showSticky = (me: Host, into: SceneNode) => bannerCarousel(me, into, 'Lobby', sticky);
  bannerRoom.visible = hasRoom && sticky.length > 0;
  if (sticky.length > 0) host.own(() => log.info('RemoveStickyBanner invoked'));
  if (bannerRoom.visible) host.start(() => showSticky(host, banner));
  else if (sticky.length > 0) host.get(hallItems).put(host, { id: 'sticky banner', kind: 'Banners', isLeading: true, show: showSticky });

  for (const { id, place, posters } of groups) if (place === 'arena') addArenaBanners(host, id, posters);

  const bottom = postersIn('bottom');
  if (bottom.length === 0 || host.scope.find(IGameSession)?.clientType !== ClientType.FB_WEB) return;
  log.debug('Init bottom banner');
  host.start(() => bannerCarousel(host, bottomBanner, 'Bottom', bottom));
}

/** One banner for each type of poster. */
function addArenaBanners(host: Host, group: string, posters: readonly Poster[]): void {
  if (posters.length === 0) return;
  log.info('AddArenaBanner invoked');
  host.own(() => log.info('RemoveArenaBanners invoked'));
  const appendAtEnd = !hasFlag(host, 'lobbyItemsDynamicOrder');
  for (const type of new Set(posters.map(({ type }) => type))) {
    const own = posters.filter((poster) => poster.type === type);
    host.get(hallItems).put(host, {
      id: `banner ${group} ${type}`,
      kind: type === 'DYNAMIC_BANNERS' ? 'DynamicBanners' : 'Banners',
      appendAtEnd,
      show: (me, into) => bannerCarousel(me, into, 'Arena', own),
    });
  }
}

import type { ListNode } from '../../engine/input/list.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { hasFlag } from '../../framework/feature.ts';
import { ParallaxLayoutConfig, ParallaxView } from '../../framework/views/parallax.ts';
import { type PictureHolder, Pictures } from '../../framework/views/pictures.ts';
import { build, sceneView } from '../../framework/views/view.ts';
import { type DynamicAsset, dynamicAsset } from '../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { text } from '../../runtime/record.ts';
import { isOutOfReach } from '../../runtime/server.ts';
import { gameSettings } from '../../runtime/server/game-settings.ts';
import type { Stateful } from '../../runtime/steps.ts';
import { membership } from '../catalogue/membership.ts';
import { type ArenaRoom, shownRoom } from '../catalogue/rooms.ts';

const log = logger('LobbyBackground', Category.FEATURE);

interface Ground {
  readonly mood: SceneNode & Stateful<ArenaRoom | 'VIP'>;
  readonly background: PictureHolder;
  readonly parallax: SceneNode;
  readonly games: ListNode;
}

/** The first that the operators have: one picture for all, layers that glide, a picture for this player. Else the harbour, in the room's light. */
export async function showBackground(host: Host, view: Ground): Promise<void> {
  const [room, member] = [host.get(shownRoom), host.get(membership)];
  const light = () => {
    const { inClub, isVip } = member.value;
    view.mood.state = inClub ? 'GLIMCLUB' : isVip && room.value === 'DEFAULT' ? 'VIP' : room.value;
  };
  room.watch(host, light);
  host.on(member.changed, light);
  try {
    const season = await host.ask(dynamicAsset('LOBBY'));
    const shows = async (name: string) => view.background.load(season?.media(name) ?? '');
    const isDressed = (await shows('background')) || (await showParallax(host, view, season)) || (await shows('customBackground'));
    view.mood.visible = !isDressed;
  } catch (error) {
    if (host.ended || isOutOfReach(error)) throw error;
    log.error('Error during initBackground', error);
  }
}

async function showParallax(host: Host, { parallax, games }: Ground, season: DynamicAsset | undefined): Promise<boolean> {
  const layout = season?.object('parallax', ParallaxLayoutConfig);
  if (!season || !layout) return false;
  const load = async (name: string) => [name, await host.get(Pictures).get(season.media(name)!, host)] as const;
  const names = layout.layers.flatMap(({ items }) => items.map(({ assetName }) => assetName)).filter((name) => season.media(name));
  const pictures = new Map(await host.wait(Promise.all(names.map(load))));
  let layers: ParallaxView | undefined;
  const lay = () => {
    layers?.dispose();
    parallax.add((layers = new ParallaxView(games.game, games.game.screen, (name) => pictures.get(name), layout)));
  };
  lay();
  host.on(games.game.resized, lay);
  host.on(games.scrolled, () => void (layers!.scroll = games.scroll / (games.end || 1)));
  return true;
}

const animations = new Map([
  ['stars', sceneView('Lobby/BackgroundAnimation/sceneStars.object', {})],
  ['snow', sceneView('Lobby/BackgroundAnimation/sceneSnow.object', {})],
  ['lanterns', sceneView('Lobby/BackgroundAnimation/sceneLanterns.object', {})],
]);
const AnimationSettings = gameSettings('LOBBY_BACKGROUND_ANIMATION', { lobbyBackgroundAnimation: { animation: text } });

export async function showBackgroundAnimation(host: Host, into: SceneNode): Promise<void> {
  if (!hasFlag(host, 'lobbyBackgroundAnimation')) return;
  log.debug('Init LobbyBackgroundAnimationController');
  try {
    const scene = animations.get((await host.ask(AnimationSettings))?.lobbyBackgroundAnimation.animation.toLowerCase() ?? '');
    if (!scene) log.warn('GameSettings for lobby background animation is invalid');
    await build(host, scene ?? animations.get('stars')!, into);
  } catch (error) {
    if (!host.ended) log.error('Error during initBackgroundAnimation', error);
  }
}

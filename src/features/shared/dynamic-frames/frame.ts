import { Game } from '../../../engine/game/game.ts';
import { changePlace } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { colorOf } from '../../../engine/nodes/values.ts';
import { offer } from '../../../framework/screen/outlets.ts';
import { showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { build, button, holder, label, loadView, picture, sceneView } from '../../../framework/views/view.ts';
import type { GameModel } from '../../../lobby/api.ts';
import { bannerCarousel, loadPosters, type Poster } from '../../../lobby/banners/api.ts';
import { machineGrid } from '../../../lobby/hall/api.ts';
import { loadResourceAsset } from '../../../net/assets.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { text } from '../../../runtime/record.ts';
import { Party } from '../../events/party/api.ts';
import { frameJackpotOutlet } from './api.ts';
import type { Frame } from './server.ts';

const log = logger('DynamicFrameHeaderPresenter', Category.FEATURE);

export interface FrameModel {
  readonly frame: Frame;
  readonly machines: readonly GameModel[];
  readonly inApps: readonly Poster[];
}

const FrameView = sceneView('HighRollerLounge/Lobby/sceneDynamicFrameLobby.object', {
  ...timerParts,
  light: holder('cardLight'),
  ground: holder('cardGround'),
  background: picture('backgroundHolder'),
  header: picture('headerHolder', 'fit'),
  title: label('frameTitleTxt'),
  /** On the header of a frame that leads to its feature. */
  open: button('frameBtn'),
  jackpot: holder('jackpotHolder'),
  posters: holder('posters'),
  longIcons: holder('longIcons'),
  machines: holder('machineIcons'),
});
const FreePlace = sceneView('HighRollerLounge/Lobby/sceneFreePlace.object', {});

/** Where one machine is missing to full lines, of two when the screen lies and of four upright, its place is seen. */
async function fillGap(host: Host, machines: SceneNode, count: number): Promise<void> {
  const { root } = await loadView(host, FreePlace);
  root.order = count;
  changePlace(root, 'all', { gone: count < 2 || count % 2 === 0 });
  changePlace(root, 'upright', { gone: count % 4 !== 3 });
  machines.add(root);
}

const colour = (raw: unknown, at?: string) => /^#[\da-f]{6}$/i.exec(text(raw, at))?.[0];
/** The colours of a frame's ground, and the words that stand for a header. */
const FrameConfig = { light: colour, dark: colour, title: text };

/** What the operators have drawn as a scene instead of a picture, in a package of that name. Answers whether there is one. */
async function showScene(host: Host, { assetId }: Frame, name: string, into: SceneNode): Promise<boolean> {
  const resource = await loadResourceAsset(host, assetId, name);
  if (!resource) return false;
  into.add(host.own(await host.wait(host.get(Game).content.scene(resource.pathOf(`${name}.object`)))));
  return true;
}

export async function showFrame(
  host: Host,
  into: SceneNode,
  { frame, machines, inApps }: FrameModel,
  jackpotConfigId?: string,
): Promise<void> {
  const [view, art] = await Promise.all([build(host, FrameView, into), host.ask(dynamicAsset(frame.assetId))]);
  const config = frame.backgroundType === 'DYNAMIC_CONTENT' ? art?.object('BACKGROUND_FRAME_CONFIG', FrameConfig) : undefined;
  if (config?.light) view.light.color = colorOf(config.light);
  if (config?.dark) view.ground.color = colorOf(config.dark);
  const background = art?.media('BACKGROUND_FRAME');
  view.background.picture = background ?? '';
  if (!background) await showScene(host, frame, 'BACKGROUND_FRAME', view.background.node);
  const header = art?.media('HEADER') ?? (await showScene(host, frame, 'HEADER', view.header.node));
  if (art && !header) log.debug(`No header content in asset name "HEADER". Playlist ID: ${frame.id}`);
  if (typeof header === 'string') view.header.picture = header;
  view.title.text = header || jackpotConfigId ? '' : into.game.content.translate(config?.title ?? '');
  if (jackpotConfigId) offer(host, frameJackpotOutlet(jackpotConfigId), view.jackpot);
  view.open.visible = frame.viewType === 'MEGA_PODS';
  host.on(view.open.tapped, () => host.ask(Party.openArena, { source: 'frame' }));
  view.timer.visible = frame.clientInfo.displayExpiration && frame.expirationTsMillis !== undefined;
  if (view.timer.visible) showTimer(host, view, frame.expirationTsMillis!);

  const posters = await loadPosters(host, inApps);
  const long = frame.hasLongIcons ? machines.filter(({ facts }) => facts.isLarge) : [];
  const small = machines.filter((machine) => !long.includes(machine));
  view.posters.visible = posters.length > 0;
  view.longIcons.visible = long.length > 0;
  view.machines.visible = small.length > 0;
  const from = { launchSource: 'DYNAMIC_FRAME', additionalId: frame.id } as const;
  const tellsJackpots = !jackpotConfigId; // else all have the one above them
  await Promise.all([
    machineGrid(host, view.machines, small, from, { tellsJackpots }),
    fillGap(host, view.machines, small.length),
    machineGrid(host, view.longIcons, long, from, { size: 'large', tellsJackpots }),
    ...posters.map((poster) => bannerCarousel(host, view.posters, 'Arena', [poster])),
  ]);
}

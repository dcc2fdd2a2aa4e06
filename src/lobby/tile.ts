import { Game } from '../engine/game/game.ts';
import type { SceneNode } from '../engine/nodes/node.ts';
import type { Picture } from '../engine/render/texture.ts';
import { build, button, holder, label, progress, sceneView, sprite, states } from '../framework/view.ts';
import type { Host } from '../runtime/host.ts';
import { wallet } from '../runtime/wallet.ts';
import { words } from '../runtime/words.ts';
import type { GameModel } from './catalogue.ts';

const parts = {
  tile: holder('sceneIconRoot'),
  open: button('GameButton'),
  picture: sprite('GameContainer'),
  name: label('nameTxt'),
  lock: holder('SimpleLock'),
  level: label('levelTxt'),
  maintenance: holder('Maintenance'),
  jackpot: holder('JackpotLabel'),
  jackpotCoins: label('JackpotTxt'),
  download: holder('Preloader'),
  part: progress('PreloaderProgress'),
  partText: label('PreloaderTxt'),
  ribbon: states('ribbons', 'none', 'New', 'Hot'),
};
const Tile = sceneView('MachineBadges/sceneIcon@.object', parts);
const LargeTile = sceneView('MachineBadges/sceneIconLarge@.object', parts);

const largePictureOf = ({ content }: Game, { gameId }: GameModel): Picture | undefined => content.picture(`machines/${gameId}-large`);
/** The machine's own picture. Until it has one, that of a machine that nobody has seen yet. */
export const pictureOf = ({ content }: Game, { gameId }: GameModel): Picture | undefined =>
  content.picture(`machines/${gameId}`) ?? content.picture('lobby/tile');

/** Machines without a large picture stand among the small ones, whatever the server thinks of them. */
export const isLarge = (screen: Game, game: GameModel): boolean => game.facts.isLarge && largePictureOf(screen, game) !== undefined;

/** A machine of the hall: what it is, and whether it can be opened. */
export async function tile(
  host: Host,
  into: SceneNode,
  game: GameModel,
  open: (game: GameModel, tile: SceneNode) => unknown,
): Promise<SceneNode> {
  const screen = host.get(Game);
  const large = game.facts.isLarge ? largePictureOf(screen, game) : undefined;
  const view = await build(host, large ? LargeTile : Tile, into);
  view.picture.shown = large ?? pictureOf(screen, game);
  view.name.text = game.name.toLocaleUpperCase();

  const show = () => {
    const { facts, download } = game;
    const isUnlocked = game.isUnlocked(host.get(wallet).status.level);
    view.lock.visible = !isUnlocked;
    if (!isUnlocked) view.level.text = words(host, 'lobby_level', facts.level);
    view.maintenance.visible = facts.isMaintenance;
    view.ribbon.state = game.has('newContent') ? 'New' : 'none';
    view.download.visible = download !== undefined;
    if (download === undefined) return;
    view.part.value = download;
    view.partText.text = `${Math.round(download * 100)}%`;
  };
  host.on(game.changed, show);
  host.on(host.get(wallet).changed, show);
  show();
  host.on(view.open.tapped, () => open(game, view.open));
  return view.tile;
}

/** Fills the place of a machine that is still to come. */
export async function emptyTile(host: Host, into: SceneNode): Promise<SceneNode> {
  const view = await build(host, Tile, into);
  view.name.text = words(host, 'lobby_coming_soon');
  return view.tile;
}

import { Game } from '../engine/game/game.ts';
import type { SceneNode } from '../engine/nodes/node.ts';
import type { Picture } from '../engine/render/texture.ts';
import { build, button, holder, label, progress, sceneView, sprite, states } from '../framework/view.ts';
import type { Host } from '../runtime/host.ts';
import { wallet } from '../runtime/wallet.ts';
import { words } from '../runtime/words.ts';
import type { GameModel } from './catalogue.ts';

const Tile = sceneView('MachineBadges/sceneIcon@.object', {
  open: button('GameButton'),
  picture: sprite('GameContainer'),
  name: label('nameTxt'),
  lock: holder('SimpleLock'),
  level: label('levelTxt'),
  maintenance: holder('Maintenance'),
  download: holder('Preloader'),
  part: progress('PreloaderProgress'),
  partText: label('PreloaderTxt'),
  ribbon: states('ribbons', 'none', 'New', 'Hot'),
});

/** The machine's own picture. Until it has one, that of a machine that nobody has seen yet. */
export const pictureOf = ({ content }: Game, { gameId }: GameModel): Picture | undefined =>
  content.picture(`machines/${gameId}`) ?? content.picture('lobby/tile');

/** A machine of the hall: what it is, and whether it can be opened. */
export async function tile(host: Host, into: SceneNode, game: GameModel, open: (game: GameModel, tile: SceneNode) => unknown) {
  const view = await build(host, Tile, into);
  const { facts } = game;
  view.picture.shown = pictureOf(host.get(Game), game);
  view.name.text = game.name.toLocaleUpperCase();

  const show = () => {
    const isUnlocked = game.isUnlocked(host.get(wallet).status.level);
    view.lock.visible = !isUnlocked;
    view.level.text = words(host, 'lobby_level', facts.level);
    view.maintenance.visible = facts.isMaintenance;
    view.ribbon.state = game.has('newContent') ? 'New' : 'none';
    view.download.visible = game.download !== undefined;
    view.part.value = game.download ?? 0;
    view.partText.text = `${Math.round((game.download ?? 0) * 100)}%`;
  };
  host.on(game.changed, show);
  host.on(host.get(wallet).changed, show);
  show();
  host.on(view.open.tapped, () => open(game, view.open));
}

import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { tilePictures } from './tile-pictures.ts';
import { build, button, holder, label, progress, sceneView, sprite, states, type View } from '../../framework/view.ts';
import type { Host } from '../../runtime/host.ts';
import { wallet } from '../../runtime/wallet.ts';
import { commas, words } from '../../runtime/words.ts';
import type { GameModel } from '../catalogue/catalogue.ts';
import { RollingNumber } from '../../framework/rolling-number.ts';

const parts = {
  tile: holder('sceneIconRoot'),
  open: button('GameButton'),
  picture: sprite('GameContainer'),
  heroes: sprite('heroes'),
  name: label('nameTxt'),
  lock: holder('SimpleLock'),
  level: label('levelTxt'),
  maintenance: holder('Maintenance'),
  jackpot: holder('JackpotLabel'),
  jackpotCoins: label('JackpotTxt'),
  favorite: holder('FavoritesIndication'),
  betBooster: holder('BetBoosterIndication'),
  betIndex: holder('BetIndexIndicator'),
  download: holder('Preloader'),
  part: progress('PreloaderProgress'),
  partText: label('PreloaderTxt'),
  ribbon: states('ribbons', 'none', 'New', 'VipPremium', 'ReelOwners'),
};
const SmallTile = sceneView('MachineBadges/sceneIcon@.object', parts);
const LargeTile = sceneView('MachineBadges/sceneIconLarge@.object', parts);

/** What the ribbon says; the first that holds. */
const ribbons = [
  ['newContent', 'New'],
  ['vipPremium', 'VipPremium'],
  ['reelOwners', 'ReelOwners'],
] as const;

/** A place in the hall, which shows one machine after the other while the hall glides by. */
export class Tile {
  /** Nothing, where a machine is still to come. */
  game: GameModel | undefined;
  readonly #jackpot;
  /** Keeps the pictures of its machine in memory. */
  #holding: Host | undefined;

  private constructor(
    private readonly host: Host,
    private readonly view: View<typeof parts>,
    private readonly isLarge: boolean,
  ) {
    this.#jackpot = new RollingNumber(view.jackpotCoins, 0, (now) => (view.jackpotCoins.text = commas(now)));
  }

  static async make(host: Host, into: SceneNode, isLarge: boolean, open: (game: GameModel, tile: SceneNode) => void): Promise<Tile> {
    const view = await build(host, isLarge ? LargeTile : SmallTile, into);
    const tile = new Tile(host, view, isLarge);
    host.on(view.open.tapped, () => tile.game && open(tile.game, view.heroes));
    return tile;
  }

  get node(): SceneNode {
    return this.view.tile;
  }

  show(game: GameModel | undefined): void {
    const isFirst = this.game === undefined;
    this.game = game;
    const { view, host } = this;
    view.heroes.alpha = 1;
    this.releasePictures();
    this.#holding = host.child();
    if (game) host.get(tilePictures).hold(this.#holding, game.gameId, () => this.#showPictures());
    this.#showPictures();
    view.name.text = game ? game.name.toLocaleUpperCase() : words(host, 'lobby_coming_soon');
    const jackpot = game?.facts.jackpot ?? 0;
    view.jackpot.visible = jackpot > 0;
    if (isFirst) this.#jackpot.goal = jackpot;
    else this.#jackpot.jump(jackpot);
    this.update();
  }

  /** When it leaves the screen. */
  releasePictures(): void {
    this.#holding?.end();
  }

  #showPictures(): void {
    const { view, host, game } = this;
    const { content } = host.get(Game);
    const own = (name: 'small' | 'large' | 'heroes') => host.get(tilePictures).picture(game?.gameId, name);
    view.picture.shown = (this.isLarge && own('large')) || (own('small') ?? content.picture('lobby/tile'));
    view.heroes.shown = own('heroes') ?? content.picture('machines/secret');
    view.heroes.visible = !game || own('heroes') !== undefined;
  }

  /** What can change while the machine is seen. */
  update(): void {
    const { view, game, host } = this;
    const { isComingSoon = false, isMaintenance = false, level = 0 } = game?.facts ?? {};
    view.open.enabled = game?.canOpen === true;
    view.lock.visible = isComingSoon || level > host.get(wallet).status.level;
    if (view.lock.visible) view.level.text = isComingSoon ? words(host, 'lobby_coming_soon') : words(host, 'lobby_level', level);
    view.maintenance.visible = isMaintenance;
    view.ribbon.state = ribbons.find(([mark]) => game?.marks.has(mark))?.[1] ?? 'none';
    view.ribbon.y = view.jackpot.visible ? 34 : 0; // it would hide the last digits
    for (const mark of ['favorite', 'betBooster', 'betIndex'] as const) view[mark].visible = game?.marks.has(mark) === true;
    view.download.visible = game?.download !== undefined;
    if (game?.download === undefined) return;
    view.part.value = game.download;
    view.partText.text = `${Math.round(game.download * 100)}%`;
  }
}

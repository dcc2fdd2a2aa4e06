import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Picture } from '../../engine/render/texture.ts';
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

const largePictureOf = ({ content }: Game, { gameId }: GameModel): Picture | undefined => content.picture(`machines/${gameId}-large`);
/** The machine's best symbols. Until it has pictures, a question mark. */
export const heroesOf = ({ content }: Game, game: GameModel | undefined): Picture | undefined =>
  content.picture(`machines/${game?.gameId}-heroes`) ?? content.picture('machines/secret');
const pictureOf = ({ content }: Game, game: GameModel | undefined): Picture | undefined =>
  content.picture(`machines/${game?.gameId}`) ?? content.picture('lobby/tile');

/** Machines without a large picture stand among the small ones, whatever the server thinks of them. */
export const isLarge = (screen: Game, game: GameModel): boolean => game.facts.isLarge && largePictureOf(screen, game) !== undefined;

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
    const screen = host.get(Game);
    view.heroes.alpha = 1;
    view.heroes.shown = heroesOf(screen, game);
    view.picture.shown = (this.isLarge && game && largePictureOf(screen, game)) || pictureOf(screen, game);
    view.name.text = game ? game.name.toLocaleUpperCase() : words(host, 'lobby_coming_soon');
    const jackpot = game?.facts.jackpot ?? 0;
    view.jackpot.visible = jackpot > 0;
    if (isFirst) this.#jackpot.goal = jackpot;
    else this.#jackpot.jump(jackpot);
    this.update();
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

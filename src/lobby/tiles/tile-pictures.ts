import { Game } from '../../engine/game/game.ts';
import type { SpriteNode } from '../../engine/nodes/sprite.ts';
import type { Picture } from '../../engine/render/texture.ts';
import { Pictures } from '../../framework/views/pictures.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import type { Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { Disposable } from '../../runtime/signal.ts';
import { games } from '../catalogue/catalogue.ts';

const log = logger('TilePictures', Category.RESOURCES);

/** Tiles that nobody shows any more stay in memory up to this number, since players scroll back. */
const spare = 6;

/** The pictures of each machine's tile are a package of their own, so that the lobby costs the same however many machines it has. */
class TilePictures implements Disposable {
  /** The one that was released last comes last. */
  readonly #opened = new Map<string, { readonly opening: Promise<Disposable | undefined>; holders: number }>();

  constructor(private readonly game: Game) {}

  /** Nothing while it isn't in memory. */
  picture(machine: number | undefined, name: 'small' | 'large' | 'heroes'): Picture | undefined {
    return this.game.content.picture(`tiles/${machine}/${name}`);
  }

  /** Keeps the machine's pictures in memory until `holder` ends, and calls `arrived` once they are there. */
  hold(holder: Life, machine: number, arrived: () => void, urgency?: number): void {
    const id = `tiles/${machine}`;
    const { content } = this.game;
    if (content.packageOf(id) !== id) return; // the server lists a machine that this version has no pictures of
    // Only new tiles push old ones out, so players who come back from a machine find theirs. And not at once: when the hall
    // is laid out anew, every tile lets go and takes hold again.
    if (!this.#opened.has(id)) void Promise.resolve().then(() => this.#free(spare));
    const opened = this.#opened.get(id) ?? { opening: this.#open(id, urgency), holders: 0 };
    this.#opened.set(id, opened);
    opened.holders++;
    let isWanted = true;
    void opened.opening.then((held) => held && isWanted && arrived());
    holder.own(() => {
      isWanted = false;
      opened.holders--;
      if (this.#opened.get(id) === opened && this.#opened.delete(id)) this.#opened.set(id, opened);
    });
  }

  /** Ends when all that are wanted by now have come, or can't be had. */
  async settled(): Promise<void> {
    await Promise.all(Array.from(this.#opened.values(), ({ opening }) => opening));
  }

  dispose(): void {
    for (const opened of this.#opened.values()) opened.holders = 0;
    this.#free(0);
  }

  #open(id: string, urgency?: number): Promise<Disposable | undefined> {
    return this.game.content.open(id, urgency).catch((error: unknown) => {
      log.warn(`The pictures of ${id} have not come`, error);
      this.#opened.delete(id); // whoever asks next tries again
      return undefined;
    });
  }

  #free(kept: number): void {
    const unused = [...this.#opened].filter(([, { holders }]) => holders === 0).reverse();
    for (const [id, { opening }] of unused.slice(kept)) {
      this.#opened.delete(id);
      void opening.then((held) => {
        held?.dispose();
        this.game.content.drop(id);
      });
    }
  }
}

export const tilePictures = perSession((session) => new TilePictures(session.get(Game)));

/** Shows a part of a machine's tile for as long as `host` lasts, and `blank` until it has come. */
function showPart(host: Host, sprite: SpriteNode, machine: number, part: 'small' | 'heroes', blank: string): void {
  const pictures = host.get(tilePictures);
  const show = () => void (sprite.shown = pictures.picture(machine, part) ?? sprite.game.content.picture(blank));
  pictures.hold(host, machine, show);
  show();
}

/** The machine's best symbols, or the picture from the web that its tile has instead. */
export function showHeroes(host: Host, sprite: SpriteNode, machine: number): void {
  const address = host.get(games).getById(machine)?.gameIconUrl;
  if (!address) return showPart(host, sprite, machine, 'heroes', 'machines/secret');
  sprite.shown = sprite.game.content.picture('machines/secret');
  host.start(async (me) => void (sprite.shown = await me.wait(me.get(Pictures).get(address, host))));
}
/** What the heroes stand in. */
export const showScenery = (host: Host, sprite: SpriteNode, machine: number): void =>
  showPart(host, sprite, machine, 'small', 'lobby/tile');

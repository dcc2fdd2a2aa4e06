import { Game } from '../../engine/game/game.ts';
import type { SpriteNode } from '../../engine/nodes/sprite.ts';
import type { Picture } from '../../engine/render/texture.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import type { Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { Disposable } from '../../runtime/signal.ts';

const log = logger('TilePictures', Category.RESOURCES);

/** Tiles that nobody shows any more stay in memory up to this number, since players scroll back. */
const spare = 6;

/** The pictures of each machine's tile are a package of their own, so that the lobby costs the same however many machines it has. */
class TilePictures {
  /** The oldest first. */
  readonly #released = new Set<string>();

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
    this.#released.delete(id);
    const opening = content.open(id, urgency);
    let isWanted = true;
    opening.then(
      () => isWanted && arrived(),
      (error: unknown) => log.warn(`The tile of machine ${machine} has not come`, error),
    );
    holder.own(() => {
      isWanted = false;
      opening.then((held) => this.#release(id, held), () => {}); // prettier-ignore
    });
  }

  #release(id: string, held: Disposable): void {
    held.dispose();
    this.#released.add(id);
    for (const old of [...this.#released].slice(0, -spare)) {
      this.#released.delete(old);
      this.game.content.drop(old);
    }
  }
}
export const tilePictures = perSession((session) => new TilePictures(session.get(Game)));

/** The machine's best symbols, for as long as `host` lasts. Until they have come, a question mark. */
export function showHeroes(host: Host, sprite: SpriteNode, machine: number): void {
  const pictures = host.get(tilePictures);
  const show = () => void (sprite.shown = pictures.picture(machine, 'heroes') ?? sprite.game.content.picture('machines/secret'));
  pictures.hold(host, machine, show);
  show();
}

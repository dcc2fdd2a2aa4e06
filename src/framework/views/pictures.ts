import { Game } from '../../engine/game/game.ts';
import { fills } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { StretchSpriteNode } from '../../engine/nodes/sprite-kinds.ts';
import { SpriteNode } from '../../engine/nodes/sprite.ts';
import { type Picture, Texture } from '../../engine/render/texture.ts';
import { withoutQuery } from '../../runtime/base/uri.ts';
import type { Host } from '../../runtime/host.ts';
import { type } from '../../runtime/inject.ts';
import { Ended, type Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { Disposable } from '../../runtime/signal.ts';
import { latest } from '../../runtime/turns.ts';

const log = logger('Pictures', Category.RESOURCES);

/** Pictures that nobody shows any more, but may soon again: lists scroll back. */
const spare = 40;

/** Pictures that are no part of a scene: from the web, or from a package that comes later. */
export class Pictures implements Disposable {
  static {
    type(this, () => ({ needs: [Game] }));
  }
  readonly #fromWeb = new Map<string, { readonly picture: Promise<Picture>; holders: number }>();

  constructor(private readonly game: Game) {}

  /** Stays at least until `holder` ends. */
  async get(address: string, holder: Life): Promise<Picture | undefined> {
    const { content } = this.game;
    if (/^(https?:|data:|blob:|\/)/.test(address)) return this.#web(address, holder);
    await holder.acquire(content.open(content.packageOf(address)));
    return content.picture(address);
  }

  #web(address: string, holder: Life): Promise<Picture> {
    const held = this.#fromWeb.get(address) ?? { picture: this.#load(address), holders: 0 };
    this.#fromWeb.delete(address);
    this.#fromWeb.set(address, held); // the latest last
    held.holders++;
    holder.own(() => {
      held.holders--;
      const free = [...this.#fromWeb].filter(([, { holders }]) => holders === 0);
      for (const [address] of free.slice(0, -spare)) this.#free(address);
    });
    held.picture.catch(() => this.#fromWeb.delete(address)); // whoever asks next tries again
    return held.picture;
  }
  async #load(address: string): Promise<Picture> {
    const texture = new Texture(await this.game.content.downloads.picture(address), { smaller: true });
    const { width, height } = texture;
    return { texture, at: [0, 0, width, height], size: [width, height], scale: 1 };
  }

  #free(address: string): void {
    this.#fromWeb.get(address)?.picture.then(
      ({ texture }) => texture.dispose(),
      () => {}, // those who asked for it know
    );
    this.#fromWeb.delete(address);
  }
  dispose(): void {
    for (const address of this.#fromWeb.keys()) this.#free(address);
  }
}

/** `pan` fills the node and is cut off, as avatars and grounds are; `fit` shows all of it, as icons and logos need. */
export type Stretch = StretchSpriteNode['stretch'];

/** By node: the picture in it, and what its scene shows there without one. */
const fillings = new WeakMap<SceneNode, { readonly own: readonly SceneNode[]; picture: SceneNode | undefined }>();

/** A picture takes the place of what else is in the node; without one, the scene's own comes back. */
function fillWith(node: SceneNode, picture?: SceneNode): void {
  const filling = fillings.get(node) ?? { own: node.children.slice(), picture: undefined };
  if (picture === filling.picture) return;
  if (!fillings.has(node)) for (const child of filling.own) node.life.own(child);
  fillings.set(node, filling);
  filling.picture?.dispose();
  filling.picture = picture;
  if (picture)
    for (const child of node.children.slice())
      if (filling.own.includes(child)) child.remove();
      else child.dispose();
  for (const child of picture ? [picture] : filling.own) if (!child.isDisposed) node.add(child);
}

/** A node of a scene that shows a picture which the code names. Until it has come, and without one, the scene's own is there. */
export class PictureHolder {
  #address = '';
  #loaded = Promise.resolve(false);
  readonly #show;

  constructor(
    host: Host,
    readonly node: SceneNode,
    stretch: Stretch = 'pan',
  ) {
    this.#show = latest(host, async (me, address: string) => {
      if (!address.trim()) return (fillWith(node), false);
      const held = node.life.child(); // the flow that asked for it may end long before the node
      const coming = host.get(Pictures).get(address, held);
      const wanted = coming.catch((error: unknown) => (me.ended ? undefined : Promise.reject(error)));
      const waiting = me.wait(wanted, () => log.debug(`Loading "${withoutQuery(address)}" - cancelled`));
      const picture = await waiting.catch((error: unknown) => (held.end(), Promise.reject(error)));
      if (!picture) throw new Error(`There is no picture "${withoutQuery(address)}"`);
      const sprite = picture.slice ? new SpriteNode(node.game) : Object.assign(new StretchSpriteNode(node.game), { stretch });
      sprite.life.own(() => held.end());
      sprite.layout = fills;
      sprite.shown = picture;
      fillWith(node, sprite);
      return true;
    });
  }

  /** Its address on the web, or `package/name`. */
  get picture(): string {
    return this.#address;
  }
  set picture(address: string) {
    void this.load(address);
  }

  /** Sets `picture`, and answers whether it has come. Never fails, also for records that lack an address. */
  load(address = ''): Promise<boolean> {
    if (address === this.#address) return this.#loaded;
    this.#address = address;
    return (this.#loaded = this.#show(address).then(Boolean, (error: unknown) => {
      if (address === this.#address) this.#address = ''; // whoever asks next tries again
      if (error instanceof Ended) return false;
      log.warn(`The picture ${withoutQuery(address)} has not come`, error);
      fillWith(this.node);
      return false;
    }));
  }
}

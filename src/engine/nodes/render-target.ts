import type { Game } from '../game/game.ts';
import type { Gl } from '../render/gl.ts';
import { RECORD } from '../render/table.ts';
import { Texture } from '../render/texture.ts';
import { SceneNode } from './node.ts';
import { choice, registerMethods, registerProperties } from './properties.ts';
import { SpriteNode } from './sprite.ts';
import { type Color, inverse, type Size } from './values.ts';

/** Pixels at each side: every graphics card can do as many. */
const largest = 2048;

/** A program of its own, which draws with the game's graphics card and knows nothing of nodes. */
export interface Guest {
  /** Draws into the framebuffer that is bound. Textures, buffers and vertex arrays must then be bound as before. */
  draw(gl: Gl): void;
}

/**
 * Draws what lies in it into a texture as large as its box, and shows that. So a group fades as one picture, a text can
 * be a mask, and a `TextureNode` shows the same elsewhere. With an alpha of 0 it is drawn for those only.
 */
export class RenderTargetNode extends SpriteNode {
  /** `once` keeps its first picture until `invalidate` is called: a rich thing that stands still then costs one rectangle. */
  mode: 'always' | 'once' = 'always';
  /** Draws over what it has drawn before, until `clear` is called: for trails, and for what a finger rubs free. */
  keeps = false;
  clearColor: Color = 0;
  /** With false, the colours of what is drawn are taken as not yet multiplied with their alpha. */
  premultiplied = true;
  /** Draws over what lies in it, with the first row at the bottom. */
  declare guest?: Guest;
  /** With `World`, what lies in it keeps its place in the node's parent, and the node is a window that moves over it. */
  coordinateSystem: 'Local' | 'World' = 'Local';
  /** Its texture's own screen, with `World`. */
  #outside: SceneNode | undefined;
  clearFrame = false;
  /** The graphics card that has its picture, as `stage.card` counts them. */
  #drawnOn = -1;

  constructor(game: Game) {
    super(game);
    this.life.own(() => this.shown?.texture.dispose());
  }

  /** The next frame has to draw it. */
  get isInvalid(): boolean {
    return this.#drawnOn !== this.game.stage.card;
  }
  set isInvalid(isInvalid: boolean) {
    const wasFinished = this.isFinished;
    this.#drawnOn = isInvalid ? -1 : this.game.stage.card;
    if (this.isFinished !== wasFinished) this.game.stage.isStale = true;
  }
  invalidate(): void {
    this.isInvalid = true;
  }
  clear(): void {
    this.invalidate();
    this.clearFrame = true;
  }

  /** It has drawn the one picture that it keeps. Until it is asked for another, what lies in it costs no frame anything. */
  get isFinished(): boolean {
    return this.mode === 'once' && !this.isInvalid && this.children.length > 0;
  }

  override isTarget(): this is RenderTargetNode {
    return true;
  }

  /** What is drawn into which texture, in this order, until its own is there. */
  passes(): readonly (readonly [content: readonly SceneNode[], into: RenderTargetNode])[] {
    return [[this.children, this]];
  }

  /** The slot from which its children count, if that isn't the corner of its texture. It is brought up to date here. */
  outside(): number | undefined {
    if (this.coordinateSystem === 'Local') return undefined;
    const { slot } = (this.#outside ??= this.life.own(new SceneNode(this.game)));
    const { stage } = this.game;
    stage.world.floats.set(Object.values(inverse(stage.transformOf(this.slot))), slot * RECORD);
    stage.world.ints[slot * RECORD + 6] = -1;
    return slot;
  }

  /** Gets a texture with a pixel for each one that it has on the screen. */
  override repaint(): void {
    super.repaint();
    this.invalidate();
    this.fitTexture();
  }

  protected fitTexture(): void {
    this.resizeTexture(this.boxSize, this.density);
  }

  protected get isStraight(): boolean {
    return !this.premultiplied;
  }

  /** The texture covers so many units, and a margin around them. */
  resizeTexture({ width, height }: Size, density: number, margin = 0): void {
    const { shown } = this;
    const [wide, high] = [width + 2 * margin, height + 2 * margin];
    const scale = Math.min(density, largest / Math.max(wide, high));
    const isSame =
      shown?.scale === scale &&
      shown.size[0] === width &&
      shown.size[1] === height &&
      shown.offset?.[0] === -margin &&
      shown.texture.isStraight === this.isStraight;
    if (width * height * scale === 0 || isSame) return;
    shown?.texture.dispose();
    const pixels = { width: Math.ceil(wide * scale), height: Math.ceil(high * scale), data: null };
    const texture = new Texture({ ...pixels, isStraight: this.isStraight });
    this.shown = { texture, at: [0, 0, wide * scale, high * scale], size: [width, height], offset: [-margin, -margin], scale };
  }
}

registerProperties(RenderTargetNode, {
  CoordinateSystem: {
    ...choice('coordinateSystem', ['Local', 'World']),
    set(target: RenderTargetNode, index: number) {
      target.coordinateSystem = index === 1 ? 'World' : 'Local';
      target.game.stage.isStale = true;
    },
  },
});
registerProperties(
  RenderTargetNode,
  {
    Premultiplied: ['BOOL', 'premultiplied'],
    Mode: choice('mode', ['always', 'once']),
    ClearMode: choice('keeps', [false, true]),
    ClearColor: ['COLOR', 'clearColor'],
  },
  (target) => {
    // Nothing else tells that it would look different now.
    if (target.mode === 'always' && !target.keeps) target.repaint();
  },
);
registerMethods(RenderTargetNode, { Invalidate: (target) => target.invalidate(), Clear: (target) => target.clear() });

import { sum } from '../../runtime/numbers.ts';
import { type Gl, isWebGl2 } from './gl.ts';
import { addressModes, magFilters, minFilters, type SamplerDescription, samplers } from './render-states.ts';
import { tableNames, unitNames } from './shaders.ts';
import { type Texture, unsent } from './texture.ts';

interface Copy {
  readonly made: WebGLTexture;
  /** Where it was last bound. */
  unit: number;
  sampler?: SamplerDescription;
  /** Of one that is drawn into. */
  framebuffer?: WebGLFramebuffer;
  /** The same with depth or stencil tests. */
  depth?: WebGLRenderbuffer;
  /** When somebody last needed it, by the clock of `rest`. */
  neededAt?: number;
}

/** 80 MB. */
const manyPixels = 20_000_000;

const isPowerOfTwo = (length: number) => (length & (length - 1)) === 0;

/**
 * Every card with WebGL 2 has as many units and one more, which may belong to the screen before the game. A call reads a few
 * of them; the others keep what the next calls read.
 */
const places = 31;

/** The copies of textures that the graphics card has, and which of them each unit reads. */
export class CardTextures {
  readonly #copies = new Map<Texture, Copy>();
  /** By unit. */
  readonly #bound: (Texture | undefined)[] = [];

  /** By unit, the last of all calls that has read it. The tables' units are always taken. */
  readonly #readBy = new Float64Array(places);
  #calls = 1;
  /** The last call before this frame, and before the one that came before it. */
  #frame = 1;
  #frameBefore = 1;
  /** The one that is drawn into, if it isn't the canvas. */
  #target: Texture | undefined;

  constructor(private readonly gl: Gl) {
    for (let i = 0; i < tableNames.length; i++) this.#readBy[unitNames.length + i] = Infinity;
  }

  has(texture: Texture): boolean {
    return this.#copies.has(texture);
  }

  /** Sends one picture ahead of the frame that shows it. */
  sendNext(): void {
    for (const texture of unsent) return this.bind(texture, 0);
  }

  /** Call it before each frame. */
  begin(): void {
    this.#frameBefore = this.#frame;
    this.#frame = this.#calls;
  }

  /**
   * Call it for a unit that the program knows and the next call doesn't need: cards refuse to draw into a texture that the
   * program could read there.
   */
  release(unit: number): void {
    if (this.#target && this.#bound[unit] === this.#target) this.#empty(unit);
  }

  /** Binds all that a call reads, best of all where it is already. Answers whether one has another place than `units` says, and corrects that. */
  bindAll(textures: readonly (Texture | undefined)[], units: Int32Array): boolean {
    let isMoved = false;
    this.#calls++;
    for (let i = 0; i < units.length; i++) this.release(units[i]!);
    for (const texture of textures) {
      const unit = texture && this.#copies.get(texture)?.unit;
      if (unit !== undefined && this.#bound[unit] === texture) this.#readBy[unit] = this.#calls;
    }
    for (let i = 0; i < textures.length; i++) {
      const texture = textures[i];
      if (!texture) continue;
      const known = this.#copies.get(texture)?.unit;
      const unit = known !== undefined && this.#bound[known] === texture ? known : this.#freeUnit();
      this.#readBy[unit] = this.#calls;
      this.bind(texture, unit);
      if (units[i] === unit) continue;
      units[i] = unit;
      isMoved = true;
    }
    return isMoved;
  }

  /**
   * One that the last frame didn't need. If there is none, the one that was read last: the others come sooner in the next
   * frame, which will mostly read the same in the same order.
   */
  #freeUnit(): number {
    const readBy = this.#readBy;
    let [oldest, latest] = [0, -1];
    for (let unit = 0; unit < places; unit++) {
      if (readBy[unit]! < readBy[oldest]!) oldest = unit;
      if (readBy[unit]! < this.#calls && (latest < 0 || readBy[unit]! > readBy[latest]!)) latest = unit;
    }
    return readBy[oldest]! <= this.#frameBefore ? oldest : latest;
  }

  /** Sends it first, if the card doesn't have it as it is now. */
  bind(texture: Texture, unit: number, sampler: SamplerDescription = samplers.linear): void {
    const { gl } = this;
    const isBound = this.#bound[unit] === texture;
    const known = this.#copies.get(texture);
    if (isBound && !texture.isChanged && known!.sampler === sampler) return;
    gl.activeTexture(gl.TEXTURE0 + unit);
    const copy = known ?? { made: gl.createTexture(), unit };
    if (!isBound) gl.bindTexture(gl.TEXTURE_2D, copy.made);
    this.#bound[unit] = texture;
    copy.unit = unit;
    if (copy.sampler !== sampler) this.#sample(texture, (copy.sampler = sampler));
    if (known && !texture.isChanged) return;
    this.#copies.set(texture, copy);
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
    if (known) texture.update(gl);
    else texture.create(gl);
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, false);
    if (this.#hasLevels(texture)) gl.generateMipmap(gl.TEXTURE_2D);
  }

  /** WebGL 1 repeats a texture, and keeps smaller sizes of it, only if its sides are powers of two. */
  #isRegular({ width, height }: Texture): boolean {
    return isWebGl2(this.gl) || (isPowerOfTwo(width) && isPowerOfTwo(height));
  }
  #hasLevels(texture: Texture): boolean {
    return texture.options.smaller === true && this.#isRegular(texture);
  }

  #sample(texture: Texture, { minFilter, magFilter, addressModeU, addressModeV }: SamplerDescription): void {
    const { gl } = this;
    const flat = minFilter.startsWith('Nearest') ? gl.NEAREST : gl.LINEAR;
    const address = (mode: typeof addressModeU) => gl[addressModes[this.#isRegular(texture) ? mode : 'Clamp']];
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, this.#hasLevels(texture) ? gl[minFilters[minFilter]] : flat);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, gl[magFilters[magFilter]]);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, address(addressModeU));
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, address(addressModeV));
  }

  /** What is drawn from now on goes into this texture. */
  drawInto(texture: Texture, needsDepth: boolean): void {
    const { gl } = this;
    if (!this.has(texture)) this.bind(texture, 0);
    this.#target = texture;
    const copy = this.#copies.get(texture)!;
    const isNew = !copy.framebuffer;
    gl.bindFramebuffer(gl.FRAMEBUFFER, (copy.framebuffer ??= gl.createFramebuffer()));
    if (isNew) gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, copy.made, 0);
    if (!needsDepth || copy.depth) return;
    gl.bindRenderbuffer(gl.RENDERBUFFER, (copy.depth = gl.createRenderbuffer()));
    gl.renderbufferStorage(gl.RENDERBUFFER, gl.DEPTH_STENCIL, texture.width, texture.height);
    gl.framebufferRenderbuffer(gl.FRAMEBUFFER, gl.DEPTH_STENCIL_ATTACHMENT, gl.RENDERBUFFER, copy.depth);
  }

  drawOnCanvas(): void {
    const { gl } = this;
    this.#target = undefined;
    gl.bindFramebuffer(gl.FRAMEBUFFER, null);
  }

  #empty(unit: number): void {
    const { gl } = this;
    this.#readBy[unit] = 0;
    this.#bound[unit] = undefined;
    gl.activeTexture(gl.TEXTURE0 + unit);
    gl.bindTexture(gl.TEXTURE_2D, null);
  }

  /**
   * Deletes those that nobody has needed for a while and that can be sent again: a popup that was just closed may be
   * opened again. When the card has much to hold, they go sooner.
   */
  rest(now: number, isNeeded: (texture: Texture) => boolean): void {
    const idle = new Set<Texture>();
    const pixels = sum([...this.#copies.keys()].map(({ width, height }) => width * height));
    const patience = pixels > manyPixels ? 6000 : 25_000;
    for (const [texture, copy] of this.#copies) {
      const { source } = texture;
      if (isNeeded(texture) || ('data' in source && !source.data)) copy.neededAt = now;
      else if (now - (copy.neededAt ??= now) > patience) idle.add(texture);
    }
    if (idle.size > 0) this.sweep((texture) => idle.has(texture));
  }

  /** Deletes those that aren't needed any more. */
  sweep(isGone: (texture: Texture) => boolean): void {
    for (const [texture, { made, framebuffer, depth }] of this.#copies) {
      if (!isGone(texture)) continue;
      for (let unit; (unit = this.#bound.indexOf(texture)) >= 0;) this.#empty(unit);
      this.gl.deleteTexture(made);
      if (framebuffer) this.gl.deleteFramebuffer(framebuffer);
      if (depth) this.gl.deleteRenderbuffer(depth);
      this.#copies.delete(texture);
    }
  }
}

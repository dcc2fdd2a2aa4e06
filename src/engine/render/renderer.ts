import type { Guest, RenderTargetNode } from '../nodes/render-target.ts';
import { type Color, partsOf, type Size } from '../nodes/values.ts';
import { CardTextures } from './card-textures.ts';
import { applyState, type Gl, isWebGl2, type Surface } from './gl.ts';
import { blends, plainState, type RenderState } from './render-states.ts';
import type { Pass, Run, Stage } from './stage.ts';
import { TableDrawer } from './table-drawer.ts';
import { Texture } from './texture.ts';
import { VertexDrawer } from './vertex-drawer.ts';

/** So often it is looked up which textures rest, in ms. */
const restMs = 4000;

/** Draws a stage on a canvas. Everything it keeps on the graphics card can be made again from the stage. */
export class Renderer {
  #textures!: CardTextures;
  /** Nothing with WebGL 1. */
  #tables: TableDrawer | undefined;
  #vertices!: VertexDrawer;
  /** Who has drawn last. */
  #drawer: TableDrawer | VertexDrawer | undefined;
  #state: RenderState | undefined;
  #clearColor: Color | undefined;
  #canvas: Surface = { units: { width: 1, height: 1 }, pixels: { width: 1, height: 1 }, down: -1 };
  #surface: Surface | undefined;
  /** The canvas has neither depth nor stencil. While a screen needs them, it is drawn here first. */
  #standIn: Texture | undefined;
  #restsAt = 0;

  constructor(
    private readonly gl: Gl,
    private readonly stage: Stage,
    /** What is seen where nothing is drawn. */
    private readonly backdrop: Color = 0xff000000,
  ) {
    this.restore();
  }

  /** Makes everything on the card, at the start and when the card has lost it. */
  restore(): void {
    const { gl, stage } = this;
    gl.pixelStorei(gl.UNPACK_COLORSPACE_CONVERSION_WEBGL, gl.NONE);
    this.#textures = new CardTextures(gl);
    this.#tables = isWebGl2(gl) ? new TableDrawer(gl, stage, this.#textures) : undefined;
    this.#vertices = new VertexDrawer(gl, stage, this.#textures);
    this.#state = this.#surface = this.#clearColor = undefined;
    stage.isNew = stage.isStale = true;
    stage.card++;
  }

  /** The size of the screen in units, and of the canvas in pixels. */
  resize(screen: Size, canvas: Size): void {
    this.#canvas = { units: sizeOf(screen), pixels: sizeOf(canvas), down: -1 };
    this.#dropStandIn();
  }

  /** A picture that is the same as the last one isn't drawn: the screen keeps showing it, and the battery is spared. */
  draw(): void {
    const { stage } = this;
    const isChanged = this.#tables ? this.#tables.send() : stage.tables.map((table) => table.takeChanges()).includes(true);
    if (!isChanged && !stage.isNew && this.#surface === this.#canvas && !stage.passes.some(hasChanged)) return this.#textures.sendNext();
    stage.frameStatistic.reset();
    this.#textures.begin();
    const now = performance.now();
    if (stage.isNew || now > this.#restsAt) this.#tidy(now);
    for (const { target, runs } of stage.passes) {
      const { passes } = stage.frameStatistic;
      const began = passes ? performance.now() : 0;
      if (target) this.#drawTarget(target, runs);
      else this.#drawScreen(runs);
      passes?.push({ name: target ? `target ${target.id}` : 'screen', ms: performance.now() - began });
    }
  }

  /** Textures that nobody shows any more leave the card. */
  #tidy(now: number): void {
    const { stage } = this;
    const isRead = (texture: Texture) => stage.runs.some((run) => reads(run, texture));
    if (stage.isNew) this.#textures.sweep((texture) => texture.isDisposed && !isRead(texture));
    stage.isNew = false;
    if (now <= this.#restsAt) return;
    this.#restsAt = now + restMs;
    this.#textures.rest(now, isRead);
  }

  /** Gives the textures back to the card. */
  dispose(): void {
    this.#dropStandIn();
    this.#textures.sweep(() => true);
  }

  #drawScreen(runs: readonly Run[]): void {
    const canvas = this.#canvas;
    const isTested = runs.some(needsDepth);
    if (isTested) this.#drawInto((this.#standIn ??= new Texture({ ...canvas.pixels, data: null })), canvas.units, this.backdrop, runs);
    else if (this.#standIn) this.#dropStandIn();
    this.#aimAt(canvas);
    this.#clear(this.backdrop);
    if (isTested) this.#use(this.#vertices).copy(this.#standIn!);
    else for (const run of runs) this.#run(run);
  }

  #dropStandIn(): void {
    this.#standIn?.dispose();
    this.#standIn = undefined;
  }

  #drawTarget(target: RenderTargetNode, runs: readonly Run[]): void {
    const { shown, isInvalid, clearFrame } = target;
    target.isInvalid = target.clearFrame = false;
    if (!shown) return;
    const { texture, scale } = shown;
    const isEmpty = !this.#textures.has(texture);
    if (target.mode === 'once' && !isInvalid && !isEmpty) return;
    const units = { width: texture.width / scale, height: texture.height / scale };
    this.#drawInto(texture, units, isEmpty || clearFrame || !target.keeps ? target.clearColor : undefined, runs, target.guest);
  }

  #drawInto(texture: Texture, units: Size, clearColor: Color | undefined, runs: readonly Run[], guest?: Guest): void {
    const { gl } = this;
    const isTested = runs.some(needsDepth);
    this.#textures.drawInto(texture, isTested);
    this.#aimAt({ units, pixels: texture, down: 1 });
    this.#clear(clearColor, isTested ? gl.DEPTH_BUFFER_BIT | gl.STENCIL_BUFFER_BIT : 0);
    for (const run of runs) this.#run(run);
    if (guest) this.#lend(guest);
  }

  /** What a guest may leave changed is set anew after it. */
  #lend(guest: Guest): void {
    guest.draw(this.gl);
    this.#state = this.#surface = this.#clearColor = this.#drawer = undefined;
  }

  #aimAt(surface: Surface): void {
    if (surface === this.#surface) return;
    const { gl } = this;
    const { width, height } = surface.pixels;
    const before = this.#surface?.pixels;
    this.#surface = surface;
    if (surface === this.#canvas) this.#textures.drawOnCanvas();
    if (width !== before?.width || height !== before.height) gl.viewport(0, 0, width, height);
  }

  /** Without a colour, what has been drawn stays. */
  #clear(color: Color | undefined, more = 0): void {
    const { gl } = this;
    this.#apply(plainState); // another might keep parts from being written
    if (color === undefined) return void (more && gl.clear(more));
    if (color !== this.#clearColor) gl.clearColor(...partsOf((this.#clearColor = color)));
    gl.clear(gl.COLOR_BUFFER_BIT | more);
  }

  #apply(state: RenderState): void {
    if (state !== this.#state) applyState(this.gl, state, this.#state, this.#surface!);
    this.#state = state;
  }

  #use<D extends TableDrawer | VertexDrawer>(drawer: D): D {
    if (drawer !== this.#drawer) drawer.begin();
    this.#drawer = drawer;
    drawer.surface = this.#surface!;
    return drawer;
  }

  #run(listed: Run): void {
    const run = this.stage.debugWireFrame ? { ...listed, state: counting, isRare: true } : listed;
    this.#apply(run.state);
    if (this.#tables && !run.isRare) return this.#use(this.#tables).draw(run);
    // Also what has faded away is sent, or it would count as changed for ever.
    for (const texture of run.textures) if (texture?.isChanged) this.#textures.bind(texture, 0);
    this.#use(this.#vertices).draw(run);
  }
}

/** Every pixel that is drawn adds the same light, whatever it shows. */
const counting: RenderState = {
  ...plainState,
  blend: blends.add,
  textureFunction: 'Add',
  shading: { source: 'vec4 shade(vec2 at) { return vec4(.1); }', values: [] },
};

const needsDepth = ({ state: { depthStencil } }: Run) => depthStencil.depthEnable || depthStencil.stencilEnable;
const reads = ({ textures }: Run, texture: Texture) => textures.some((one) => one === texture || one?.alphas === texture);

/** Whether a pass would look different although no table has changed. */
const hasChanged = ({ target, runs }: Pass): boolean =>
  target?.isInvalid || (target?.mode !== 'once' && runs.some(({ textures }) => textures.some((texture) => texture?.isChanged)));

const sizeOf = ({ width, height }: Size): Size => ({ width, height });

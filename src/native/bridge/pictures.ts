import { type CanvasText, host, type HostGl, type HostResource, type MeasuredText, ResourceType } from '../api.ts';
import { HTMLElement } from './elements.ts';
import { Event } from './events.ts';

const pause = 50; // ms at least before anybody hears how it went
const largest = 2048; // px

interface Size {
  readonly width: number;
  readonly height: number;
}

/** A picture in the app's cache. */
export class HTMLImageElement extends HTMLElement {
  readonly type = ResourceType.IMAGE;
  readonly decoding = 'sync';
  readonly x = 0;
  readonly y = 0;
  width = 0;
  height = 0;
  crossOrigin = '';
  complete = false;
  #address = '';
  #isLoaded = false;

  get naturalWidth(): number {
    return this.width;
  }
  get naturalHeight(): number {
    return this.height;
  }

  get src(): string {
    return this.#address;
  }
  set src(address: string) {
    this.#address = address;
    this.complete = this.#isLoaded = false;
    if (!address) return;
    const known = inlined.find(({ has }) => address.includes(has));
    const end = (size?: Size) => setTimeout(() => address === this.#address && this.#end(size), pause);
    if (known) end(known.size);
    else host.__native!.preloadResource(address, this.type, (status) => end(status === 200 ? this.getDimensions() : undefined));
  }
  override removeAttribute(name: string): void {
    if (name !== 'src') return;
    this.#address = '';
    if (!this.#isLoaded) this.#end();
  }

  /** A file may say its size in its name, as `tower.w256xh128.png` does; else the app knows it. */
  getDimensions(): Size | undefined {
    const [, width, height] = /\.w0*([1-9]\d*)xh0*([1-9]\d*)\./.exec(this.#address) ?? [];
    if (width && height) return { width: Number(width), height: Number(height) };
    const image = host.__native!.openResource(this.#address, this.type) as HostResource | undefined;
    return image?.width && image.height ? { width: image.width, height: image.height } : undefined;
  }

  #end(size?: Size): void {
    this.complete = true;
    this.#isLoaded = size !== undefined;
    if (size) Object.assign(this, { width: size.width, height: size.height, id: this.#address });
    const event = new Event(size ? 'load' : 'error');
    this[`on${event.type as 'load' | 'error'}`]?.(event);
    this.dispatchEvent(event);
  }
}

/** Scripts try with such pictures which formats a device knows. */
const inlined: readonly { readonly has: string; readonly size?: Size }[] = [
  { has: 'data:image/webp', size: { width: 1, height: 1 } },
  { has: 'image/png;base64', size: { width: 8, height: 8 } },
  { has: 'data:image/jp2' },
  { has: 'data:image/avif' },
];

/** Draws everything that is seen. Whoever asks a canvas for WebGL gets this. */
export const gl: HostGl = host.__isSupportWebGL2
  ? new host.WebGL2RenderingContext()
  : new host.WebGLRenderingContext({ width: 0, height: 0 });
gl.getContextAttributes ??= () => ({
  alpha: true,
  antialias: true,
  depth: true,
  desynchronized: false,
  failIfMajorPerformanceCaveat: false,
  powerPreference: 'default',
  premultipliedAlpha: true,
  preserveDrawingBuffer: false,
  stencil: true,
  xrCompatible: false,
});

/** Numbers the canvases; the app keeps a surface for each. */
let canvases = 0;

export class HTMLCanvasElement extends HTMLElement {
  readonly _id = ++canvases;
  readonly type = 10;
  readonly #pen = new Canvas2dContext(this._id);

  get width(): number {
    return this.#pen.width;
  }
  set width(width: number) {
    this.#pen.resize({ width: Math.min(width, largest) });
  }
  get height(): number {
    return this.#pen.height;
  }
  set height(height: number) {
    this.#pen.resize({ height: Math.min(height, largest) });
  }
  getContext(type: string): HostGl | Canvas2dContext {
    return type === 'webgl' || type === 'webgl2' ? gl : this.#pen;
  }
}

/** Draws texts with a font file, and nothing else. How they look beyond that is up to the app. */
export class Canvas2dContext {
  width = 0;
  height = 0;
  /** The address of the font file. */
  fontUrl = '';
  fillStyle = '';
  strokeStyle = '';
  globalCompositeOperation = '';
  globalAlpha = 1;
  textBaseline = '';
  lineWidth = 0;
  lineCap = '';
  lineJoin = '';
  miterLimit = 0;
  shadowColor = '';
  shadowBlur = 0;
  shadowOffsetX = 0;
  shadowOffsetY = 0;
  #font = '';
  #size = 0;
  #scale: readonly [x: number, y: number] = [0, 0];
  #isOutdated = false;

  constructor(private readonly canvas: number) {}

  get imageSmoothingEnabled(): boolean {
    return false;
  }
  set imageSmoothingEnabled(_: boolean) {}

  /** "bold 32px Roboto": only the size counts. */
  get font(): string {
    return this.#font;
  }
  set font(font: string) {
    this.#font = font;
    this.#size = Number.parseInt(font.split(' ')[1] ?? '', 10);
    if (Number.isNaN(this.#size)) this.#size = 10;
  }

  resize(size: Partial<Size>): void {
    Object.assign(this, size);
    this.#isOutdated = true;
  }
  scale(x: number, y: number): void {
    this.#scale = [x, y];
  }
  fillText(text: string, x: number, y: number): void {
    this.#renew();
    if (this.fontUrl) host.__canvasFillText(...this.#placed(text, x, y));
  }
  strokeText(text: string, x: number, y: number): void {
    this.#renew();
    host.__canvasStrokeText(...this.#placed(text, x, y));
  }
  measureText(text: string): MeasuredText {
    return host.__canvasMeasureText(text, this.fontUrl, this.#size);
  }

  clearRect(): void {}
  fillRect(): void {}
  drawImage(): void {}
  focus(): void {}

  /** Gives the canvas its new size, and with it an empty surface. */
  #renew(): void {
    if (!this.#isOutdated) return;
    this.#isOutdated = false;
    this.#scale = [1, 1];
    host.__canvasReset(this.canvas, this.width, this.height);
  }
  #placed(text: string, x: number, y: number): CanvasText {
    return [this.canvas, text, this.fontUrl, this.#size, ...this.#scale, x, y];
  }
}

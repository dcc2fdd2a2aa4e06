import { loadImage } from '../../native/resources.ts';
import { Category, logger } from '../../runtime/log.ts';
import { type AssetsManifest, findAsset } from './manifest.ts';
import { assetIdOf, builtInPictures, type Picture } from './pictures.ts';
import { type Quad, Renderer } from './renderer.ts';

const log = logger('Preloader', Category.INIT);

/** Units of the shorter side of every screen. */
const short = 480;
/** Units of the width of a window on a desk, whatever its shape. */
const deskWidth = (16 * short) / 9;
/** Pictures have this many pixels for a unit, so that they stay sharp on good screens. */
const fineness = 2;
/** Units: a thumb trembles this much without meaning to scroll. */
const tapSlack = 2;
const swelling = 1.1;

export interface Point {
  readonly x: number;
  readonly y: number;
}
export interface Size {
  readonly width: number;
  readonly height: number;
}

/** Something on a screen, in units from the top left corner. */
export interface Item {
  /** Without one it is only there to be touched. */
  readonly picture?: Picture | undefined;
  readonly x: number;
  readonly y: number;
  /** Which of its points lies there: 0, 0 is its top left corner. By default its middle. */
  readonly anchor?: readonly [x: number, y: number];
  /** With one of them the picture keeps its shape, without any it has its own size. */
  readonly width?: number;
  readonly height?: number;
  readonly tap?: (() => void) | undefined;
  readonly whilePressed?: Picture;
  /** It may turn into this one, which is therefore loaded with it. */
  readonly becomes?: Picture;
  /**
   * Called while a finger moves that has come down here or on what lies above: so far from where it began. Gives how many
   * units something has moved with it since then.
   */
  readonly drag?: (way: Point, isNew: boolean) => number;
  /** The screen can do without its picture: apps that were made for another version of the game may not have it. */
  readonly isExtra?: boolean;
  /** It takes no touches from what lies below. */
  readonly isLoose?: boolean;
  /** Beyond these heights it is neither seen nor touched; it fades in over `length`. */
  readonly window?: { readonly top: number; readonly bottom: number; readonly length: number };
}

/** What a screen consists of, from the lowest to the uppermost. Asked for every frame, so it simply follows what changes. */
export type Layer = (screen: Size, sizeOf: (picture: Picture) => Size) => readonly Item[];

/** A finger on the screen. */
interface Press {
  readonly from: Point;
  readonly item: Item;
  readonly drag: Item['drag'];
  /** Until it has dragged something, or left the item. */
  isTap: boolean;
}

/** Shows pictures before the game is there: some layers, and in front of them others for a while. */
export class Display {
  language: string;
  /** Until it has come, there are only the built-in pictures. */
  manifest: AssetsManifest = {};
  #layers: readonly Layer[] = [];
  #front: readonly Layer[] = [];
  readonly #adopted = new Map<Picture, string>();
  /** By address. */
  readonly #images = new Map<string, Promise<HTMLImageElement>>();
  readonly #loaded = new Map<string, HTMLImageElement>();
  readonly #renderer: Renderer;
  #press: Press | undefined;

  constructor(
    private readonly canvas: HTMLCanvasElement,
    private readonly setup: { readonly defaultLanguage: string; readonly isDesk?: boolean },
  ) {
    this.language = setup.defaultLanguage;
    this.#renderer = new Renderer(canvas);
    for (const [type, listener] of Object.entries(this.#listeners)) canvas.addEventListener(type, listener as EventListener);
  }

  /** Takes a picture from an address that no manifest knows, once it is there. */
  async adopt(picture: Picture, address: string): Promise<void> {
    await this.#fetch(address);
    this.#adopted.set(picture, address);
  }

  has(picture: Picture): boolean {
    return this.#addressOf(picture) !== undefined;
  }

  get screen(): Size {
    const { width, height } = this.canvas;
    return { width: width / this.#scale, height: height / this.#scale };
  }
  get #scale(): number {
    const { width, height } = this.canvas;
    return this.setup.isDesk && width >= height ? Math.min(width / deskWidth, height / short) : Math.min(width, height) / short;
  }

  /** Loads the pictures of these layers in the language. It fails when one of them can't be had. */
  async prepare(layers: readonly Layer[], language = this.language): Promise<void> {
    const loading = this.#itemsOf(layers).flatMap(({ picture, whilePressed, becomes, isExtra }) =>
      [picture ?? [], whilePressed ?? [], becomes ?? []]
        .flat()
        .map((picture) => this.#load(picture, language).catch((error: unknown) => (isExtra ? undefined : Promise.reject(error)))),
    );
    await Promise.all(loading);
  }

  show(layers: readonly Layer[]): void {
    this.#layers = layers;
    this.#press = undefined;
    this.#renderer.keepOnly(new Set(this.#itemsOf(this.#all).flatMap(({ picture }) => (picture && this.#imageOf(picture)) ?? [])));
  }
  cover(layers: readonly Layer[]): void {
    this.#front = layers;
    this.show(this.#layers);
  }

  draw(): void {
    const { width, height } = this.screen;
    const quads = this.#itemsOf(this.#all).flatMap((item): Quad[] => {
      const isPressed = item.tap && this.#press?.isTap && this.#press.item.picture === item.picture;
      const image = item.picture && this.#imageOf((isPressed && item.whilePressed) || item.picture);
      if (!image) return [];
      const [left, top, right, bottom] = this.#boxOf(item, isPressed ? swelling : 1);
      const window = item.window && ([item.window.top / height, item.window.bottom / height, item.window.length / height] as const);
      return [{ image, box: [left / width, top / height, (right - left) / width, (bottom - top) / height], window }];
    });
    this.#renderer.draw(quads);
  }

  /** The middle of a picture on the screen, in the pixels of the page. */
  placeOf(picture: Picture): Point | undefined {
    const item = this.#itemsOf(this.#all).findLast((item) => item.picture === picture);
    if (!item) return undefined;
    const [left, top, right, bottom] = this.#boxOf(item);
    const scale = this.canvas.getBoundingClientRect().width / this.screen.width / 2;
    return { x: (left + right) * scale, y: (top + bottom) * scale };
  }

  dispose(): void {
    for (const [type, listener] of Object.entries(this.#listeners)) this.canvas.removeEventListener(type, listener as EventListener);
    this.#renderer.dispose();
    this.#images.clear();
    this.#loaded.clear();
  }

  get #all(): readonly Layer[] {
    return [...this.#layers, ...this.#front];
  }
  #itemsOf(layers: readonly Layer[]): Item[] {
    return layers.flatMap((layer) => layer(this.screen, (picture) => this.#sizeOf(picture)));
  }
  #sizeOf(picture: Picture): Size {
    const { width = 0, height = 0 } = this.#imageOf(picture) ?? {};
    return { width: width / fineness, height: height / fineness };
  }
  #boxOf({ picture, x, y, anchor: [ax, ay] = [0.5, 0.5], ...wanted }: Item, scale = 1): [number, number, number, number] {
    const own = picture ? this.#sizeOf(picture) : { width: 0, height: 0 };
    const width = scale * (wanted.width ?? (wanted.height === undefined ? own.width : (own.width * wanted.height) / own.height));
    const height = scale * (wanted.height ?? (wanted.width === undefined ? own.height : (own.height * wanted.width) / own.width));
    return [x - ax * width, y - ay * height, x + (1 - ax) * width, y + (1 - ay) * height];
  }

  #imageOf(picture: Picture): HTMLImageElement | undefined {
    const address = this.#addressOf(picture);
    if (!address) return undefined;
    if (!this.#images.has(address)) this.#load(picture).catch(() => {}); // told when it failed
    return this.#loaded.get(address);
  }
  #addressOf(picture: Picture, language = this.language): string | undefined {
    const id = assetIdOf(picture);
    const own = this.#adopted.get(picture) ?? findAsset(this.manifest, id, language, this.setup.defaultLanguage) ?? builtInPictures[id];
    return own ?? (picture === 'login-upright' ? this.#addressOf('login', language) : undefined);
  }
  /** Better words in the default language than none. */
  async #load(picture: Picture, language = this.language): Promise<void> {
    const [id, { defaultLanguage }] = [assetIdOf(picture), this.setup];
    const [address, usual] = [this.#addressOf(picture, language), this.#addressOf(picture, defaultLanguage)];
    if (!address || !usual) throw new Error(`Unable to find asset URI by asset ID "${id}"`);
    if (this.manifest[language] && this.manifest[defaultLanguage]?.[id] && !findAsset(this.manifest, id, language))
      log.info(`asset "${id}" is not presented in "${language}" dynamic collection. Using "${defaultLanguage}" analogue instead.`);
    await this.#fetch(address).catch(async (error: unknown) => {
      if (address === usual) throw error;
      log.error(`[ImageRepository] Reloading of "${id}" failed. Switching to default "${defaultLanguage}".`, error);
      this.#loaded.set(address, await this.#fetch(usual));
    });
  }
  #fetch(address: string): Promise<HTMLImageElement> {
    const known = this.#images.get(address);
    if (known) return known;
    const loading = loadImage(address).then(
      (image) => (this.#loaded.set(address, image), image),
      (error: unknown) => {
        log.error('Something is missing on the screen', error);
        throw error;
      },
    );
    this.#images.set(address, loading);
    return loading;
  }

  /** One finger, or the mouse. */
  readonly #listeners = {
    mousedown: (event: MouseEvent) => {
      const from = this.#pointOf(event);
      const touched = this.#itemsOf(this.#all).filter((item) => this.#isIn(from, item));
      const item = touched.findLast(({ isLoose }) => !isLoose);
      this.#press = item && { from, item, drag: touched.findLast(({ drag }) => drag)?.drag, isTap: true };
      this.#press?.drag?.({ x: 0, y: 0 }, true);
    },
    mousemove: (event: MouseEvent) => this.#moved(this.#pointOf(event)),
    mouseup: (event: MouseEvent) => {
      this.#moved(this.#pointOf(event));
      const press = this.#press;
      this.#press = undefined;
      if (press?.isTap) press.item.tap?.();
    },
    mouseout: () => (this.#press = undefined),
  };

  #moved(point: Point): void {
    const press = this.#press;
    if (!press) return;
    const way = { x: point.x - press.from.x, y: point.y - press.from.y };
    const moved = press.drag?.(way, false) ?? 0;
    if (Math.abs(moved) > tapSlack || !this.#isIn(point, press.item)) press.isTap = false;
  }
  #isIn({ x, y }: Point, item: Item): boolean {
    const [left, top, right, bottom] = this.#boxOf(item);
    const { window = { top, bottom } } = item;
    return x >= left && x <= right && y >= Math.max(top, window.top) && y <= Math.min(bottom, window.bottom);
  }
  #pointOf({ clientX, clientY }: MouseEvent): Point {
    const { left, top, width } = this.canvas.getBoundingClientRect();
    const scale = this.screen.width / width;
    return { x: (clientX - left) * scale, y: (clientY - top) * scale };
  }
}

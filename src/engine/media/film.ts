import { withoutQuery } from '../../runtime/base/uri.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Signal } from '../../runtime/signal.ts';
import { type Picture, pictureOf, sizeOf, Texture, type TextureSource } from '../render/texture.ts';
import type { VideoPlayer } from './video-formats.ts';
import { canReadFrames, listed, resolveVideoPlay, type Trouble } from './video-steps.ts';

const log = logger('Video', Category.RESOURCES);

/** How often a video is asked for before it counts as lost. */
const attempts = 3;
/** How ready a video element is that can show its picture. */
const HAS_FRAME = 2;

/** How somebody wants it to play. */
export interface Viewer {
  readonly playing: boolean;
  readonly loop: boolean;
  readonly playbackRate: number;
  /** With all that lies around it. */
  readonly loudness: number;
}

/** Colour and alpha may lie side by side. The columns in which the two halves run into each other are left out. */
export function pictureOfFrame(source: TextureSource, isMerged: boolean): Picture {
  const texture = new Texture(source);
  return pictureOf(texture, isMerged ? [1, 0, texture.width / 2 - 2, texture.height] : undefined);
}

/** One video that is being decoded, for all who show it. It plays while any of them wants that, and as the first of those does. */
export class Film {
  /** Its first frame has come. Without a `picture`, the game may not read its frames. */
  readonly arrived = new Signal();
  readonly ended = new Signal();
  readonly failed = new Signal<string | undefined>();
  readonly viewers = new Set<Viewer>();
  picture: Picture | undefined;
  hasArrived = false;
  /** The game is paused. */
  isHeld = false;
  #driver: Viewer | undefined;
  #shownAt = -1;
  #isDisposed = false;

  constructor(
    readonly element: VideoPlayer,
    address: string,
    private readonly isMerged: () => boolean,
    /** A stream's server may not allow the game to read it: the last attempt doesn't ask for that. */
    isStream = false,
  ) {
    Object.assign(element, { crossOrigin: 'anonymous', playsInline: true, preload: 'auto' });
    // One that is sent elsewhere while it loads has its picture only when it gets there.
    for (const event of ['loadeddata', 'resize', 'seeked']) element.addEventListener(event, () => this.#arrive());
    element.addEventListener('ended', () => this.ended.emit());
    let left = attempts;
    const load = () => {
      if (this.#isDisposed) return;
      if (left-- === 0) return this.failed.emit(element.error?.message);
      if (left === 0 && isStream) element.crossOrigin = null;
      element.src = address;
      if (this.#driver) void this.#start();
    };
    element.addEventListener('error', (event) => {
      if (left >= 0 && !this.#isDisposed) this.#report((element.error ?? event) as Trouble, address);
      load();
    });
    load();
  }

  #report({ id, code, name, message }: Trouble, address: string): void {
    log.error(
      `VideoElement \`${withoutQuery(this.element.currentSrc || address)}\` contains an error: ${listed({ id, code, name, message })}`,
    );
    if (name === 'AbortError' || name === 'NotAllowedError') this.element.muted = this.#mustBeMuted = true;
  }

  #arrive(): void {
    const { element } = this;
    // A stream may begin with its sound. The event "resize" tells of its first picture, but can come before that is there.
    const isMissing = element.videoWidth === 0 || element.readyState < HAS_FRAME;
    if (this.hasArrived || this.#isDisposed || isMissing) return;
    this.hasArrived = true;
    if (element.currentFrame || canReadFrames(element)) this.picture = pictureOfFrame(element.currentFrame?.() ?? element, this.isMerged());
    else globalThis.SentryProxy?.captureMessage(`videoInsecure: Cannot get video frame texture: '${element.currentSrc}'`);
    this.arrived.emit();
  }

  get isPlaying(): boolean {
    return this.#driver !== undefined;
  }

  /** Brings the element in line with what its viewers want. */
  tune(): void {
    const { element, viewers } = this;
    const before = this.#driver;
    const driver = (this.#driver = this.isHeld
      ? undefined
      : before?.playing && viewers.has(before)
        ? before
        : [...viewers].find(({ playing }) => playing));
    if (!driver) return void (before && element.pause());
    Object.assign(element, { loop: driver.loop, playbackRate: driver.playbackRate, volume: Math.min(1, driver.loudness) });
    if (!before || driver.loudness === 0 || !this.#mustBeMuted) element.muted = driver.loudness === 0;
    if (!before) void this.#start();
  }
  #mustBeMuted = false;

  async #start(): Promise<void> {
    const { element } = this;
    // Any other refusal means that it was stopped meanwhile, or can't be loaded and is asked for again.
    if ((await resolveVideoPlay(element)) !== 'NotAllowedError' || !this.#driver) return;
    if (element.muted) return this.failed.emit('the browser does not allow it');
    element.muted = this.#mustBeMuted = true; // all that browsers allow before the first touch
    await this.#start();
  }

  /** Called in every frame by all who show it. */
  refresh(): Picture | undefined {
    const { element, picture } = this;
    if (!picture || element.currentTime === this.#shownAt || element.seeking) return picture;
    this.#shownAt = element.currentTime;
    const frame = element.currentFrame?.() ?? element;
    const { width, height } = sizeOf(frame);
    if (width === picture.texture.width && height === picture.texture.height) picture.texture.changed();
    else if (width > 0) this.#resize(picture, frame);
    return this.picture;
  }
  /** Streams get finer and coarser with the network. What is seen keeps its size. */
  #resize({ texture, size }: Picture, frame: TextureSource): void {
    texture.dispose();
    const picture = pictureOfFrame(frame, this.isMerged());
    this.picture = { ...picture, size, scale: picture.size[0] / size[0] };
  }

  dispose(): void {
    this.#isDisposed = true;
    this.picture?.texture.dispose();
    this.element.removeAttribute('src');
    this.element.load(); // gives back what it has decoded
  }
}

import { Category, logger } from '../../runtime/log.ts';
import { Signal } from '../../runtime/signal.ts';
import type { VideoEntry, VideoFormat } from '../content/package.ts';
import type { Game } from '../game/game.ts';
import { assetName, registerMethods, registerProperties } from '../nodes/properties.ts';
import { SpriteNode } from '../nodes/sprite.ts';
import { pictureOf, Texture, type TextureSource } from '../render/texture.ts';

const log = logger('Video', Category.RESOURCES);

/** Safari plays WebM too, but without its transparency. */
const isSafari = () => /^((?!chrom|android).)*safari/i.test(navigator.userAgent);
const hevc = 'video/mp4; codecs="hvc1"';
/** The best first. */
const formats: Readonly<Record<VideoFormat, string>> = {
  'video/webm': 'video/webm',
  'video/hevc': hevc,
  'video/merged-webm': 'video/webm',
  'video/merged-hevc': hevc,
  'video/mp4': 'video/mp4',
};

/** The format that this device shows best. */
export function playable(
  urls: VideoEntry['urls'],
  film: Pick<HTMLVideoElement, 'canPlayType'>,
  losesAlpha: boolean,
): VideoFormat | undefined {
  const possible = (Object.keys(formats) as VideoFormat[]).filter((format) => urls[format] && film.canPlayType(formats[format]));
  return possible.find((format) => !losesAlpha || format !== 'video/webm') ?? possible[0];
}

/** How often a video is asked for before it counts as lost. */
const attempts = 3;
/** How ready a video element is. */
const [HAS_FRAME, HAS_NEXT_FRAME] = [2, 3];

/** Shows a video, stretched to the node's box. It is loaded when `source` is set, and keeps to the loudness and pauses of the game. */
export class VideoNode extends SpriteNode {
  /** The last frame has been reached. A video that loops never gets there. */
  readonly ended = new Signal();
  /** It won't play. Whoever waits for its end should go on; its still picture stays. */
  readonly failed = new Signal();
  loop = false;
  /** Colour and alpha lie side by side in its frames. Packages know it of their videos; say it for an address. */
  isMerged = false;
  #source = '';
  #film: HTMLVideoElement | undefined;
  #volume = 1;
  #isPlaying = false;

  constructor(game: Game) {
    super(game);
    this.life.on(game.sounds.changed, () => this.#tune());
    this.life.on(game.paused, () => this.#film?.pause());
    this.life.on(game.resumed, () => this.#isPlaying && this.#start());
    this.life.own(() => this.#drop());
  }

  /** The name of a video in an open package, or an address on the web. */
  get source(): string {
    return this.#source;
  }
  set source(source: string) {
    this.#drop();
    this.#source = source;
    if (source) this.#load(source);
  }

  #load(source: string): void {
    const film = document.createElement('video');
    this.#film = film;
    Object.assign(film, { crossOrigin: 'anonymous', playsInline: true, preload: 'auto' });
    film.addEventListener('loadeddata', () => this.#run(film));
    film.addEventListener('ended', () => {
      this.#isPlaying = false;
      this.ended.emit();
    });
    this.#tune();
    const address = /^(https?|blob):/.test(source) ? source : this.#packed(source, film);
    if (!address) return void this.game.nextFrame(() => this.#fail(film, 'this device plays none of its formats'));
    let left = attempts;
    const load = () => {
      if (film !== this.#film) return;
      if (left-- === 0) return this.#fail(film, film.error?.message);
      film.src = address;
      if (this.#isPlaying) void this.#start();
    };
    film.addEventListener('error', load);
    load();
  }

  get volume(): number {
    return this.#volume;
  }
  set volume(volume: number) {
    this.#volume = volume;
    this.#tune();
  }

  /** It plays, or will as soon as it has come. Switched off, it waits where it is. */
  get playing(): boolean {
    return this.#isPlaying;
  }
  set playing(isWanted: boolean) {
    this.#isPlaying = isWanted;
    if (isWanted) void this.#start();
    else this.#film?.pause();
  }

  /** It should play, but waits for the network. */
  get buffering(): boolean {
    return this.#isPlaying && this.#film !== undefined && this.#film.readyState < HAS_NEXT_FRAME;
  }
  /** Back to the first frame, where it waits. */
  reset(): void {
    this.playing = false;
    if (this.#film) this.#film.currentTime = 0;
  }

  /** Where the video lies. Its still picture is shown until it has come, and for good where it can't be played. */
  #packed(name: string, film: HTMLVideoElement): string | undefined {
    const { content } = this.game;
    const { urls, folder, firstFrame } = this.assets.asset('video', name);
    const showStill = async (file: string) => {
      const still = await content.downloads.picture(`${folder}/${file}`);
      if (this.#film === film && film.readyState < HAS_FRAME) this.#show(still, false);
    };
    if (firstFrame) showStill(firstFrame).catch((error) => log.warn(`"${name}" has no still picture`, error));
    const format = playable(urls, film, isSafari());
    this.isMerged = format?.includes('merged') ?? false;
    return format && `${folder}/${urls[format]}`;
  }

  async #start(): Promise<void> {
    const film = this.#film;
    if (!film?.src || this.game.isPaused) return;
    film.loop = this.loop;
    try {
      await film.play();
    } catch (error) {
      // Any other refusal means that it was stopped meanwhile, or can't be loaded and is asked for again.
      if ((error as Error).name !== 'NotAllowedError' || !this.#isPlaying) return;
      if (film.muted) return this.#fail(film, (error as Error).message);
      film.muted = true; // all that browsers allow before the first touch
      await this.#start();
    }
  }

  #fail(film: HTMLVideoElement, why: string | undefined): void {
    if (film !== this.#film) return;
    log.warn(`The video "${this.#source}" can't be shown: ${why}`);
    this.#isPlaying = false;
    this.failed.emit();
  }

  #run(film: HTMLVideoElement): void {
    this.#show(film, this.isMerged);
    let shown = film.currentTime;
    this.animate(() => {
      if (film === this.#film && film.currentTime !== shown) this.shown!.texture.changed();
      shown = film.currentTime;
      return film !== this.#film;
    });
  }

  #show(source: TextureSource, hasAlphaBeside: boolean): void {
    this.shown?.texture.dispose();
    const texture = new Texture(source);
    this.refine({ hasAlphaBeside });
    // Without the columns in which the two halves run into each other.
    this.shown = pictureOf(texture, hasAlphaBeside ? [1, 0, texture.width / 2 - 2, texture.height] : undefined);
  }

  #tune(): void {
    if (this.#film) this.#film.volume = this.#volume * this.game.sounds.volumeOf('video');
    if (this.#film) this.#film.muted = this.game.sounds.isMuted;
  }

  #drop(): void {
    this.shown?.texture.dispose();
    this.#film?.removeAttribute('src');
    this.#film?.load(); // gives back what it has decoded
    this.#film = this.shown = undefined;
  }
}

registerProperties(VideoNode, {
  Loop: ['BOOL', 'loop'],
  Volume: ['FLOAT', 'volume'],
  VideoName: { ...assetName((node, name) => (node.source = name)), turn: 1 },
  Playing: { type: 'BOOL', turn: 2, get: ({ playing }) => playing, set: (node, playing) => void (node.playing = playing) },
});
registerMethods(VideoNode, { Play: (node) => void (node.playing = true), Stop: (node) => void (node.playing = false) });

import { Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Signal } from '../../runtime/signal.ts';
import { concatPaths } from '../content/manifest.ts';
import type { Game } from '../game/game.ts';
import { assetName, registerMethods, registerProperties } from '../nodes/properties.ts';
import { SpriteNode } from '../nodes/sprite.ts';
import type { Size } from '../nodes/values.ts';
import { altOutputFor } from './alt-video-output.ts';
import { Film, pictureOfFrame, type Viewer } from './film.ts';
import { type Audible, volumeAround } from './sound-node.ts';
import { type AutoplayMode, firstFrameOf, isSafari, bestFormat, wasmDecoderFor } from './video-formats.ts';
import { isBuffering, predecodeVideoData, seekVideo } from './video-steps.ts';

const log = logger('Video', Category.RESOURCES);

/** The videos of packages that are shown at the moment, by their address. */
const films = new Map<string, Film>();

/** Streams don't tell theirs. */
const usualFrameRate = 60;

/**
 * Shows a video, stretched to the node's box. It is loaded when `source` is set, and keeps to the loudness and pauses of
 * the game. Nodes that show the same video of a package show the same frame of it.
 */
export class VideoNode extends SpriteNode implements Viewer, Audible {
  /** The last frame has been reached. A video that loops never gets there. */
  readonly ended = new Signal();
  /** It won't play. Whoever waits for its end should go on; its still picture stays. */
  readonly failed = new Signal();
  /** The game may not read the frames of its stream, so an element of the page shows them. */
  readonly altOutputUsed = new Signal();
  readonly subtitlesOnLoaded = new Signal();
  /** The words that belong to this moment; none between them. */
  readonly subtitleChanged = new Signal<string>();
  /** While it plays, call `tune` after changing one of these two. */
  loop = false;
  playbackRate = 1;
  // These three count for the next `source`.
  /** Colour and alpha lie side by side in its frames. Packages know it of their videos; say it for an address. */
  isMerged = false;
  autoplay: AutoplayMode = 'OFF';
  /** A WebVTT file, for an address. */
  subtitles: { readonly url: string; readonly language: string } | undefined;

  #source = '';
  #film: Film | undefined;
  /** Owns what belongs to the source. */
  #showing: Life | undefined;
  #frameRate = usualFrameRate;
  #volume = 1;
  #isPlaying = false;

  constructor(game: Game) {
    super(game);
    for (const change of [game.sounds.changed, game.paused, game.resumed]) this.life.on(change, () => this.tune());
    this.life.own(() => this.#showing?.end());
  }

  /** The name of a video in an open package, or an address on the web. */
  get source(): string {
    return this.#source;
  }
  set source(source: string) {
    this.#showing?.end();
    this.#source = source;
    if (!source) return;
    const life = (this.#showing = new Life());
    life.own(() => void (this.#film = this.shown = undefined));
    this.#isPlaying ||= this.autoplay !== 'OFF';
    if (/^(https?|blob):/.test(source)) this.#stream(life, source);
    else this.#packed(life, source);
  }

  #stream(life: Life, address: string): void {
    const element = document.createElement('video');
    this.#frameRate = usualFrameRate;
    this.#watch(life, address, new Film(element, address, () => this.isMerged, true), true);
    if (!this.subtitles) return;
    const words = Object.assign(document.createElement('track'), { src: this.subtitles.url, srclang: this.subtitles.language });
    words.addEventListener('load', () => this.subtitlesOnLoaded.emit());
    words.addEventListener('cuechange', () =>
      this.subtitleChanged.emit(Array.from(words.track.activeCues ?? [], (cue) => (cue as VTTCue).text).join('\n')),
    );
    element.append(words);
    words.track.mode = 'hidden';
  }

  /** Its still picture is shown until it has come, and for good where it can't be played. */
  #packed(life: Life, name: string): void {
    const entry = this.assets.asset('video', name);
    const decoder = wasmDecoderFor(entry);
    const element = decoder ? undefined : document.createElement('video');
    const format = element ? bestFormat(entry.urls, element, isSafari()) : 'video/merged-webm';
    const still = firstFrameOf(entry, format);
    const showStill = async (file: string) => {
      const source = await this.game.content.downloads.picture(concatPaths(entry.folder, file));
      if (life.ended || this.#film?.picture) return;
      this.refine({ hasAlphaBeside: false });
      this.shown = pictureOfFrame(source, false);
      life.own(this.shown.texture);
    };
    if (still) showStill(still).catch((error) => log.warn(`"${name}" has no still picture`, error));
    if (!format) return void life.own(this.game.nextFrame(() => this.#fail('this device plays none of its formats')));

    const [address, isMerged] = [concatPaths(entry.folder, entry.urls[format]!), format.includes('merged')];
    this.isMerged = isMerged;
    this.#frameRate = entry.frameRate || usualFrameRate;
    if (!films.has(address)) films.set(address, new Film(element ?? decoder!.createPlayer(), address, () => isMerged));
    this.#watch(life, address, films.get(address)!, false);
  }

  #watch(life: Life, address: string, film: Film, isStream: boolean): void {
    const forget = () => films.get(address) === film && films.delete(address);
    this.#film = film;
    film.viewers.add(this);
    life.own(() => {
      film.viewers.delete(this);
      if (film.viewers.size > 0) return film.tune();
      forget();
      film.dispose();
    });
    life.on(film.failed, (why) => {
      forget(); // whoever asks next tries again
      this.#fail(why);
    });
    life.on(film.ended, () => {
      if (!this.#isPlaying) return;
      this.playing = false;
      this.ended.emit();
    });
    life.on(film.arrived, () => this.#show(life, film, isStream));
    if (film.hasArrived) this.#show(life, film, isStream);
    this.tune();
  }

  #show(life: Life, film: Film, isStream: boolean): void {
    if (film.picture) {
      this.refine({ hasAlphaBeside: this.isMerged });
      this.shown = film.picture;
      return this.animate(() => {
        if (!life.ended) this.shown = film.refresh();
        return life.ended;
      });
    }
    if (!isStream) return;
    const output = altOutputFor(film.element);
    if (!output) return this.#fail('its frames may not be read, and the page has no element to show them');
    life.own(output);
    this.animate(() => life.ended || (output.show(this), false));
    this.altOutputUsed.emit();
  }

  #fail(why: string | undefined): void {
    log.warn(`The video "${this.#source}" can't be shown: ${why}`);
    this.#isPlaying = false;
    if (this.#film?.hasArrived) this.tune();
    this.failed.emit();
  }

  get volume(): number {
    return this.#volume;
  }
  set volume(volume: number) {
    this.#volume = volume;
    this.tune();
  }
  get loudness(): number {
    const { sounds } = this.game;
    const isMuted = sounds.isMuted || this.autoplay === 'MUTED' || this.autoplay === 'DEFAULT';
    return isMuted ? 0 : this.#volume * volumeAround(this) * sounds.volumeOf('video');
  }
  tune(): void {
    if (!this.#film) return;
    this.#film.isHeld = this.game.isPaused;
    this.#film.tune();
  }

  /** It plays, or will as soon as it has come. Switched off, it waits where it is. */
  get playing(): boolean {
    return this.#isPlaying;
  }
  set playing(isWanted: boolean) {
    this.#isPlaying = isWanted;
    this.tune();
  }

  /** It waits for the network: to begin, or while it plays or stands still for what comes next. */
  get buffering(): boolean {
    if (!this.#film) return false;
    return this.#film.hasArrived ? isBuffering(this.#film.element) : this.#isPlaying;
  }

  get frameSize(): Size {
    const { videoWidth, videoHeight } = this.#film?.element ?? {};
    const [width, height] = this.shown?.size ?? [videoWidth || 1, videoHeight || 1];
    return { width, height };
  }

  /** 0 until it has come. */
  get totalFrames(): number {
    return Math.trunc((this.#film?.element.duration || 0) * this.#frameRate);
  }
  /** The number of the frame that it shows. */
  get frame(): number {
    return Math.floor((this.#film?.element.currentTime ?? 0) * this.#frameRate);
  }
  set frame(frame: number) {
    if (this.#film && frame !== this.frame) this.#film.element.currentTime = (Math.max(0, frame) + 0.5) / this.#frameRate;
  }
  /** Answers whether it has got there. */
  async seek(seconds: number): Promise<boolean> {
    return this.#film !== undefined && seekVideo(this.#film.element, seconds);
  }
  /** Back to the first frame, where it waits. */
  reset(): void {
    this.playing = false;
    if (this.#film && !this.#film.isPlaying) this.#film.element.currentTime = 0;
  }
  /** Gets ready to start without a stutter. Answers whether that has worked. */
  async predecode(): Promise<boolean> {
    const film = this.#film;
    if (!film || film.isPlaying) return film !== undefined;
    film.element.muted = true;
    return (await predecodeVideoData(film.element, () => film.isPlaying)) === 'SUCCESS';
  }
}

registerProperties(VideoNode, { Loop: ['BOOL', 'loop'], PlaybackRate: ['FLOAT', 'playbackRate'] }, (video) => video.tune());
registerProperties(VideoNode, {
  Volume: ['FLOAT', 'volume'],
  VideoName: { ...assetName((node, name) => (node.source = name)), turn: 1 },
  Frame: { type: 'INT', turn: 2, get: ({ frame }) => frame, set: (node, frame) => void (node.frame = frame) },
  Playing: { type: 'BOOL', turn: 2, get: ({ playing }) => playing, set: (node, playing) => void (node.playing = playing) },
});
registerMethods(VideoNode, { Play: (node) => void (node.playing = true), Stop: (node) => void (node.playing = false) });

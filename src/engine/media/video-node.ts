import { Category, logger } from '../../runtime/log.ts';
import { Signal } from '../../runtime/signal.ts';
import type { VideoEntry, VideoFormat } from '../content/package.ts';
import type { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import type { Size } from '../nodes/values.ts';
import type { Brush } from '../render/quads.ts';
import { Texture, type TextureSource } from '../render/texture.ts';

const log = logger('Video', Category.RESOURCES);

/** Safari plays WebM too, but without its transparency. */
const isSafari = () => /^((?!chrom|android).)*safari/i.test(navigator.userAgent);
const codecs: Readonly<Record<VideoFormat, string>> = {
  'video/webm': 'video/webm',
  'video/hevc': 'video/mp4; codecs="hvc1"',
  'video/mp4': 'video/mp4',
};

/** The file that this device shows best. */
function playable(name: string, urls: VideoEntry['urls'], film: HTMLVideoElement): string {
  const wanted: VideoFormat[] = isSafari() ? ['video/hevc', 'video/mp4', 'video/webm'] : ['video/webm', 'video/hevc', 'video/mp4'];
  const format = wanted.find((format) => urls[format] && film.canPlayType(codecs[format]));
  if (format) return urls[format]!;
  throw new Error(`The video "${name}" is there as ${Object.keys(urls).join(', ')}, which this device can't play.`);
}

/** Shows a video, stretched to the node's box. It is loaded when `source` is set, and keeps to the loudness and pauses of the game. */
export class VideoNode extends SceneNode {
  /** The last frame has been reached. A video that loops never gets there. */
  readonly ended = new Signal();
  #source = '';
  #film: HTMLVideoElement | undefined;
  #texture: Texture | undefined;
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
    if (!source) return;
    const film = document.createElement('video');
    this.#film = film;
    Object.assign(film, { crossOrigin: 'anonymous', playsInline: true, preload: 'auto' });
    film.addEventListener('loadeddata', () => this.#run(film));
    film.addEventListener('ended', () => this.ended.emit());
    film.addEventListener('error', () => log.warn(`The video "${source}" can't be shown: ${film.error?.message}`));
    film.src = /^(https?|blob):/.test(source) ? source : this.#packed(source, film);
    this.#tune();
  }

  get volume(): number {
    return this.#volume;
  }
  set volume(volume: number) {
    this.#volume = volume;
    this.#tune();
  }

  play(loop = false): void {
    if (!this.#film) return;
    this.#film.loop = loop;
    this.#isPlaying = true;
    void this.#start();
  }
  /** Back to the first frame, where it waits. */
  reset(): void {
    this.#isPlaying = false;
    this.#film?.pause();
    if (this.#film) this.#film.currentTime = 0;
  }

  override contentSize(): Size {
    return this.#texture ?? { width: 0, height: 0 };
  }
  override paint(brush: Brush): void {
    const texture = this.#texture;
    if (!texture) return;
    const { width, height } = texture;
    brush.stretched({ texture, at: [0, 0, width, height], size: [width, height], scale: 1 }, 0, 0, this.width, this.height);
  }

  /** Where the video lies. Its still picture is shown until it has come, and for good where it can't be played. */
  #packed(name: string, film: HTMLVideoElement): string {
    const { content } = this.game;
    const { urls, folder, firstFrame } = content.asset('video', name);
    const showStill = async (file: string) => {
      const still = await content.downloads.picture(`${folder}/${file}`);
      if (this.#film === film && film.readyState < film.HAVE_CURRENT_DATA) this.#show(still);
    };
    if (firstFrame) showStill(firstFrame).catch((error) => log.warn(`"${name}" has no still picture`, error));
    return `${folder}/${playable(name, urls, film)}`;
  }

  async #start(): Promise<void> {
    const film = this.#film!;
    await film
      .play()
      .catch(() => {
        film.muted = true; // all that browsers allow before the first touch
        return film.play();
      })
      .catch((error) => log.warn(`The video "${this.#source}" doesn't play`, error));
  }

  #run(film: HTMLVideoElement): void {
    this.#show(film);
    let shown = film.currentTime;
    this.animate(() => {
      if (film.currentTime !== shown) this.#texture!.changed();
      shown = film.currentTime;
      return film !== this.#film;
    });
  }

  #show(picture: TextureSource): void {
    this.#texture?.dispose();
    this.#texture = new Texture(picture);
    this.fits();
  }

  #tune(): void {
    if (this.#film) this.#film.volume = this.#volume * this.game.sounds.volumeOf('video');
    if (this.#film) this.#film.muted = this.game.sounds.isMuted;
  }

  #drop(): void {
    this.#isPlaying = false;
    this.#texture?.dispose();
    this.#film?.removeAttribute('src');
    this.#film?.load(); // gives back what it has decoded
    this.#film = this.#texture = undefined;
  }
}

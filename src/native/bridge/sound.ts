import { clamp } from '../../runtime/numbers.ts';
import { host, ResourceType } from '../api.ts';
import { HTMLElement } from './elements.ts';
import { Event } from './events.ts';

type AudioEvent = 'loadedmetadata' | 'canplaythrough' | 'error' | 'play' | 'playing' | 'pause' | 'ended';

/** Plays a file with a player of the app. */
export class HTMLAudioElement extends HTMLElement {
  onplay: (() => void) | null = null;
  onplaying: (() => void) | null = null;
  onpause: (() => void) | null = null;
  onended: (() => void) | null = null;
  /** Nothing is fetched beforehand unless it says "auto" or is empty. */
  preload: string | undefined;
  readyState = 0;
  /** Seconds. */
  duration = 0;
  paused = false;
  readonly #player = new host.InternalSoundPlayer();
  #hasPlayer = false;
  #address = '';
  #volume = 0;
  #isLooping = false;
  #isMuted = false;
  #since = 0;
  #starting: ReturnType<typeof setTimeout> | undefined;

  get src(): string {
    return this.#address;
  }
  set src(address: string) {
    this.dispose();
    if (!address) return;
    this.#address = address;
    if (this.#preloads) setTimeout(() => this.load());
  }
  get currentSrc(): string {
    return this.#address;
  }
  get #preloads(): boolean {
    return this.preload === 'auto' || this.preload === '';
  }

  get volume(): number {
    return this.#volume;
  }
  set volume(volume: number) {
    this.#volume = volume;
    this.#tune();
  }
  get muted(): boolean {
    return this.#isMuted;
  }
  set muted(isMuted: boolean) {
    this.#isMuted = isMuted;
    this.#tune();
  }
  get loop(): boolean {
    return this.#isLooping;
  }
  set loop(isLooping: boolean) {
    this.#isLooping = isLooping;
    if (this.#hasPlayer) this.#player.setLooping(isLooping);
  }
  /** Seconds since it has begun, also after a pause. */
  get currentTime(): number {
    return this.#since && this.duration ? (performance.now() - this.#since) / 1000 : 0;
  }

  canPlayType(type: string): '' | 'maybe' {
    return type === 'audio/ogg' || type === 'audio/mp3' ? 'maybe' : '';
  }

  load(): void {
    const address = this.#address;
    if (this.readyState >= 3 || !address) return;
    host.__native!.preloadResource(
      address,
      ResourceType.SOUND,
      (status) => {
        if (address !== this.#address) return;
        if (status !== 200) return this.#tell('error');
        this.duration = Number(/\.d(\d+(?:\.\d+)?)\./.exec(address)?.[1] ?? 0) / 1e6;
        if (!this.duration) host.log(`HTMLAudioElement.preloadResource: duration is 0 for ${address}`);
        this.readyState = 4;
        this.#tell('loadedmetadata', 40);
        this.#tell('canplaythrough', 50);
      },
      20,
    );
  }

  play(): void {
    if (!this.#hasPlayer) this.#player.createSoundPlayer(this.#address, () => this.#isLooping || this.#tell('ended'), this);
    this.#hasPlayer = true;
    this.#starting = setTimeout(() => {
      if (!this.#hasPlayer) return;
      this.#tune();
      this.#player.setLooping(this.#isLooping);
      this.#player.playSound(true);
      this.#since = performance.now();
      this.paused = false;
    }, 20);
    this.#tell('play', 30);
    this.#tell('playing', 40);
  }
  pause(): void {
    clearTimeout(this.#starting); // or it would begin although it has been stopped
    if (this.paused) return;
    this.#player.pauseSound();
    this.paused = true;
    this.#tell('pause', 20);
  }
  stop(): void {
    this.#since = 0;
    this.#player.stopSound();
  }
  /** Gives the app's player back. */
  dispose(): void {
    if (!this.#address) return;
    this.#player.removeSoundPlayer();
    this.#hasPlayer = false;
    this.#address = '';
    this.readyState = this.duration = this.#since = 0;
  }

  override setAttribute(name: string, value: string): void {
    super.setAttribute(name, value);
    if (name === 'loop') this.loop = Boolean(value);
    if (name === 'muted') this.muted = Boolean(value);
    if (name === 'volume') this.volume = Number.isNaN(Number(value)) ? 1 : clamp(Number(value), 0, 1);
    if (name !== 'preload') return;
    this.preload = value;
    if (this.#preloads && this.readyState === 0) this.load();
  }
  override removeAttribute(name: string): void {
    super.removeAttribute(name);
    if (name === 'src') this.dispose();
    if (name === 'loop') this.loop = false;
    if (name === 'muted') this.muted = false;
    if (name === 'volume') this.volume = 0;
  }

  #tune(): void {
    if (this.#hasPlayer) this.#player.setVolume(this.#isMuted ? 0 : this.#volume);
  }
  #tell(type: AudioEvent, ms?: number): void {
    if (ms !== undefined) return void setTimeout(() => this.#tell(type), ms);
    (this[`on${type}`] as (() => void) | null)?.();
    this.dispatchEvent(new Event(type));
  }
}

/** `new Audio(address)` as well as `Audio(address)`. */
export function Audio(address?: string): HTMLAudioElement {
  const audio = new HTMLAudioElement();
  if (address) audio.src = address;
  return audio;
}

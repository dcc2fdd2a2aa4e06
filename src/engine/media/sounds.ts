import { deviceStorage } from '../../runtime/base/storage-stub.ts';
import { withoutQuery } from '../../runtime/base/uri.ts';
import { Category, logger } from '../../runtime/log.ts';
import { type ISettingsProvider, settingsIn } from '../../runtime/settings.ts';
import { type Disposable, Signal } from '../../runtime/signal.ts';
import type { Assets, Located } from '../content/assets.ts';
import { LATER, NotFound, NOW, SOON } from '../content/downloads.ts';
import { concatPaths } from '../content/manifest.ts';
import type { Game } from '../game/game.ts';
import type { Clip, Speaker, Voice } from './speaker.ts';

const log = logger('Sounds', Category.RESOURCES);

export type VoiceCategory = 'music' | 'effect' | 'voice' | 'video';

const sunk = 0.32;
/** 3 dB less, where the tune can't rest alone. */
const softer = 0.7;
/** Under these, music sinks to a third (10 dB). */
const greatMoments = new Set(['big-win', 'trumpets', 'mega-win', 'epic-win', 'series-won', 'bonus-won', 'level-up', 'anticipation']);
export const isGreatMoment = (name: string): boolean => greatMoments.has(name);
/** Of what the music brings in its own key, these are recordings on every device: their moments must not move, or the band plays them. */
export const isRecorded = (name: string) => /^(win-[123]|big-win|trumpets|series-won|anticipation|count-loop)$/.test(name);
/** How much the speed differs from one time to the next: many coins in a row aren't a machine. */
const varies: Readonly<Record<string, number>> = { coin: 0.06, coins: 0.06 };
/** Sounds at once, and of one name. */
const [most, mostOfAKind] = [8, 3];
/** Milliseconds: between two sounds of one name; after which a sound that had to be loaded is no longer wanted. */
const [apart, tooLate] = [40, 300];
const musical = { volume: 1, loop: true, speed: 1, category: 'music' } as const;
/** Milliseconds after which music that couldn't be loaded is asked for again; each time in a row it takes twice as long. */
const again = 10_000;

export interface Wish {
  readonly volume?: number;
  readonly loop?: boolean;
  /** 1 as it was recorded; more is higher and shorter. */
  readonly speed?: number;
  readonly category?: VoiceCategory;
  /** Whose name it is: `node.assets`, or `content.in('game585')`. */
  readonly from?: Assets;
}

/** An effect in the key of the music. */
interface InKey {
  readonly entry: Located<'sound'>;
  /** At this speed the common one has that key, too. */
  readonly speed: number;
}

/** A sound that is wanted. Perhaps it still has to come; nothing ever waits for a sound. */
class Sound {
  voice: Voice | undefined;
  /** Its folder and name, once it has been found. */
  place = '';
  /** How fast it must play to be in key. */
  pitch = 1;
  /** The name of what is played. */
  recording = '';
  isOver = false;
  /** It is on its way to the speaker. */
  isStarting = false;
  /** Those who have asked for it and not stopped it since. */
  readonly handles = new Set<SoundHandle>();
  #end!: () => void;
  /** It has played, was stopped, or couldn't be played. */
  readonly ended = new Promise<void>((end) => (this.#end = end));

  constructor(
    readonly name: string,
    public wish: Required<Wish>,
    /** Game time. */
    readonly since: number,
  ) {}

  /** Fades out. */
  stop(ms = 30): void {
    if (!this.isOver) this.voice?.stop(ms);
    this.end();
  }
  /** A loop falls silent, and goes on later. */
  rest(): void {
    const { voice } = this;
    this.voice = undefined;
    voice?.stop(30);
  }
  end(): void {
    this.isOver = true;
    this.#end();
  }
}

/** For whoever asks for a sound. Several who ask at the same moment hear it once, until the last of them has stopped it. */
export class SoundHandle implements Disposable {
  constructor(
    private readonly sound: Sound,
    public wish: Required<Wish>,
    private readonly changed: () => void,
  ) {
    sound.handles.add(this);
  }

  get isOver(): boolean {
    return this.sound.isOver || !this.sound.handles.has(this);
  }
  /** The sound has played, was stopped by all, or couldn't be played. */
  get ended(): Promise<void> {
    return this.sound.ended;
  }
  /** Changes it while it plays. */
  change(wish: Omit<Wish, 'from'>): void {
    this.wish = { ...this.wish, ...wish };
    if (!this.isOver) this.changed();
  }
  /** Fades out. For a celebration that the player skips, 150 ms are right. */
  stop(ms = 30): void {
    if (this.isOver) return;
    const { handles } = this.sound;
    handles.delete(this);
    if (handles.size > 0) this.changed();
    else this.sound.stop(ms);
  }
  dispose(): void {
    this.stop();
  }
}

const placeOf = ({ folder, name }: Located<'sound'>) => `${folder}/${name}`;

/** A sound is called by its name in a package, or by its address on the web. */
function locate(from: Assets, name: string): Located<'sound'> {
  if (!/^https?:\/\//.test(name)) return from.asset('sound', name);
  const isOgg = /\.(ogg|oga|opus)$/i.test(withoutQuery(name));
  return { type: 'sound', name, folder: '', urls: isOgg ? { 'audio/ogg': name } : { 'audio/mpeg': name } };
}

/** All that is heard. Sounds are named as in their packages. */
export class Sounds {
  /** The player has set the loudness, or muted the game. */
  readonly changed = new Signal();
  /** By folder and name. */
  readonly #clips = new Map<string, Promise<Clip>>();
  /** Those that have arrived. */
  readonly #ready = new WeakSet<Promise<Clip>>();
  #playing: Sound[] = [];
  /** Who wants which music. The last one gets it. */
  #wanted: readonly { readonly name: string; readonly from: Assets }[] = [];
  #music: Sound | undefined;
  /** The same music without its tune, where it has that, and the sound of it while the tune rests. */
  #calmVersion: Located<'sound'> | undefined;
  #calm: Sound | undefined;
  readonly #calming = new Set<Disposable>();
  /** By the names of the common ones. */
  #inKey: ReadonlyMap<string, InKey> = new Map();
  #pause = again;
  readonly #lowered = new Set<Disposable & { readonly volume: number }>();
  /** The speaker can play. */
  readonly #opened = new Signal();
  #isOpen = false;

  constructor(
    private readonly game: Game,
    private readonly speaker: Speaker,
    private readonly settings: ISettingsProvider = settingsIn(deviceStorage()),
  ) {
    game.paused.add(() => this.#tune());
    game.resumed.add(() => this.#tune());
    game.life.own(() => this.#tune());
    void speaker.opened.then(() => {
      this.#isOpen = true;
      this.#opened.emit();
    });
    game.content.onUnloadPackage.add((id) => this.#forget(`${game.content.folderOf(id)}/`));
  }

  /** Sounds leave memory with their package. One that plays goes on. */
  #forget(folder: string): void {
    for (const place of this.#clips.keys()) if (place.startsWith(folder)) this.#clips.delete(place);
  }

  play(name: string, { volume = 1, loop = false, speed = 1, category = 'effect', from = this.game.content }: Wish = {}): SoundHandle {
    const now = this.game.gameTime.totalTime;
    const wish = { volume, loop, speed, category, from };
    const handleOf = (sound: Sound) => new SoundHandle(sound, wish, () => this.#agree(sound));
    this.#playing = this.#playing.filter(({ isOver }) => !isOver);
    const alike = this.#playing.filter((sound) => sound.name === name);
    const last = alike.findLast((sound) => sound.wish.from === from && sound.wish.loop === loop);
    if (last && now - last.since < apart) {
      const handle = handleOf(last);
      this.#agree(last);
      return handle;
    }

    const sound = new Sound(name, wish, now);
    const handle = handleOf(sound);
    if (this.#isSilent && (!loop || this.game.life.ended)) {
      sound.end();
      return handle;
    }
    const crowd = alike.length >= mostOfAKind ? alike : this.#playing.length >= most ? this.#playing : [];
    // A loop would be missed for good, and a fanfare by everybody.
    crowd.find((other) => !other.wish.loop && (other.name === name || !greatMoments.has(other.name)))?.stop();
    this.#playing.push(sound);
    void this.#start(sound);
    return handle;
  }

  /** A sound is as loud as the one wants it who wants it loudest, and goes on as long as anybody wants that. */
  #agree(sound: Sound): void {
    const [before, loudness] = [sound.wish, this.#loudness(sound)];
    const wishes = [...sound.handles].map(({ wish }) => wish);
    sound.wish = { ...wishes[0]!, volume: Math.max(...wishes.map(({ volume }) => volume)), loop: wishes.some(({ loop }) => loop) };
    if (this.#loudness(sound) !== loudness) sound.voice?.fade(this.#loudness(sound), 30);
    if (sound.wish.speed !== before.speed) this.#hasten(sound);
    if (sound.wish.loop === before.loop) return;
    sound.voice?.loop?.(sound.wish.loop);
    this.#tune();
  }

  #hasten(sound: Sound): void {
    if (this.speaker.changesSpeed) return sound.voice?.speed?.(sound.wish.speed * sound.pitch);
    if (!sound.voice || this.#recordingOf(sound) === sound.recording) return;
    sound.rest();
    void this.#start(sound);
  }
  /** Where a device can't play a loop faster, there may be higher ones to follow it: "count-loop-2" and "count-loop-3". */
  #recordingOf({ name, wish }: Sound): string {
    const step = 1 + Math.min(2, Math.floor((wish.speed - 1) / 0.2));
    const higher = `${name}-${step}`;
    return !this.speaker.changesSpeed && wish.loop && step > 1 && this.game.content.sounds.includes(higher) ? higher : name;
  }

  /**
   * Music that goes on until it is disposed of. Whoever asks last is heard; after that, the one before. It may bring effects in
   * its own key: over "585/music", "585/key-3/win-1" is heard for "win-1". It is three semitones lower, and so is "win-1" until it has come.
   */
  music(name: string, from: Assets = this.game.content): Disposable {
    const wish = { name, from };
    this.#wanted = [...this.#wanted, wish];
    this.#tune();
    return {
      dispose: () => {
        this.#wanted = this.#wanted.filter((other) => other !== wish);
        this.#tune();
      },
    };
  }

  /** Music sinks to this volume in so many ms, until this is disposed of. Unless said as under a great moment. */
  lowerMusic({ volume = sunk, ms = 200, backMs = 600 } = {}): Disposable {
    const wish = { volume, dispose: () => void (this.#lowered.delete(wish) && this.#mix(backMs)) };
    this.#lowered.add(wish);
    this.#mix(ms);
    return wish;
  }

  /**
   * The tune of the music rests until this is disposed of, where the music has a version without it: "585/music-calm" for "585/music".
   * Without one, or on a device that can't change between the two, all of it is softer.
   */
  calmMusic(): Disposable {
    const change = () => (this.#calmVersion ? this.#rest() : this.#mix(500));
    const wish = { dispose: () => void (this.#calming.delete(wish) && change()) };
    this.#calming.add(wish);
    change();
    return wish;
  }

  /** Stops all that is heard, and stays after a restart. */
  get isMuted(): boolean {
    return this.settings.get('SoundMuted') === 'true';
  }
  set isMuted(isMuted: boolean) {
    this.settings.set('SoundMuted', String(isMuted));
    this.#tune();
    this.changed.emit();
  }

  /** From 0 to 1, for everything of this kind. */
  volumeOf(category: VoiceCategory): number {
    return Number(this.settings.get(`Volume_${category}`) ?? 1);
  }
  setVolume(category: VoiceCategory, volume: number): void {
    this.settings.set(`Volume_${category}`, String(volume));
    this.#mix(50);
    this.changed.emit();
  }

  /** Loads a sound ahead, since one that comes too late isn't played. It stays until it is disposed of. */
  async load(name: string, from: Assets = this.game.content): Promise<Disposable> {
    const entry = locate(from, name);
    await this.#clip(entry, SOON);
    return { dispose: () => void this.#clips.delete(placeOf(entry)) };
  }

  /** Loads what any screen may play, so that the first tap is heard too. */
  async prepare(): Promise<void> {
    const { content } = this.game;
    for (const entry of content.commonSounds.map((name) => content.asset('sound', name)))
      await this.#clip(entry, LATER).catch((error) => log.warn(`The sound "${entry.name}" has not come`, error));
  }

  get #isSilent(): boolean {
    return this.isMuted || this.game.gameState !== 'Running';
  }

  /** Brings what is heard in line with what is wanted. Only music and loops come back after a silence. */
  #tune(): void {
    for (const sound of this.#playing.filter(({ isOver }) => !isOver))
      if (!this.#isSilent) void (sound.voice || this.#start(sound));
      else if (sound.wish.loop && !this.game.life.ended) sound.rest();
      else sound.stop();
    const wanted = this.#isSilent ? undefined : this.#wanted.at(-1);
    const isSame = wanted?.name === this.#music?.name && wanted?.from === this.#music?.wish.from;
    if (isSame && !this.#music?.isOver) return;
    for (const sound of [this.#music, this.#calm]) sound?.stop(this.#isSilent ? 30 : 400);
    // Up to fifteen megabytes each.
    for (const place of [this.#music?.place, this.#calmVersion && placeOf(this.#calmVersion)]) if (place) this.#clips.delete(place);
    this.#calm = undefined;
    this.#music = wanted && new Sound(wanted.name, { ...musical, from: wanted.from }, 0);
    if (!this.#music) return;
    this.#findCompany(this.#music.name);
    void this.#start(this.#music);
  }

  #findCompany(music: string): void {
    const { content } = this.game;
    const known = content.sounds;
    const calm = `${music}-calm`;
    this.#calmVersion = this.speaker.keepsStep && known.includes(calm) ? content.asset('sound', calm) : undefined;

    const folder = `${music.slice(0, music.lastIndexOf('/') + 1)}key`;
    const before = [...this.#inKey.values()];
    this.#inKey = new Map(
      known.flatMap((sound) => {
        const [, semitones, name] = (sound.startsWith(folder) && /^(-?\d+)\/(.+)$/.exec(sound.slice(folder.length))) || [];
        return name ? [[name, { entry: content.asset('sound', sound), speed: 2 ** (Number(semitones) / 12) }] as const] : [];
      }),
    );
    const kept = new Set([...this.#inKey.values()].map(({ entry }) => placeOf(entry)));
    for (const { entry } of before) if (!kept.has(placeOf(entry))) this.#clips.delete(placeOf(entry));
  }

  /** What goes with the music comes after it. */
  async #loadCompany(music: Sound): Promise<void> {
    if (this.#calmVersion) await this.#clip(this.#calmVersion, SOON);
    this.#rest();
    for (const [name, { entry }] of this.#inKey)
      if (this.#music === music && (isRecorded(name) || !this.speaker.changesSpeed))
        await this.#clip(entry, LATER).catch((error) => log.warn(`The sound "${entry.name}" has not come`, error));
  }

  /** Lets the tune rest or come back. */
  #rest(): void {
    const [music, version] = [this.#music, this.#calmVersion];
    if (this.#calming.size === 0) {
      if (!this.#calm) return;
      this.#calm.stop(500);
      this.#calm = undefined;
      return this.#mix(500);
    }
    const loaded = version && this.#clips.get(placeOf(version)); // otherwise it is called again when that has come
    if (this.#calm || !music?.voice || !loaded) return;
    const calm = (this.#calm = new Sound(version.name, music.wish, 0));
    void loaded.then((clip) => {
      if (calm.isOver || !music.voice) return;
      calm.voice = clip({ volume: 0, loop: true, speed: 1, inStepWith: music.voice, ended: () => calm.end() });
      this.#mix(300);
    });
  }

  async #start(sound: Sound): Promise<void> {
    const { name, since } = sound;
    if (sound.isStarting || this.#isSilent) return;
    sound.isStarting = true;
    try {
      sound.recording = this.#recordingOf(sound);
      const inKey = this.#inKey.get(sound.recording);
      const isReady = inKey && this.#isReady(inKey.entry);
      const entry = isReady ? inKey.entry : locate(sound.wish.from, sound.recording);
      const keepsTime = isRecorded(name) && greatMoments.has(name); // until it has come, rather in another key than at another moment
      sound.pitch = !inKey || isReady || keepsTime ? 1 : inKey.speed;
      sound.place = placeOf(entry);
      const clip = await this.#clip(entry, NOW);
      if (!this.#isOpen) await this.#untilOpen(sound);
      const { loop, category } = sound.wish;
      sound.isStarting = false;
      const isLate = !loop && this.game.gameTime.totalTime - since > tooLate;
      if (sound.isOver || isLate) return sound.end();
      if (this.#isSilent) return;
      const speed = sound.wish.speed * sound.pitch * (1 + (Math.random() * 2 - 1) * (varies[name] ?? 0));
      const ended = () => void (sound.voice === voice && sound.end());
      const voice: Voice = (sound.voice = clip({ volume: category === 'music' ? 0 : this.#loudness(sound), loop, speed, ended }));
      if (category === 'music') voice.fade(this.#loudness(sound), 800);
      if (sound === this.#music) {
        this.#pause = again;
        void this.#loadCompany(sound).catch((error) => log.warn(`What goes with the music "${name}" has not come`, error));
      }
      if (!greatMoments.has(name)) return;
      this.#mix(200);
      await sound.ended;
      this.#mix(600);
    } catch (error) {
      log.warn(`The sound "${name}" can't be played`, error);
      sound.end();
      if (sound !== this.#music || !sound.place || error instanceof NotFound) return;
      this.game.at(this.game.gameTime.totalTime + this.#pause, () => this.#tune());
      this.#pause *= 2;
    }
  }

  /** Or until it is over: on a device that never plays anything, each sound would otherwise stay in memory. */
  #untilOpen(sound: Sound): Promise<void> {
    return new Promise((goOn) => {
      const opening = this.#opened.add(goOn);
      void sound.ended.then(() => (opening.dispose(), goOn()));
    });
  }

  async #clip(entry: Located<'sound'>, urgency: number): Promise<Clip> {
    const { content } = this.game;
    const place = placeOf(entry);
    const known = this.#clips.get(place);
    if (known) return known;
    const { folder, urls } = entry;
    const files = Object.fromEntries(Object.entries(urls).map(([format, file]) => [format, concatPaths(folder, file)]));
    const clip = this.speaker.load(files, content.downloads, urgency);
    this.#clips.set(place, clip);
    clip.then(
      () => this.#ready.add(clip),
      () => this.#clips.delete(place),
    );
    return clip;
  }
  #isReady(entry: Located<'sound'>): boolean {
    const clip = this.#clips.get(placeOf(entry));
    return clip !== undefined && this.#ready.has(clip);
  }

  #loudness(sound: Sound): number {
    const { volume, category } = sound.wish;
    if (sound === this.#music && this.#calm?.voice) return 0;
    const isGreatMoment = this.#playing.some(({ name, isOver }) => !isOver && greatMoments.has(name));
    const resting = this.#calming.size > 0 && !this.#calmVersion ? softer : 1;
    const under = [...[...this.#lowered].map((wish) => wish.volume), isGreatMoment ? sunk : 1, resting];
    return volume * this.volumeOf(category) * (category === 'music' ? Math.min(...under) : 1);
  }

  #mix(ms: number): void {
    // One that fades out already would come back.
    for (const sound of [...this.#playing, this.#music, this.#calm])
      if (sound?.isOver === false) sound.voice?.fade(this.#loudness(sound), ms);
  }
}

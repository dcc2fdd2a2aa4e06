import type { Downloads } from '../content/downloads.ts';
import type { SoundEntry } from '../content/package.ts';
import { detectBrowser } from '../platform/browser.ts';

export interface Start {
  readonly volume: number;
  readonly loop: boolean;
  /** 1 as it was recorded; more is higher and shorter. */
  readonly speed: number;
  /** A loop that this one joins where it is: both were written bar for bar. */
  readonly inStepWith?: Voice | undefined;
  /** Called when it has played to its end or was stopped. */
  readonly ended: () => void;
}
/** A sound in memory: starts it. */
export type Clip = (start: Start) => Voice;
/** A sound that plays. */
export interface Voice {
  fade(volume: number, ms: number): void;
  /** Without it, it plays on to its end. */
  loop?(isLooped: boolean): void;
  /** Without it, it keeps the speed with which it began. */
  speed?(speed: number): void;
  /** Fades out first. */
  stop(ms: number): void;
}

/** What a device plays sounds with. */
export interface Speaker {
  /** Its name, for the statistics. */
  readonly api?: string;
  /** Browsers are silent until the player has touched the page. */
  readonly opened: Promise<void>;
  /** It can start a loop in step with another one. */
  readonly keepsStep?: boolean;
  /** It can play a recording faster or slower, and so higher or lower. */
  readonly changesSpeed?: boolean;
  /** `files` are the addresses of the same sound in several formats. */
  load(files: SoundEntry['urls'], downloads: Downloads, urgency: number): Promise<Clip>;
}

/** The addresses of the formats that this device says it can play, the best first: MP3 has a gap wherever a loop begins again. */
export function playableFiles(files: SoundEntry['urls']): readonly [string, ...string[]] {
  const names = { 'audio/ogg': ['audio/ogg'], 'audio/mpeg': ['audio/mpeg', 'audio/mp3'] }; // phones know only the second
  const isMp3Only = ['Safari', 'Microsoft Internet Explorer'].includes(detectBrowser().browserName); // whatever they say of Ogg
  const plays = (format: keyof typeof names) =>
    !(isMp3Only && format === 'audio/ogg' && files['audio/mpeg']) && names[format].some((name) => new Audio().canPlayType(name));
  const [best, ...others] = (['audio/ogg', 'audio/mpeg'] as const).flatMap((format) => (plays(format) && files[format]) || []);
  if (best) return [best, ...others];
  throw new Error(`It is there as ${Object.keys(files).join(', ')}, which this device can't play.`);
}

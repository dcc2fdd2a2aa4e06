import type { Downloads } from '../content/downloads.ts';
import type { SoundEntry } from '../content/package.ts';

export interface Start {
  readonly volume: number;
  readonly loop: boolean;
  /** 1 as it was recorded; more is higher and shorter. */
  readonly speed: number;
  /** Called when it has played to its end or was stopped. */
  readonly ended: () => void;
}
/** A sound in memory: starts it. */
export type Clip = (start: Start) => Voice;
/** A sound that plays. */
export interface Voice {
  fade(volume: number, ms: number): void;
  /** Fades out first. */
  stop(ms: number): void;
}

/** What a device plays sounds with. */
export interface Speaker {
  /** Browsers are silent until the player has touched the page. */
  readonly opened: Promise<void>;
  /** `files` are the addresses of the same sound in several formats. */
  load(files: SoundEntry['urls'], downloads: Downloads, urgency: number): Promise<Clip>;
}

function playable(files: SoundEntry['urls']): string {
  const format = (['audio/ogg', 'audio/mpeg'] as const).find((format) => files[format] && new Audio().canPlayType(format));
  if (format) return files[format]!;
  throw new Error(`It is there as ${Object.keys(files).join(', ')}, which this device can't play.`);
}

const sampleRate = 44_100;
const touches = ['pointerup', 'keydown'];

export class WebSpeaker implements Speaker {
  #context: AudioContext | undefined;
  readonly opened = new Promise<void>((opened) => {
    const open = async () => {
      this.#context ??= new AudioContext({ sampleRate });
      await this.#context.resume(); // comes back with the first touch that the browser counts
      for (const touch of touches) removeEventListener(touch, open, true);
      opened();
    };
    for (const touch of touches) addEventListener(touch, open, true);
  });

  async load(files: SoundEntry['urls'], downloads: Downloads, urgency: number): Promise<Clip> {
    const file = await downloads.get(playable(files), urgency);
    const buffer = await new OfflineAudioContext(1, 1, sampleRate).decodeAudioData(await file.arrayBuffer());
    return ({ volume, loop, speed, ended }) => {
      const context = this.#context!;
      const source = new AudioBufferSourceNode(context, { buffer, loop, playbackRate: speed });
      const loudness = new GainNode(context, { gain: volume });
      source.connect(loudness).connect(context.destination);
      source.addEventListener('ended', ended);
      source.start();
      const fade = (to: number, ms: number) => {
        const { gain } = loudness;
        const now = context.currentTime;
        gain
          .cancelScheduledValues(now)
          .setValueAtTime(gain.value, now)
          .linearRampToValueAtTime(to, now + ms / 1000);
      };
      return {
        fade,
        stop(ms) {
          fade(0, ms);
          source.stop(context.currentTime + ms / 1000);
        },
      };
    };
  }
}

/** On phones the host plays, one player for each sound. */
export class PhoneSpeaker implements Speaker {
  readonly opened = Promise.resolve();

  async load(files: SoundEntry['urls']): Promise<Clip> {
    const address = playable(files);
    await new Promise((loaded, failed) => {
      const first = new Audio();
      first.addEventListener('canplaythrough', loaded);
      first.addEventListener('error', () => failed(new Error(`${address} could not be loaded.`)));
      first.preload = 'auto';
      first.src = address;
    });
    return ({ volume, loop, ended }) => {
      const player = Object.assign(new Audio(address), { volume, loop });
      let timer: ReturnType<typeof setInterval> | undefined;
      const fade = (to: number, ms: number, then?: () => void) => {
        const [from, start] = [player.volume, performance.now()];
        clearInterval(timer);
        timer = setInterval(() => {
          const part = Math.min(1, (performance.now() - start) / ms);
          player.volume = from + (to - from) * part;
          if (part < 1) return;
          clearInterval(timer);
          then?.();
        }, 30);
      };
      player.addEventListener('ended', ended);
      void player.play();
      return {
        fade,
        stop: (ms) =>
          fade(0, ms, () => {
            player.pause();
            player.src = ''; // the host gives its player back
            ended();
          }),
      };
    };
  }
}

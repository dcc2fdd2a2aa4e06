import type { Downloads } from '../content/downloads.ts';
import type { SoundEntry } from '../content/package.ts';
import { type Clip, playableFiles, type Speaker } from '../media/speaker.ts';

const sampleRate = 44_100;
const touches = ['pointerup', 'keydown'];

export class WebSpeaker implements Speaker {
  readonly api = 'Web Audio';
  #context: AudioContext | undefined;
  readonly opened = new Promise<void>((opened) => {
    const open = async () => {
      this.#context ??= new AudioContext({ sampleRate });
      try {
        // Comes back with the first touch that the browser counts. A call or another app may silence it again at any time.
        if (this.#context.state !== 'running') await this.#context.resume();
        opened();
      } catch {} // not now; the next touch asks again
    };
    for (const touch of touches) addEventListener(touch, open, true);
    addEventListener('visibilitychange', () => !document.hidden && this.#context && open(), true);
  });

  async load(files: SoundEntry['urls'], downloads: Downloads, urgency: number): Promise<Clip> {
    const buffer = await decoded(playableFiles(files), (address) => downloads.get(address, urgency));
    return ({ volume, loop, speed, ended }) => {
      const context = this.#context!;
      if (context.state !== 'running') context.resume().catch(() => {}); // a call or an alarm has taken the sound away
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
        loop: (isLooped) => void (source.loop = isLooped),
        stop(ms) {
          fade(0, ms);
          source.stop(context.currentTime + ms / 1000);
        },
      };
    };
  }
}

/** Some versions of Safari say that they play Ogg, and can't decode it. */
async function decoded(addresses: readonly string[], get: (address: string) => Promise<Blob>): Promise<AudioBuffer> {
  let failure: unknown;
  for (const address of addresses) {
    const file = await (await get(address)).arrayBuffer();
    try {
      return await new OfflineAudioContext(1, 1, sampleRate).decodeAudioData(file);
    } catch (error) {
      failure = error;
    }
  }
  throw failure;
}

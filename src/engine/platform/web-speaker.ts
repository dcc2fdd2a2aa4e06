import { withoutQuery } from '../../runtime/base/uri.ts';
import type { Downloads } from '../content/downloads.ts';
import type { SoundEntry } from '../content/package.ts';
import { type Clip, playableFiles, type Speaker, type Voice } from '../media/speaker.ts';

const sampleRate = 44_100;
const touches = ['pointerup', 'keydown'];

export class WebSpeaker implements Speaker {
  readonly api = 'Web Audio';
  readonly keepsStep = true;
  readonly changesSpeed = true;
  #context: AudioContext | undefined;
  #output: AudioNode | undefined;
  /** How many seconds of its recording have passed, also after many rounds. */
  readonly #places = new WeakMap<Voice, () => number>();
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
    const { buffer, from, length } = await decoded(playableFiles(files), (address) => downloads.get(address, urgency));
    return ({ volume, loop, speed, inStepWith, ended }) => {
      const context = this.#context!;
      if (context.state !== 'running') context.resume().catch(() => {}); // a call or an alarm has taken the sound away
      const source = new AudioBufferSourceNode(context, { buffer, loop, loopStart: from, loopEnd: from + length, playbackRate: speed });
      const loudness = new GainNode(context, { gain: volume });
      source.connect(loudness).connect((this.#output ??= limited(context)));
      source.addEventListener('ended', ended);
      const now = context.currentTime;
      const first = (inStepWith ? (this.#places.get(inStepWith)?.() ?? 0) : 0) % length;
      source.start(now, from + first);
      const fade = (to: number, ms: number) => {
        const { gain } = loudness;
        const now = context.currentTime;
        gain
          .cancelScheduledValues(now)
          .setValueAtTime(gain.value, now)
          .linearRampToValueAtTime(to, now + ms / 1000);
      };
      const voice: Voice = {
        fade,
        loop: (isLooped) => void (source.loop = isLooped),
        speed: (wanted) => void source.playbackRate.setTargetAtTime(wanted, context.currentTime, 0.05),
        stop(ms) {
          fade(0, ms);
          source.stop(context.currentTime + ms / 1000);
        },
      };
      this.#places.set(voice, () => (first + context.currentTime - now) % length);
      return voice;
    };
  }
}

/** Many sounds at once add up to more than a device can play, which would crackle. What is above -3 dB is held there. */
function limited(context: AudioContext): AudioNode {
  const limiter = new DynamicsCompressorNode(context, { threshold: -3, knee: 0, ratio: 20, attack: 0.003, release: 0.1 });
  const usual = new GainNode(context, { gain: 0.8 }); // the limiter makes everything louder by nearly 2 dB
  limiter.connect(usual).connect(context.destination);
  return limiter;
}

/** What a file sounds like, and where in it the sound itself lies, in seconds. */
interface Recording {
  readonly buffer: AudioBuffer;
  readonly from: number;
  readonly length: number;
}
/**
 * MP3 has silence at both ends, of which some browsers cut off a part. A loop would stumble over it, and an effect come too late.
 * Our files' names tell how long the sound itself is.
 */
function recording(buffer: AudioBuffer, address: string, file: Uint8Array): Recording {
  const { duration } = buffer;
  const length = Number(/\.d(\d+)\.mp3$/.exec(withoutQuery(address))?.[1] ?? Infinity) / 1e6;
  if (length > duration - 0.001) return { buffer, from: 0, length: duration };
  const rate = sampleRates[(file[2]! >> 2) & 3]! / ((file[1]! & 8) === 0 ? 2 : 1);
  const silence = silentSamples / rate;
  const isCut = buffer
    .getChannelData(0)
    .subarray(0, (silence * buffer.sampleRate) / 3)
    .some((sample) => Math.abs(sample) > audible);
  return { buffer, from: isCut ? 0 : Math.min(silence, duration - length), length };
}
/** Of MP3; its second version has half as many. */
const sampleRates = [44_100, 48_000, 32_000];
/** That encoding and decoding put before the first one. */
const silentSamples = 1105;
const audible = 0.003;

/** Music beneath everything else is recorded with half the samples. Decoded like that it takes half the memory, too. */
function rateOf(file: ArrayBuffer): number {
  const isOgg = file.byteLength > 44 && new TextDecoder().decode(file.slice(0, 4)) === 'OggS';
  const isHalf = isOgg && new DataView(file).getUint32(40, true) === sampleRate / 2;
  return isHalf ? sampleRate / 2 : sampleRate;
}

/** Some versions of Safari say that they play Ogg, and can't decode it. */
async function decoded(addresses: readonly string[], get: (address: string) => Promise<Blob>): Promise<Recording> {
  let failure: unknown;
  for (const address of addresses) {
    const file = await (await get(address)).arrayBuffer();
    try {
      const start = new Uint8Array(file.slice(0, 4)); // decoding takes the file away
      return recording(await new OfflineAudioContext(1, 1, rateOf(file)).decodeAudioData(file), address, start);
    } catch (error) {
      failure = error;
    }
  }
  throw failure;
}

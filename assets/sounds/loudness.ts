import { rate, type Samples } from './samples.ts';

type Filter = readonly [b0: number, b1: number, b2: number, a1: number, a2: number];

function filter(channel: Float64Array, [b0, b1, b2, a1, a2]: Filter): Float64Array {
  const out = new Float64Array(channel.length);
  // What the samples so far add to the next one, and to the one after it.
  for (let i = 0, next = 0, afterNext = 0; i < channel.length; i++) {
    const value = channel[i]!;
    const heard = (out[i] = b0 * value + next);
    next = b1 * value - a1 * heard + afterNext;
    afterNext = b2 * value - a2 * heard;
  }
  return out;
}

function shelf(): Filter {
  const [k, q, v, w] = [Math.tan((Math.PI * 1681.97) / rate), 0.7072, 10 ** (4 / 20), 10 ** (4 / 40)];
  const a = 1 + k / q + k * k;
  return [
    (v + (w * k) / q + k * k) / a,
    (2 * (k * k - v)) / a,
    (v - (w * k) / q + k * k) / a,
    (2 * (k * k - 1)) / a,
    (1 - k / q + k * k) / a,
  ];
}
function highPass(from: number): Filter {
  const [k, q] = [Math.tan((Math.PI * from) / rate), 0.5003];
  const a = 1 + k / q + k * k;
  return [1, -2, 1, (2 * (k * k - 1)) / a, (1 - k / q + k * k) / a];
}

/**
 * Loudness as ears weigh it (ITU-R BS.1770): of the loudest 0.4 seconds of an effect, or of a whole loop.
 * `from`: hertz below which nothing is heard; a phone's speaker begins at 300.
 */
function loudnessOf(sound: Samples, from = 38.135): number {
  const power = powerOf(sound, from);
  const size = sound.loop ? power.length : Math.round(0.4 * rate);
  let [sum, most] = [0, 0];
  for (let i = 0; i < power.length; i++) {
    sum += power[i]! - (i >= size ? power[i - size]! : 0);
    most = Math.max(most, sum);
  }
  return loudnessFrom(most / size);
}
const loudnessFrom = (power: number) => -0.691 + 10 * Math.log10(power || 1e-12);

/** Of each sample, as ears weigh it. */
function powerOf({ left, right }: Samples, from = 38.135): Float64Array {
  const [l, r] = [left, right].map((channel) => filter(filter(channel, shelf()), highPass(from))) as [Float64Array, Float64Array];
  return l.map((value, i) => value ** 2 + r[i]! ** 2);
}

/** Of a whole programme, by the same standard: what is far softer than the rest doesn't count. */
export function integratedLoudness(sound: Samples): number {
  const power = powerOf(sound);
  const [size, hop] = [0.4 * rate, 0.1 * rate];
  const blocks: number[] = [];
  for (let start = 0; start + size <= power.length; start += hop) {
    let sum = 0;
    for (let i = start; i < start + size; i++) sum += power[i]!;
    blocks.push(sum / size);
  }
  const mean = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0) / (values.length || 1);
  const louderThan = (floor: number) => blocks.filter((block) => loudnessFrom(block) > floor);
  return loudnessFrom(mean(louderThan(loudnessFrom(mean(louderThan(-70))) - 10)));
}

/** The highest point of the wave, in decibels, also between the samples: that is where a device clips. */
export function truePeak({ left, right }: Samples): number {
  const [between, reach] = [4, 6];
  const taps = Array.from({ length: between }, (_, phase) =>
    Array.from({ length: 2 * reach }, (_, i) => {
      const x = i - reach + 1 - phase / between;
      const window = 0.5 + 0.5 * Math.cos((Math.PI * x) / (reach + 1));
      return x === 0 ? 1 : (Math.sin(Math.PI * x) / (Math.PI * x)) * window;
    }),
  );
  let highest = 0;
  for (const channel of [left, right])
    for (let i = reach; i < channel.length - reach; i++) {
      if (Math.abs(channel[i]!) < highest * 0.5) continue; // no wave climbs that far between two samples
      for (const phase of taps) {
        let value = 0;
        for (let tap = 0; tap < 2 * reach; tap++) value += channel[i + tap - reach + 1]! * phase[tap]!;
        highest = Math.max(highest, Math.abs(value));
      }
    }
  return decibel(highest);
}

/** Brings a sound to its loudness; peaks bend softly and stay below -1 dB. */
export function master(sound: Samples, loudness: number): void {
  const bend = (value: number) =>
    Math.abs(value) < 0.6 ? value : Math.sign(value) * (0.6 + 0.28 * Math.tanh((Math.abs(value) - 0.6) / 0.28));
  const channels = [sound.left, sound.right];
  for (let tries = 0; tries < 8; tries++) {
    const off = loudness - loudnessOf(sound);
    if (Math.abs(off) < 0.1) break;
    const gain = 10 ** (off / 20);
    for (const channel of channels) for (let i = 0; i < channel.length; i++) channel[i] = bend(channel[i]! * gain);
  }
  if (sound.loop) return;
  const fade = rate * 0.03;
  for (const channel of channels) for (let i = 0; i < fade; i++) channel[channel.length - 1 - i]! *= i / fade;
}

const decibel = (value: number) => 20 * Math.log10(value || 1e-9);

/** What would disturb a player's ear; nothing when the sound is as it should be. */
export function faultsOf(sound: Samples, loudness: number): string[] {
  const { left, right, loop } = sound;
  const peak = decibel([left, right].reduce((most, channel) => channel.reduce((high, value) => Math.max(high, Math.abs(value)), most), 0));
  const jump = (i: number) => Math.abs(left.at(i)! - left.at(i - 1)!);
  const before = Math.max(...Array.from({ length: 20 }, (_, i) => jump(-i - 1)));
  const clicks = loop ? jump(0) > 0.0005 + 2 * before : Math.max(Math.abs(left[0]!), Math.abs(left.at(-1)!)) > 0.003;
  const heard = loudnessOf(sound);
  const lost = heard - loudnessOf(sound, 300);
  const checks = {
    'is clipped': peak > -1,
    [`has a loudness of ${heard.toFixed(1)} dB instead of ${loudness}`]: Math.abs(heard - loudness) > 0.7,
    'clicks at its ends': clicks,
    [`loses ${lost.toFixed(1)} dB on a phone speaker`]: lost > 6,
  };
  return Object.entries(checks).flatMap(([fault, isThere]) => (isThere ? [fault] : []));
}

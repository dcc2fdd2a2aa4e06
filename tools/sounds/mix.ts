import { rate, type Samples } from '../../assets/sounds/samples.ts';
import { synthesise } from '../../assets/sounds/synthesiser.ts';
import type { Sounds as Tracks } from '../../assets/sounds/track.ts';
import type { Change, Played } from './minute.ts';

/** The value at each moment, asked for in order of time. */
function follow(changes: readonly Change[]): (time: number) => number {
  let [next, from, now] = [0, changes[0]!.to, changes[0]!.to];
  return (time) => {
    while (next < changes.length && changes[next]!.at <= time) {
      from = now;
      next++;
    }
    const { at, to, within } = changes[Math.max(0, next - 1)]!;
    return (now = within > 0 && time < at + within ? from + ((to - from) * (time - at)) / within : to);
  };
}

/** What a device without any limiter would play. Whoever mixes more than once may keep what was `recorded`. */
export function mix(played: readonly Played[], tracks: Tracks, seconds: number, recorded = new Map<string, Samples>()): Samples {
  const count = Math.round(seconds * rate);
  const into: Samples = { left: new Float64Array(count), right: new Float64Array(count), loop: false };
  const record = (name: string) => {
    try {
      return synthesise(tracks[name]!());
    } catch (cause) {
      throw new Error(`The sound "${name}" can't be used: ${(cause as Error).message}`, { cause });
    }
  };
  for (const { name, at, loop, first, volumes, speeds, end } of played) {
    const clip = recorded.get(name) ?? record(name);
    recorded.set(name, clip);
    const [volumeAt, speedAt, size] = [follow(volumes), follow(speeds), clip.left.length];
    let place = first * rate;
    let [volume, speed] = [0, 1];
    for (let i = Math.max(0, Math.round(at * rate)); i < Math.min(count, end * rate); i++) {
      if (i % 32 === 0 || i === Math.round(at * rate)) [volume, speed] = [volumeAt(i / rate), speedAt(i / rate)];
      const [low, part] = [Math.floor(place), place % 1];
      if (!loop && low + 1 >= size) break;
      const [one, other] = [low % size, (low + 1) % size];
      into.left[i]! += volume * (clip.left[one]! * (1 - part) + clip.left[other]! * part);
      into.right[i]! += volume * (clip.right[one]! * (1 - part) + clip.right[other]! * part);
      place += speed;
    }
  }
  return into;
}

/** A file that any player opens. */
export function wave({ left, right }: Samples): Buffer {
  const data = Buffer.alloc(44 + 4 * left.length);
  data.write('RIFF', 0);
  data.writeUInt32LE(36 + 4 * left.length, 4);
  data.write('WAVEfmt ', 8);
  data.writeUInt32LE(16, 16);
  data.writeUInt16LE(1, 20);
  data.writeUInt16LE(2, 22);
  data.writeUInt32LE(rate, 24);
  data.writeUInt32LE(4 * rate, 28);
  data.writeUInt16LE(4, 32);
  data.writeUInt16LE(16, 34);
  data.write('data', 36);
  data.writeUInt32LE(4 * left.length, 40);
  const whole = (value: number) => Math.round(32_767 * Math.max(-1, Math.min(1, value)));
  for (let i = 0; i < left.length; i++) {
    data.writeInt16LE(whole(left[i]!), 44 + 4 * i);
    data.writeInt16LE(whole(right[i]!), 46 + 4 * i);
  }
  return data;
}

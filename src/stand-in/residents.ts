import { clock } from '../runtime/clock.ts';
import { Random } from '../runtime/random.ts';
import { avatarOf, nameOf } from './names-and-avatars.ts';
import type { Person } from './player.ts';
import type { Season } from './time.ts';

const firstId = 1_000_000;

/** Chance that is the same whenever and wherever it is asked for with the same words. */
export function seeded(...words: readonly (string | number)[]): Random {
  let hash = 0x811c9dc5;
  for (const letter of words.join('\n')) hash = Math.imul(hash ^ letter.charCodeAt(0), 0x01000193);
  return new Random(hash);
}

/** Made-up people, so that a lone player has company. Nothing is saved of them: all that they do follows from the time. */
export const residents: readonly Readonly<Person>[] = Array.from({ length: 200 }, (_, i) => ({
  id: firstId + i,
  name: nameOf(firstId + i),
  avatar: avatarOf(firstId + i),
  level: 3 + Math.floor(seeded('level', i).nextDouble() ** 2 * 240),
}));

export const residentWith = (id: number): Readonly<Person> | undefined => residents[id - firstId];

/** Always the same ones for the same words: `residentsFor(8, 'friends', player.id)`. */
export const residentsFor = (count: number, ...words: readonly (string | number)[]): Readonly<Person>[] =>
  seeded(...words).sample(residents, count);

/** They score in so many sittings of a season. */
const sittings = 40;

/** What somebody has by now of the `final` points that they will have when the season ends. */
export function earnedSoFar(final: number, { startsAt, endsAt }: Season, chance: Random): number {
  const passed = (clock.now() - startsAt) / (endsAt - startsAt);
  let part = 0;
  for (let sitting = 0; sitting < sittings; sitting++) {
    const [when, size] = [chance.nextDouble(), 0.5 + chance.nextDouble()];
    if (sitting === 0 || when <= passed) part += size / sittings;
  }
  return Math.ceil(final * part);
}

export interface Deed {
  /** The same whenever it is asked for, so that a gift is collected once. */
  readonly id: string;
  readonly by: Readonly<Person>;
  readonly at: number;
}

/** What some residents have done after `from` and until `to`, about once in `everyMs`: gifts, lines of a chat. The newest `most`, oldest first. */
export function deeds(what: string, who: readonly Person[], { everyMs, from, to, most = 50 }: Often): Deed[] {
  const last = Math.floor(to / everyMs);
  const found: Deed[] = [];
  for (let turn = Math.max(Math.floor(from / everyMs), last - most); turn <= last; turn++) {
    const chance = seeded(what, turn);
    const [at, by] = [Math.floor((turn + chance.nextDouble()) * everyMs), chance.pick(who)];
    if (by && at > from && at <= to) found.push({ id: `${what}-${turn}`, by, at });
  }
  return found.slice(-most);
}
interface Often {
  readonly everyMs: number;
  readonly from: number;
  readonly to: number;
  readonly most?: number;
}

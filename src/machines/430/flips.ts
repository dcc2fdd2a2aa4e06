import type { Spin } from '../../machine/answer.ts';
import { swapped } from '../../machine/kit/strips.ts';
import { feature } from '../../machine/machine.ts';
import { progressive } from '../../machine/progressive.ts';
import type { Random } from '../../runtime/random.ts';

export const [scatter, chime] = [1, 13];
/** Each shows a better symbol on its back. */
const flippingIcons: Readonly<Record<number, number>> = { 11: 4, 10: 3, 9: 2 };
/** Those that turn over in each state: the mode of the free spins, or one less than the wind in regular spins. */
export const flipsByState: Readonly<Record<number, readonly number[]>> = { 0: [11], 1: [11, 10], 2: [11, 10, 9] };

type Flips = Readonly<Record<number, number>>;
export const flipsIn = (state: number): Flips =>
  Object.fromEntries((flipsByState[state] ?? []).map((icon) => [icon, flippingIcons[icon]!]));

/** In regular spins each chime on the reels is a stronger wind. */
export function flipsFor(spin: Spin): Flips {
  const isFree = spin.was === 'freeSpin' || spin.next === 'freeSpin';
  return flipsIn(isFree ? spin.freeSpins.mode : progressive(spin, 0).progress - 1);
}

/** The server sends the fronts. A machine that is opened between regular spins shows them. */
function turnedOver(spin: Spin): Partial<Spin> {
  const flips = spin.was === 'start' && spin.next !== 'freeSpin' ? {} : flipsFor(spin);
  const turn = (icon: number) => flips[icon] ?? icon;
  const fields = spin.fields.map((reels) => reels.map((lines) => lines.map(turn)));
  const turned = <L extends { readonly iconId: number }>(lines: readonly L[]) =>
    lines.map((line) => ({ ...line, iconId: turn(line.iconId) }));
  return { fields, reels: fields[spin.playing[0]!]!, combinations: turned(spin.combinations), lines: turned(spin.lines) };
}

const plain = [2, 3, 4, 5, 6, 7, 8] as const;
const toCorrect = new Set([scatter, chime]);

/** What looks in from above must not promise a chime or a scatter, and nothing hangs above a chime that has landed. */
const corrected = (icon: number, reel: number, { spin, field, random }: { spin: Spin; field: number; random: Random }): number =>
  toCorrect.has(icon) || spin.fields[field]?.[reel]?.includes(chime) ? random.pick(plain)! : icon;

export const flips = feature({
  play: {},
  takes: [chime],
  brings: {
    pictures: { [chime]: 'chime' },
    converters: [turnedOver],
    strips: [swapped(flipsFor, { when: ({ next }) => next === 'freeSpin' })],
    aboveResult: corrected,
  },
});

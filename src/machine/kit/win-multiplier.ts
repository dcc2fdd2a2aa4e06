import { areaOf, type Spin } from '../answer.ts';
import { feature, type Machine, optionsOf } from '../machine.ts';
import { flight } from '../screen.ts';
import { money } from '../steps/money.ts';
import { columnsIn, type During, playsIn } from './detectors.ts';

const defaults = {
  /** What a win may be multiplied by. The higher, the rarer. */
  multipliers: [2, 3, 5] as readonly number[],
  /** How many wins are. */
  chance: 0.08,
  /** False: another feature of the machine decides what multiplies a win. */
  byLuck: true,
  /** Tells it over the reels, with a text "value" and the state "show". */
  scene: 'slot/popups/winMultiplier/scene.object',
};
export type Settings = typeof defaults & During & { readonly read: (spin: Spin) => Multiplied | undefined };

interface Multiplied {
  readonly multiplier: number;
  /** The win without it. */
  readonly originalWin: number;
}

/** Where an answer tells only the multiplier, the win tells the rest. */
export function winMultiplierOf({ multiplier: told, win }: Pick<Spin, 'multiplier' | 'win'>): Multiplied | undefined {
  const { multiplier = 0, originalWin = 0 } = told ?? {};
  return multiplier > 1 && win > 0 ? { multiplier, originalWin: originalWin || Math.round(win / multiplier) } : undefined;
}

/**
 * The server multiplies what a spin has won. While its lines are shown, the win box counts to what they pay by themselves,
 * then the multiplier flies into it. The balance waits for that, or it would tell beforehand. `of`: where the answer has other
 * words for it.
 */
export function winMultiplier({
  of = winMultiplierOf,
  ...options
}: Partial<typeof defaults> & During & { readonly of?: (spin: Spin) => Multiplied | undefined } = {}) {
  const settings = { ...defaults, ...options };
  const isOn = ({ was, freeSpins }: Spin) => was !== 'start' && playsIn(settings, was, freeSpins.mode);
  const read = (spin: Spin) => (isOn(spin) ? of(spin) : undefined);
  return feature({
    model: read,
    play: {
      duringWinLines: (now, { spin }) => now && money.countUpTo(spin.total - spin.win + now.originalWin),
      afterWinLines: (now, { spin }) =>
        now && [
          flight(settings.scene, {
            from: areaOf(columnsIn({ fields: spin.fields, playing: spin.playing.slice(0, 1) }).flat()),
            to: 'win',
            texts: { value: `×${now.multiplier}` },
            before: 'show',
          }),
          money.pay,
        ],
    },
    brings: {
      holdsWin: (spin) => read(spin) !== undefined,
      panel: { total: (spin) => (read(spin) ? undefined : spin.total), linesWin: (spin) => read(spin)?.originalWin },
    },
    rules: { winMultiplier: { ...settings, read } },
  });
}

/** The player is not to know the whole win before its lines have been shown. */
export const isMultipliedLater = (spin: Spin, machine: Machine): boolean =>
  optionsOf(machine, 'winMultiplier').some(({ read }) => read(spin) !== undefined);

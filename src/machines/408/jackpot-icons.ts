import { type Grid, inFreeSpin, keyOf, type Spin, type Test } from '../../machine/answer.ts';
import type { Tiers } from '../../machine/kit/jackpots.ts';
import { mixed, notAbove, sprinkled } from '../../machine/kit/strips.ts';
import { feature } from '../../machine/machine.ts';
import type { IconRule } from '../../machine/presentation.ts';
import { Random } from '../../runtime/random.ts';

export const tiers = { minor: 20, major: 150 } as const satisfies Tiers;
export type Tier = keyof typeof tiers;

/** On each of these reels, one of its icons, or one that may be any, wins a jackpot. */
export const jackpotReels: readonly number[] = [1, 2, 3];
export const jackpotIcons: Readonly<Record<Tier, number>> = { minor: 12, major: 13 };
export const anyJackpot = 14;
/** It runs past in free spins and never lands. */
const mystery = 15;
export const allJackpotIcons = [...Object.values(jackpotIcons), anyJackpot];
const rarelyShown = new Set<number>([jackpotIcons.major]);

/** The jackpots that these reels win, the highest one first, and what each "any" on them stands for. */
export function jackpotsOn(reels: Grid, field = 0): { readonly won: Tier[]; readonly standsFor: Readonly<Record<string, number>> } {
  const standsFor: Record<string, number> = {};
  const won = (Object.keys(tiers) as Tier[]).reverse().filter((tier) => {
    const needed: string[] = [];
    for (const reel of jackpotReels) {
      if (reels[reel]!.includes(jackpotIcons[tier])) continue;
      const line = reels[reel]!.findIndex((icon, line) => icon === anyJackpot && !(keyOf({ field, reel, line }) in standsFor));
      if (line < 0) return false;
      needed.push(keyOf({ field, reel, line }));
    }
    for (const cell of needed) standsFor[cell] = jackpotIcons[tier];
    return true;
  });
  return { won, standsFor };
}

const random = new Random(); // only for looks
const anyOf = (icons: readonly number[]) => random.weighted(icons.map((icon) => [icon, rarelyShown.has(icon) ? 1 : 3]));

/** In free spins the ice has melted: what may be any jackpot comes down as the one that it helps to win, or as any that wins nothing. */
const melted: IconRule = (reels, _, field) => {
  const { standsFor } = jackpotsOn(reels, field);
  return reels.map((lines, reel) =>
    lines.map((icon, line) =>
      icon === anyJackpot ? (standsFor[keyOf({ field, reel, line })] ?? anyOf(Object.values(jackpotIcons))) : icon,
    ),
  );
};
const when =
  (test: Test): IconRule =>
  (icons, spin, field) =>
    test(spin) ? melted(icons, spin, field) : icons;

const isFreeSpinNext = ({ next }: Spin) => next === 'freeSpin';

export const jackpotsOnReels = feature({
  play: {},
  takes: [...allJackpotIcons, mystery],
  brings: {
    pictures: { [jackpotIcons.minor]: 'minor', [jackpotIcons.major]: 'major', [anyJackpot]: 'frozen' },
    strips: [
      sprinkled(mystery, 5, { when: isFreeSpinNext, reels: jackpotReels }),
      mixed([mystery], Object.values(jackpotIcons), { when: isFreeSpinNext }),
    ],
    aboveResult: notAbove(allJackpotIcons, (_, { random }) => random.nextInRange(2, 12)),
    stops: [when(inFreeSpin)],
    opening: [when(({ freeSpins }) => freeSpins.total > freeSpins.left)],
  },
});

import { cells, inFreeSpin, keyOf, type Spin, wonCells } from '../../machine/answer.ts';
import { feature, type Recipe } from '../../machine/machine.ts';
import { play, playOnce } from '../../machine/screen.ts';

/** Wilds of free spins, by how many times they let the reels pay. */
export const iconMultipliers: Readonly<Record<number, number>> = { 12: 2, 13: 3, 14: 5 };
export const multiplierIcons = Object.keys(iconMultipliers).map(Number);

/** The server's modes are 11, 12 and 13: only their last digit says how many kinds of multipliers may come. */
const correctFreeSpinsModeId = (mode: number): number => mode % 10;
export const modes = [11, 12, 13];
export const iconsInMode = (mode: number): readonly number[] => multiplierIcons.slice(0, correctFreeSpinsModeId(mode) || 1);

/** The first multiplier on a win line, in the order of the answer; -1 without one. */
export function multiplierIn(spin: Pick<Spin, 'fields' | 'playing' | 'lines'>): {
  readonly multiplier: number;
  readonly cell: string | undefined;
} {
  const won = wonCells(spin);
  const found = cells(spin, ...multiplierIcons).find((cell) => won.has(keyOf(cell)));
  if (!found) return { multiplier: -1, cell: undefined };
  return { multiplier: iconMultipliers[spin.fields[found.field]![found.reel]![found.line]!]!, cell: keyOf(found) };
}

export const scene = 'slot/popups/multiplier/scene.object';

export const multipliers = feature({
  when: inFreeSpin,
  model: multiplierIn,
  play: {
    beforeWinLines: ({ multiplier, cell }) =>
      multiplier > 0 && [play(cell!, 'win'), playOnce(scene, 'show', { texts: { value: `×${multiplier}` } })],
  },
  takes: multiplierIcons,
  brings: {
    wildIcons: multiplierIcons,
    marks: { multiplier: (icon) => (icon in iconMultipliers ? { text: `×${iconMultipliers[icon]}`, at: 'top right' } : undefined) },
  } satisfies Recipe,
});

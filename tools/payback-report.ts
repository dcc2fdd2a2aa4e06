import { times } from '../src/machine/stand-in/reels.ts';
import type { Rulebook } from '../src/machine/stand-in/rulebook.ts';
import { estimateOf, returnsOf } from '../src/machine/stand-in/tune.ts';
import { keepOdds, readRulebook, withKeptOdds } from '../src/machines/rulebooks.ts';

const percent = (part: number) => (100 * part).toFixed(1);

function brings(rulebook: Rulebook, spins: number, seed: number, outcome = '', choice = 0): number {
  const { lines, rest } = returnsOf(rulebook, spins, seed, rulebook.deals[outcome], choice);
  return lines + rest;
}

/** Tunes the machine if need be. Then other players than those of the tuning try it, all that it sells, and all that it lets them choose. */
export async function reportOf(id: number): Promise<string> {
  const untuned = await readRulebook(id);
  const rulebook = withKeptOdds(untuned) ?? keepOdds(untuned);
  const { mean, error } = estimateOf(times(8, (player) => brings(rulebook, 40_000, 1000 + player)));
  const lines = [`machine ${id}: ${percent(mean)} % ± ${percent(2 * error)}`];

  for (const { buy, pickBonus } of Object.values(rulebook.machine.features ?? {}).flatMap((feature) => feature?.rules ?? [])) {
    // What a feature offers in the middle of a round is worth as much as that round.
    if (buy && !buy.route) lines.push(`  ${buy.name} for ${buy.bets} bets: ${percent(brings(rulebook, 5000, 1, buy.deal) / buy.bets)} %`);
    if (!pickBonus?.open) continue;
    const choices = pickBonus.prizes.map((_, choice) => brings(rulebook, 3000, 1, pickBonus.name, choice).toFixed(1));
    lines.push(`  the choices of ${pickBonus.name} bring ${choices.join(', ')} bets`);
  }
  return lines.join('\n');
}

/**
 * `npm run payback`, or of some machines `npm run payback 1 664`: what each gives back of all bets, as the mean of ten
 * players with 100,000 spins each, and how far they lie apart. Then the same for all that it sells and lets players choose.
 * A machine that is new or has changed is tuned first; commit its `odds-<N>.json`.
 */
import { registry } from '../src/machines/registry.ts';
import type { Rulebook } from '../src/machine/server/rulebook.ts';
import { readRulebook } from '../src/machine/server/load-rulebook.ts';
import { keepOdds, withKeptOdds } from '../src/machine/server/odds.ts';
import { times } from '../src/machine/server/reels.ts';
import { returnsOf } from '../src/machine/server/tune.ts';

const percent = (part: number, digits = 1) => (100 * part).toFixed(digits);

function brings(rulebook: Rulebook, spins: number, seed: number, outcome = '', choice = 0): number {
  const { lines, rest } = returnsOf(rulebook, spins, seed, rulebook.deals[outcome], choice);
  return lines + rest;
}

const wanted = process.argv.slice(2).map(Number);
for (const id of wanted.length ? wanted : Object.keys(registry).map(Number)) {
  const untuned = await readRulebook(id);
  const rulebook = withKeptOdds(untuned) ?? keepOdds(untuned);
  const players = times(10, (player) => brings(rulebook, 100_000, 2 + player));
  const mean = players.reduce((sum, each) => sum + each) / players.length;
  console.log(`machine ${id}: ${percent(mean)} % (${percent(Math.min(...players), 0)} to ${percent(Math.max(...players), 0)})`);

  for (const { buy, pickBonus } of Object.values(rulebook.machine.features ?? {}).flatMap((feature) => feature?.rules ?? [])) {
    if (buy) console.log(`  ${buy.name} for ${buy.bets} bets: ${percent(brings(rulebook, 20_000, 1, buy.deal) / buy.bets)} %`);
    if (!pickBonus?.open) continue;
    const choices = pickBonus.prizes.map((_, choice) => brings(rulebook, 10_000, 1, pickBonus.name, choice).toFixed(1));
    console.log(`  the choices of ${pickBonus.name} bring ${choices.join(', ')} bets`);
  }
}

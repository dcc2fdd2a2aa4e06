import { expect, test } from 'vitest';
import { lucky, type Rulebook } from '../../src/machine/stand-in/rulebook.ts';
import { newMachineState, nextRoute, play, ServerSpin } from '../../src/machine/stand-in/server-spin.ts';
import { faces } from '../../src/machines/registry.ts';
import { openRulebook } from '../../src/machines/rulebooks.ts';
import { sum } from '../../src/runtime/numbers.ts';
import { Random } from '../../src/runtime/random.ts';
import { economy } from '../../src/stand-in/economy.ts';
import { newPlayer, type Player } from '../../src/stand-in/player.ts';

/** In half an hour, with all answers that a spin brings. */
const spinsADay = 450;

/** One sitting of somebody who has collected the timed bonus thrice, takes what levels bring, and bets what lasts for a while. */
function sitDown(player: Player, rulebook: Rulebook, random: Random, spins: number): void {
  const state = newMachineState(economy.bets[0].bet);
  player.coins += 3 * economy.timedBonus.coins(player.level);
  for (let answers = 0; answers < spins;) {
    const allowed = economy.bets.filter(({ level }) => level <= player.level);
    state.bet = (allowed.findLast(({ bet }) => bet <= player.coins / 250) ?? economy.bets[0]).bet;
    const before = player.level;
    let route = 'spin';
    do {
      const deal = route === 'spin' ? lucky(rulebook, random) : rulebook.routes[route];
      play(new ServerSpin(rulebook, player, state, random, { route, choice: 0 }, deal));
      route = nextRoute(state);
      answers++;
    } while (route !== 'spin');
    for (let level = before + 1; level <= player.level; level++) player.coins += economy.levelGift(level);
  }
}

test('who plays half an hour a day is at level 5 after ten minutes, at about 30 after a week, and never out of coins', async () => {
  const players = await Promise.all(
    [1, 2, 3, 4, 5, 6].map(async (seed) => {
      const [random, player, levels] = [new Random(seed), newPlayer(), [] as number[]];
      const newest = () => faces.filter(({ level }) => level <= player.level).at(-1 - random.next(4))!.machine;
      for (const spins of [spinsADay / 3, (spinsADay * 2) / 3, ...Array<number>(6).fill(spinsADay)]) {
        sitDown(player, await openRulebook(newest()), random, spins);
        expect(player.coins).toBeGreaterThan(100 * economy.bets[0].bet);
        levels.push(player.level);
      }
      return { first: levels[0]!, last: levels.at(-1)! };
    }),
  );
  const meanOf = (time: 'first' | 'last') => sum(players.map((player) => player[time])) / players.length;
  expect(Math.round(meanOf('first'))).toBe(5);
  expect(meanOf('last')).toBeGreaterThan(25);
  expect(meanOf('last')).toBeLessThan(35);
});

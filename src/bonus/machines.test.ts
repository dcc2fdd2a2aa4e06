import { expect, test } from 'vitest';
import { GameServer } from '../framework/testkit.ts';
import { sampleMachine } from '../machine/kit/samples.ts';
import { rulebookOf } from '../machine/stand-in/rulebook.ts';
import { playing } from '../machine/stand-in/stand-in.ts';
import { returnsOf } from '../machine/stand-in/tune.ts';
import { readAnswer } from '../machine/wire/read-answer.ts';
import { Random } from '../runtime/random.ts';
import { choose, finish, heldBonusGames, playsBonusGame } from './games.stand-in.ts';

/** One choice, five bets and three free spins. */
const rules = playsBonusGame<{ isOver: boolean }>({
  types: ['WHEEL'],
  begin: () => ({ isOver: false }),
  choices: () => [0],
  play: (game) => void (game.isOver = true),
  prize: ({ isOver }) => (isOver ? { bets: 5, freeSpins: 3 } : undefined),
  tell: () => ({}),
});

test.each([585, 491] as const)('a game that machine %i has won pays there, and its free spins wait for who comes back', (id) => {
  const machine = sampleMachine('externalBonus', id);
  const play = playing(rulebookOf(machine), new Random(3));
  const server = new GameServer();
  const ask = (route: string, outcome?: string) => server.change((player) => play(player, { route, bet: 1000 }, outcome));
  const coins = () => server.change((player) => player.coins);
  ask('startGame');
  ask('spin', 'bonusGame');
  const before = coins();
  const [game] = server.change((player) => heldBonusGames(player));
  expect(game).toMatchObject({ type: 'WHEEL', machine: id, bet: 1000 });

  server.change((player) => choose(player, game!.gameId, 0));
  server.change((player) => finish(player, game!.gameId));
  const bet = { baseBet: 1000, totalBet: 1000 };
  const spin = readAnswer(ask('startGame'), { machine, route: 'startGame', bet });
  expect([coins() - before, spin.route.next, spin.freeSpins.left]).toEqual([5000, 'freeSpin', 3]);
});

test('tuning counts what the game pays', () => {
  const returns = (bonusGames: readonly (typeof rules)[]) => {
    const rulebook = rulebookOf(sampleMachine('externalBonus'), { bonusGames });
    return returnsOf(rulebook, 100, 1, rulebook.deals['bonusGame']).rest;
  };
  expect(returns([rules]) - returns([])).toBeGreaterThanOrEqual(5);
});

/** Two teams share a board of forty cells. Each round all symbols spin, swords conquer, and what a team holds pays its people. */

import { range, sum } from '../../../runtime/numbers.ts';
import type { Random } from '../../../runtime/random.ts';
import type { TeamGameRules } from '../rules.stand-in.ts';
import { columnCount, type GridSymbol, placeOf, positionAt, positions, rowCount, type Team, type TeamGridState } from './model.ts';

interface GridState extends Omit<TeamGridState, 'team'> {
  team: Record<string, unknown>;
}
const rounds = 6;
/** Bets that a round pays for each point on the board. */
const pointWorth = 0.035;
const winnersGain = 1.5;

const newSymbol = (position: number, team: Team, chance: Random): GridSymbol => {
  const type = chance.weighted([
    ['COIN', 82],
    ['SWORD', 11],
    ['STAR', 7],
  ] as const);
  return { position, team, type, value: type === 'COIN' ? chance.nextInRange(1, 6) : 0 };
};
const neighboursOf = (position: number): number[] => {
  const { row, column } = placeOf(position);
  return [-1, 0, 1]
    .flatMap((up) => [-1, 0, 1].map((aside) => [row + up, column + aside] as const))
    .filter(([r, c]) => r >= 0 && c >= 0 && r < rowCount && c < columnCount && (r !== row || c !== column))
    .map(([r, c]) => positionAt(r, c));
};

export const gridRules: TeamGameRules<GridState> = {
  begin(uid, players, chance) {
    const symbols = range(positions).map((position) =>
      newSymbol(position, placeOf(position).column < columnCount / 2 ? 'RED' : 'BLUE', chance),
    );
    return {
      uid,
      roundId: 0,
      gameOver: false,
      symbols,
      spinning: [],
      attacks: [],
      upgrades: [],
      totals: { RED: 0, BLUE: 0 },
      players: players.map(({ userId, slotId }, i) => ({ userId, slotId, team: i % 2 === 0 ? 'RED' : 'BLUE' })),
      roundsLeft: rounds,
      team: Object.fromEntries(players.map(({ userId }) => [userId, {}])),
    };
  },
  waits: ({ gameOver, roundId }) => (gameOver ? 4000 : roundId === 0 ? 4500 : 6000),
  next(state, _, choices, chance) {
    const conquered = new Map(
      state.attacks.flatMap(({ trigger, targets }) => targets.map((target) => [target.position, { trigger, ...target }] as const)),
    );
    const before = state.symbols;
    state.spinning = [];
    state.symbols = before.map((symbol) => {
      const taken = conquered.get(symbol.position);
      if (taken) return { ...symbol, team: before[taken.trigger]!.team, type: 'MULTIPLIER' as const, value: taken.multiplier };
      if (symbol.type === 'MULTIPLIER') return symbol; // it stays to the end
      state.spinning.push(symbol.position);
      return newSymbol(symbol.position, symbol.team, chance);
    });
    state.upgrades = state.symbols.filter(({ type }) => type === 'STAR').map(({ position }) => position);
    for (const star of state.upgrades)
      for (const near of neighboursOf(star)) {
        const symbol = state.symbols[near]!;
        if (symbol.team === state.symbols[star]!.team && symbol.type === 'COIN')
          state.symbols[near] = { ...symbol, value: symbol.value + 1 };
      }
    state.attacks = state.symbols
      .filter(({ type }) => type === 'SWORD')
      .map(({ position, team }) => {
        // Who cheers in time helps their team's swords.
        const isCheered = state.players.some((player) => player.team === team && choices[player.userId] === 1);
        const foes = neighboursOf(position).filter((near) => state.symbols[near]!.team !== team);
        const anywhere = state.symbols.filter((symbol) => symbol.team !== team).map((symbol) => symbol.position);
        const targets = chance.sample(foes.length > 0 ? foes : anywhere, isCheered ? 3 : 2);
        return { trigger: position, targets: targets.map((target) => ({ position: target, multiplier: chance.nextInRange(2, 6) })) };
      });
    for (const team of ['RED', 'BLUE'] as const) {
      const points = sum(state.symbols.filter((symbol) => symbol.team === team).map(({ value }) => value));
      state.totals = { ...state.totals, [team]: Math.round((state.totals[team] + points * pointWorth) * 10) / 10 };
    }
    state.roundsLeft--;
    if (state.roundsLeft > 0) return;
    state.gameOver = true;
    const winner = state.totals.RED >= state.totals.BLUE ? 'RED' : 'BLUE';
    state.totals = { ...state.totals, [winner]: Math.round(state.totals[winner] * winnersGain * 10) / 10 };
  },
  winOf({ players, totals }, userId) {
    const team = players.find((one) => one.userId === userId)?.team;
    return team ? totals[team] : 0;
  },
};

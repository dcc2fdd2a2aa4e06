/** A mole plunders the garden. Everybody's reel brings something to throw, and it takes many melons to catch it. */

import type { Random } from '../../../runtime/random.ts';
import type { TeamGameRules, TeamPlayer } from '../rules.stand-in.ts';
import type { ItemType, MoleState, PlayerRecord } from './model.ts';

const caughtBrings = [2, 4, 7, 12, 20];
const escapedBrings = [1, 2, 3, 5, 8];
const hearts = 3;
/** Melons that it takes, for each player; a pumpkin counts as three. */
const melonsEach = 0.8;
const stepsInLevel = 4;
const usual: readonly (readonly [ItemType, number])[] = [
  ['WATERMELON', 40],
  ['NONE', 32],
  ['TOMATO', 21],
  ['PUMPKIN', 7],
];
/** For those who have pressed in time. */
const lucky: typeof usual = [
  ['WATERMELON', 62],
  ['NONE', 12],
  ['TOMATO', 15],
  ['PUMPKIN', 11],
];

interface GardenState extends Omit<MoleState, 'team'> {
  team: Record<string, unknown>;
  hits: number;
  steps: number;
}

export const moleRules: TeamGameRules<GardenState> = {
  begin: (uid, players) => ({
    uid,
    roundId: 0,
    level: 0,
    startLevel: true,
    endLevel: false,
    gameOver: false,
    moleState: 'ALIVE',
    showTutorial: false,
    players: players.map(({ userId, slotId }) => ({
      userId,
      slotId,
      health: hearts,
      healthDiff: 0,
      itemType: 'NONE',
      multiplier: 0,
      multiplierDiff: 0,
    })),
    moleMultipliers: caughtBrings,
    moleRunawayMultipliers: escapedBrings,
    team: Object.fromEntries(players.map(({ userId }) => [userId, {}])),
    hits: 0,
    steps: 0,
  }),
  waits: ({ gameOver, roundId }) => (gameOver ? 4000 : roundId === 0 ? 4000 : 6500),
  next(state, players, choices, chance) {
    const wasEnd = state.endLevel;
    Object.assign(state, { startLevel: wasEnd, endLevel: false });
    if (wasEnd) Object.assign(state, { level: state.level + 1, hits: 0, steps: 0, moleState: 'ALIVE' });
    for (const player of state.players) act(player, choices[player.userId] === 1 || !isReal(players, player), state, chance);
    state.steps++;
    const needed = Math.ceil(melonsEach * state.players.length) + state.level;
    if (state.hits >= needed) finishLevel(state, 'CAUGHT', caughtBrings[state.level]!);
    else if (state.steps >= stepsInLevel || state.players.every(({ health }) => health === 0))
      finishLevel(state, 'ESCAPED', escapedBrings[state.level]!);
  },
  winOf: ({ players }, userId) => players.find((one) => one.userId === userId)?.multiplier ?? 0,
};
const isReal = (players: readonly TeamPlayer[], { userId }: PlayerRecord) => players.find((one) => one.userId === userId)?.isReal;

function act(player: PlayerRecord, isLucky: boolean, state: GardenState, chance: Random): void {
  Object.assign(player, { healthDiff: 0, multiplierDiff: 0, itemType: 'NONE' });
  if (player.health === 0) return;
  player.itemType = chance.weighted(isLucky ? lucky : usual);
  if (player.itemType === 'TOMATO') Object.assign(player, { health: player.health - 1, healthDiff: 1 });
  if (player.itemType === 'WATERMELON') earn(player, 1);
  state.hits += player.itemType === 'WATERMELON' ? 1 : player.itemType === 'PUMPKIN' ? 3 : 0;
}
function earn(player: PlayerRecord, bets: number): void {
  player.multiplier += bets;
  player.multiplierDiff += bets;
}

/** The whole team gets what the level brings, also those without hearts. Only a mole that is caught comes back. */
function finishLevel(state: GardenState, moleState: 'CAUGHT' | 'ESCAPED', bets: number): void {
  for (const player of state.players) earn(player, bets);
  const isLast = state.level === caughtBrings.length - 1;
  Object.assign(state, { endLevel: true, moleState, gameOver: moleState === 'ESCAPED' || isLast });
}

/** The way up the tower, as the server keeps it: missions, the wheels between them, and what coin grabs add. */

import { chipsOf, names } from '../../bonus/chips/stand-in.ts';
import { BonusGamePlayed, stateAt } from '../../bonus/games.stand-in.ts';
import { climbsFrom, hasPowerUp } from '../../features/in-machine/power-up/stand-in.ts';
import { editionOf } from '../../machine/editions.ts';
import { winExternalGame } from '../../machine/kit/reel-features.stand-in.ts';
import { averageOfSum } from '../../machine/stand-in/average-bet.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { Rules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { sum } from '../../runtime/numbers.ts';
import { current } from '../../stand-in/current-transaction.ts';
import { hears } from '../../stand-in/events.ts';
import { tell } from '../../stand-in/people.ts';
import type { Player } from '../../stand-in/player.ts';
import { CoinGrabEnded, CurrentMission, finalWheel, ids, missionKeys, MissionProgress, missionWheel } from './events.ts';
import { missionIcons } from './icons.ts';
import { lastStep } from './progress-meter.ts';

interface Mission {
  readonly id: number;
  readonly goal: number;
  readonly limit: number;
}
const spinLimit = 50;
/** By the number of the mission: so many symbols that have won. */
const goals = [3, 5, 4, 8, 2, 6];
const drawn = (id: number): Mission => ({ id, goal: goals[id - 1]!, limit: spinLimit });
/** The tower's own, while no wheel has turned: some wins, or a great one. */
const [someWins, greatWin] = [
  { id: 71, goal: 5, limit: 40 },
  { id: 72, goal: 1, limit: 60 },
] as const satisfies readonly Mission[];
const greatFrom = 3; // bets

const climbing = kept('tower', () => ({
  progress: 0,
  mission: someWins as Mission,
  found: 0,
  spins: 0,
}));
type Climbing = ReturnType<typeof climbing>;
const paidSinceTop = kept('since top of tower', () => ({ bets: 0, spins: 0 }));
/** Since the last great prize, which all of them have paid for. */
function sinceTop(spin: ServerSpin) {
  const [paid, tower] = [paidSinceTop(spin), climbing(spin) as { bets?: readonly number[] }];
  if (!tower.bets) return paid;
  // An older game server has kept them one by one.
  const total = { bets: paid.bets + sum(tower.bets), spins: paid.spins + tower.bets.length };
  delete tower.bets;
  return Object.assign(paid, total);
}

/** Tuning has no player who could hear it. */
const toldTo = (player: Player) => (current.transaction ? player : undefined);

function set(player: Player, now: Climbing, mission: Mission): void {
  Object.assign(now, { mission, found: 0, spins: 0 });
  const amount = { missionId: mission.id, goalLimit: mission.goal, spinLimit: mission.limit };
  const hearer = toldTo(player);
  if (hearer) tell(hearer, CurrentMission, { currentMission: [{ amount }] });
}

function tellProgress(player: Player, amounts: readonly { readonly id: string; readonly amount: number }[]): void {
  const hearer = toldTo(player);
  if (hearer) tell(hearer, CoinGrabEnded, { coinGrabEnded: amounts });
}

/** Each way of getting on is one step. The last one wins the window, every other one the clock. */
function climb(spin: ServerSpin, ways: readonly string[]): void {
  const now = climbing(spin);
  const amounts = ways.map((id) => ({ id, amount: (now.progress = Math.min(lastStep, now.progress + 1)) }));
  tellProgress(spin.player, amounts);
  const isThere = now.progress === lastStep;
  if (isThere) {
    const paid = sinceTop(spin);
    winExternalGame(spin, finalWheel, { bet: averageOfSum(paid.bets, paid.spins, spin.state.bet) });
    Object.assign(paid, { bets: 0, spins: 0 });
  } else winExternalGame(spin, missionWheel);
  // Where nobody turns the wheel, chance draws the next mission at once.
  if (!current.transaction) {
    now.progress %= lastStep;
    set(spin.player, now, drawn(1 + spin.random.next(goals.length)));
  }
}

const isDrawn = ({ id }: Mission) => id <= goals.length;
function foundBy({ lines, won, state, player }: ServerSpin, { id, goal }: Mission): number {
  const icon = missionIcons[id - 1];
  const cells = lines.flatMap(({ iconId, positions }) => (iconId === icon ? positions : []));
  const found = icon !== undefined ? new Set(cells).size : id === greatWin.id ? Number(won >= greatFrom * state.bet) : Number(won > 0);
  return current.transaction && found > 0 && hasPowerUp(player) ? goal : found;
}

function playMission(spin: ServerSpin): void {
  const now = climbing(spin);
  if (now.found >= now.mission.goal) set(spin.player, now, someWins); // its wheel has not been turned
  const { mission } = now;
  now.found = Math.min(mission.goal, now.found + foundBy(spin, mission));
  if (spin.kind === 'spin') {
    now.spins++;
    sinceTop(spin).bets += spin.state.bet;
    sinceTop(spin).spins++;
  }
  const hearer = toldTo(spin.player);
  const told = [
    { id: ids.missionSpins, amount: now.spins },
    { id: ids.missionProgress, amount: now.found },
  ];
  if (hearer) tell(hearer, MissionProgress, { missionProgress: told }, { confirm: false });
  if (now.found === mission.goal) climb(spin, [ids.mainProgress]);
  else if (now.spins >= mission.limit) set(spin.player, now, mission.id === someWins.id ? greatWin : someWins);
}

export const missionRules: Rules = {
  fromBet: climbsFrom,
  afterWins: (spin) => {
    const { kind, state } = spin;
    if (spin.turnsReels) return playMission(spin);
    if (kind !== 'respin' || state.respins.left > 0) return;
    // A coin grab is a lift, which also ends a mission that the player has drawn.
    const now = climbing(spin);
    climb(spin, [ids.mainProgress, ...(isDrawn(now.mission) ? [ids.mainProgressForSkipMission] : [])]);
  },
  deals: {
    missionDone: (spin) => {
      Object.assign(climbing(spin), { mission: someWins, found: someWins.goal - 1, spins: 0 });
      spin.rulebook.deals['win']!(spin);
    },
    lastStep: (spin) => {
      climbing(spin).progress = lastStep - 1;
      spin.rulebook.deals['missionDone']!(spin);
    },
  },
};

const belfry = 502;
const at = (player: Player, machine = 0): Climbing | undefined => {
  const state = editionOf(machine) === belfry ? stateAt(player, machine) : undefined;
  return state && climbing({ state });
};

/** Tells the player of so many steps. */
export function liftTo(player: Player, steps: number): void {
  const now = at(player, belfry);
  if (!now) throw new Error('Only who has sat down can be lifted up the tower.');
  now.progress = steps;
  tellProgress(player, [{ id: ids.mainProgress, amount: steps }]);
}

hears(BonusGamePlayed, (player, { type, machine, prize }) => {
  const now = at(player, machine);
  if (!now) return;
  if (type.startsWith(missionWheel) && prize.mode) set(player, now, drawn(prize.mode));
  if (!type.startsWith(finalWheel)) return;
  liftTo(player, 0);
  set(player, now, someWins);
});

names(ids.mainProgress, (player, machine) => at(player, machine)?.progress);
names(ids.averageBet, (player, machine = 0) => Math.round(chipsOf(player, machine).averageTotalBet));
names(ids.missionSpins, (player, machine) => at(player, machine)?.spins);
names(ids.missionProgress, (player, machine) => at(player, machine)?.found);
names(ids.mission, (player, machine) => {
  const mission = at(player, machine)?.mission;
  return mission && { [missionKeys.missionId]: mission.id, [missionKeys.spinLimit]: mission.limit, [missionKeys.goalLimit]: mission.goal };
});

import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { isRunning, timingOf } from '../../../stand-in/flags.ts';
import { type Goal, goal, isReached, pursues } from '../../../stand-in/goals.ts';
import { grant, type Item, item } from '../../../stand-in/inventory.ts';
import { machinesBetween } from '../../../stand-in/machines.ts';
import { operators, picture } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { residentsFor, seeded } from '../../../stand-in/residents.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { hours, type Season, seasonal } from '../../../stand-in/time.ts';
import type { ChallengeType } from '../../progression/challenge-rules/api.ts';
import { LavaProgressed, LavaServer } from './server.ts';

/** What each stone asks for, in what time the last place on the next one is taken, and how many places that has. Coins are counted in bets. */
const stones: readonly { counts: ChallengeType; target: number; lasts: number; places: number; coins: number; gems?: number }[] = [
  { counts: 'spins', target: 12, lasts: hours(12), places: 48, coins: 2 },
  { counts: 'wins', target: 8, lasts: hours(12), places: 36, coins: 3 },
  { counts: 'coinsWon', target: 20, lasts: hours(12), places: 25, coins: 4, gems: 5 },
  { counts: 'spins', target: 30, lasts: hours(10), places: 15, coins: 6 },
  { counts: 'wins', target: 14, lasts: hours(10), places: 9, coins: 8 },
  { counts: 'coinsBet', target: 40, lasts: hours(10), places: 5, coins: 10, gems: 10 },
];
const starters = 60;
/** In bets, for all who reach the island together. */
const sharedBets = 450;
/** How many of the others the player sees beside them, and fall. */
const [companions, tooSlow] = [3, 2];

interface Race {
  status: 'OPEN' | 'RACING' | 'FALLEN' | 'FINISHED';
  bet: number;
  stone: number;
  since: number;
  goals: Goal[];
  collected: Item[];
}
const begin = (): Race => ({ status: 'OPEN', bet: 0, stone: 0, since: 0, goals: [], collected: [] });

/** How many races the player has ended, and what the last one has paid, for whoever has missed the answer. */
const paidOf = keeps('lavaPaid', () => ({ count: 0, raceId: '', rewards: [] as Item[] }));
const idOf = (player: Player) => `${player.id}-${paidOf(player).count}`;

/** All that a race has won. Whoever has reached the island has a share of its treasure. */
const wonIn = ({ status, bet, collected }: Race): Item[] => [
  ...collected,
  ...(status === 'FINISHED' ? [item(SkuId.COINS, Math.floor((sharedBets * bet) / stones.at(-1)!.places))] : []),
];
type Running = Race & { readonly season: Season };
/** A race whose season has ended: its prizes wait for the player, who sees them before the next one begins. */
const lastOf = keeps('lavaLast', () => ({ race: undefined as Running | undefined }));
/** Pays the race, and lets the player begin anew. */
function settle(player: Player, race: Race): void {
  if (race.status === 'OPEN') return;
  const paid = paidOf(player);
  Object.assign(paid, { count: paid.count + 1, raceId: idOf(player), rewards: grant(player, wonIn(race)) });
  lastOf(player).race = undefined;
  Object.assign(race, begin());
}

const raceOf = seasonal('lavaQuest', timingOf('Lava'), begin, (player, race: Running) => {
  if (race.status === 'RACING') race.status = 'FALLEN';
  if (wonIn(race).length === 0) return settle(player, race);
  lastOf(player).race = { ...race };
  Object.assign(race, begin());
});

/** They stay the same until the race is over, also when the player reaches a level that opens more of them. */
const machinesFor = (player: Player, { season, goals }: Running) =>
  goals[0]?.machines ??
  seeded('lava machines', season.id).sample(
    machinesBetween(1, player.level).filter((id) => id < 1000),
    4,
  );
const rewardsOn = (stone: number, bet: number): Item[] => {
  const { coins, gems } = stones[stone]!;
  return [item(SkuId.COINS, coins * bet), ...(gems ? [item(SkuId.GEMS, gems)] : [])];
};

/** Whoever takes too long finds the next stone full. */
function raceNow(player: Player): Running {
  const current = raceOf(player);
  const race = lastOf(player).race ?? current;
  if (race.status === 'RACING' && clock.now() >= race.since + stones[race.stone]!.lasts) race.status = 'FALLEN';
  return race;
}

function stateOf(player: Player) {
  const race = raceNow(player);
  const { status, stone, goals, collected, season, since } = race;
  const bet = race.bet || usualBet(player);
  const all = residentsFor(starters, 'lava', idOf(player));
  const here = (at: number) => (at === 0 ? starters : stones[at - 1]!.places);
  const faceOf = ({ id, name, avatar }: (typeof all)[number]) => ({ id, name, avatar });
  const missions = stones.map(({ counts, target, places }, index) => ({
    index,
    places,
    rewards: rewardsOn(index, bet),
    type: counts,
    description: '',
    target: goals[index]?.target ?? (counts.startsWith('coins') ? target * bet : target),
    progress: goals[index]?.progress ?? 0,
  }));
  return {
    status,
    raceId: idOf(player),
    endsAt: season.endsAt - clock.now(),
    config: {
      playlistMachineIds: machinesFor(player, race),
      assetId: 'lava_quest',
      finalReward: { sharableCoins: sharedBets * bet },
    },
    missions,
    currentMission: status === 'OPEN' ? undefined : missions[stone],
    stoneHoldsUntil: status === 'RACING' ? since + stones[stone]!.lasts - clock.now() : 0,
    player: faceOf(player),
    racers: all.slice(0, companions).map(faceOf),
    racersCount: here(stone),
    fallen: stone > 0 ? all.slice(-tooSlow).map(faceOf) : [],
    collected,
  };
}

/** Ends a race, which may have been settled already, with the season or by an answer that got lost. */
function endRace(player: Player, raceId: string, mayEnd: (race: Race) => boolean = () => true) {
  const race = raceNow(player);
  if (paidOf(player).raceId !== raceId) {
    if (raceId !== idOf(player) || race.status === 'OPEN') refuse(409, `The race ${raceId} is not run now.`);
    if (!mayEnd(race)) refuse(409, 'The island is not reached yet.');
    settle(player, race);
  }
  return { state: isRunning(player, 'Lava') ? stateOf(player) : undefined, rewards: paidOf(player).rewards };
}

pursues(
  raceOf,
  (player, race) => {
    if (!isRunning(player, 'Lava') || race(player).status !== 'RACING') return [];
    const { status, goals, stone } = raceNow(player);
    return status === 'RACING' ? goals.slice(stone, stone + 1) : [];
  },
  (player, [goal]) => {
    const race = raceOf(player);
    if (isReached(goal)) {
      race.collected.push(...rewardsOn(race.stone, race.bet));
      Object.assign(race, { stone: race.stone + 1, since: clock.now() });
      if (race.stone === stones.length) race.status = 'FINISHED';
    }
    tell(player, LavaProgressed, stateOf(player), { confirm: false });
  },
);

export const lavaRaceOf = raceOf;
export function joinsRace(player: Player): void {
  const race = raceNow(player);
  if (race.status !== 'OPEN') return;
  const [bet, machines] = [usualBet(player), machinesFor(player, race)];
  const goals = stones.map(({ counts, target }) => goal({ counts, target: counts.startsWith('coins') ? target * bet : target, machines }));
  Object.assign(race, { status: 'RACING', bet, since: clock.now(), goals });
}

export const lavaStandIn = standIn(LavaServer, {
  getState: (player) => ({ state: isRunning(player, 'Lava') || raceNow(player).status !== 'OPEN' ? stateOf(player) : undefined }),
  joinChallenge(player) {
    if (!isRunning(player, 'Lava')) refuse(410, 'There is no race now.');
    joinsRace(player);
    return { state: stateOf(player) };
  },
  giveupChallenge: (player, { raceId }) => endRace(player, raceId),
  finishChallenge: (player, { raceId }) => endRace(player, raceId, ({ status }) => status === 'FINISHED'),
});

/** From the shore to the island, in half widths of the ladder. */
const offsets = [-0.3, 0.7, 0.05, -0.85, -0.15, 0.6];
operators({
  assets: {
    lava_quest: [
      { name: 'ladder', kind: 'OBJECT', data: { missionLayout: 'own', missions: offsets.map((offset) => ({ offset })) } },
      picture('tutorial_widget_progress_02_image', 'LavaQuest/hint'),
    ],
  },
  settings: { LAVA_QUEST: { lavaQuest: { arenaAutocloseSec: 3, amountOfSpinsToFirstActivation: 12, activationSpinsCooldown: 40 } } },
});

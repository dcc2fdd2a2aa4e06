import { range, sum } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { hears, TimePassed } from '../../../stand-in/events.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { coinsAndGems, coinsWorthBets, grant, type Item, item } from '../../../stand-in/inventory.ts';
import { operators, picture } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { earnedSoFar, residentsFor, seeded } from '../../../stand-in/residents.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import type { Season } from '../../../stand-in/time.ts';
import { playsArenaGame } from '../kit/stand-in.ts';
import { completedByBot, featureGameId, TowersBoardUpdated, type TowersCellState, TowersMetaUpdated, TowersServer } from './server.ts';
import { cellsCount, mostFloors } from './theme.ts';

/** In bets: a tower of so many floors, and a whole meadow, which is worth more with each one, up to the fourth. */
const [floorBets, boardBets, boardGrowth] = [0.6, 12, 4];
const mostGrown = 3;
/** Towers that are captured, and those that are snatched, with what they bring. */
const tracks = {
  LEVEL: [
    { targetPoints: 5, bets: 4 },
    { targetPoints: 10, bets: 8 },
    { targetPoints: 15, bets: 14, gems: 10 },
    { targetPoints: 25, bets: 25, gems: 20 },
  ],
  SNATCH: [
    { targetPoints: 3, bets: 3 },
    { targetPoints: 6, bets: 7, gems: 5 },
    { targetPoints: 10, bets: 12, gems: 10 },
  ],
} as const;
type Track = keyof typeof tracks;
const bots = ['CAPTURED_BY_BOT_GREEN', 'CAPTURED_BY_BOT_PINK'] as const;
/** How often a neighbour follows the player's move, and how often one moves while the player looks on. */
const [answers, wakes] = [0.4, 0.02];
const places = [40, 20, 10];
const chance = new Random();

interface Tower {
  state: TowersCellState;
  floors: number;
}
const newBoard = () => range(cellsCount).map((): Tower => ({ state: 'FREE', floors: 0 }));
const begin = (_: Player, season: Season) => ({
  season,
  number: 1,
  towers: newBoard(),
  captured: 0,
  points: { LEVEL: 0, SNATCH: 0 },
  reached: { LEVEL: 0, SNATCH: 0 },
});
type State = ReturnType<typeof begin>;

function boardRewards(player: Player, { number }: State): Item[] {
  const grown = Math.min(number - 1, mostGrown);
  return coinsAndGems(player, boardBets + boardGrowth * grown, 6 + grown);
}
const rewardsAt = (player: Player, type: Track, index: number): Item[] => {
  const { bets, gems = 0 } = { gems: 0, ...tracks[type][index]! };
  return coinsAndGems(player, bets, gems);
};
const milestonesOf = (player: Player, { points, reached }: State) =>
  (Object.keys(tracks) as Track[]).map((type) => ({
    type,
    currentPoints: points[type],
    milestoneIndex: reached[type],
    milestoneInfos: tracks[type].map(({ targetPoints }, milestoneIndex) => ({
      milestoneIndex,
      targetPoints,
      rewards: rewardsAt(player, type, milestoneIndex),
    })),
  }));
const isFull = ({ towers }: State) => towers.every(({ state }) => state !== 'FREE');
const cellAt = ({ towers }: State, index: number, rewards: Item[] = []) => ({ index, ...towers[index]!, rewards });

function capture(state: State, index: number, owner: TowersCellState): void {
  const tower = state.towers[index]!;
  Object.assign(tower, { state: owner, floors: Math.min(mostFloors, tower.floors + 1) });
}
/** A neighbour takes a free tower. */
function botMoves(state: State): number[] {
  const free = range(cellsCount).filter((index) => state.towers[index]!.state === 'FREE');
  const index = chance.pick(free);
  if (index === undefined) return [];
  capture(state, index, chance.pick(bots));
  return [index];
}

/** A point on a track. A milestone that is reached pays at once. */
function advance(player: Player, state: State, type: Track): void {
  const next = tracks[type][state.reached[type]];
  state.points[type]++;
  if (!next || state.points[type] < next.targetPoints) return;
  const rewards = rewardsAt(player, type, state.reached[type]);
  state.points[type] = 0;
  state.reached[type]++;
  grant(player, rewards);
}

const rivals = 7;
function standings(player: Player, { season, captured }: State) {
  const others = residentsFor(rivals, 'towers', player.id, season.id).map(({ id, avatar }, place) => ({
    id,
    avatar,
    captured: earnedSoFar(70 - place * 9, season, seeded('towers', player.id, season.id, place)),
  }));
  return [...others, { id: player.id, avatar: player.avatar, captured }].sort((a, b) => b.captured - a.captured);
}
const prizeOf = (player: Player, place: number) => (places[place] ? coinsWorthBets(player, places[place]) : undefined);
const leaderboardOf = (player: Player, state: State) => ({
  players: standings(player, state).map(({ id, avatar, captured }, place) => {
    const prize = prizeOf(player, place);
    return {
      id: String(id),
      current: id === player.id,
      capturedCount: captured,
      avatarUrl: avatar,
      skuId: prize?.skuId ?? '',
      data: prize?.skuData,
    };
  }),
});

export const towersRules = playsArenaGame<State>(featureGameId, {
  gameType: 'TOWERS',
  flag: 'Towers',
  tokens: { first: 6, limit: 12, spins: 5 },
  tickets: SkuId.TOWERS_TOKENS,
  begin,
  price: (_, cell) => (cell === completedByBot ? 0 : 1),
  end(player, state) {
    // A neighbour has taken the last place, and the player has not been there since.
    if (isFull(state)) grant(player, boardRewards(player, state));
    state.towers = newBoard(); // or a move that comes late would be paid for it again
    const prize = prizeOf(
      player,
      standings(player, state).findIndex(({ id }) => id === player.id),
    );
    if (state.captured > 0 && prize) grant(player, [prize]);
  },

  board: (player, state) => ({
    milestones: milestonesOf(player, state),
    optionalTokens: [],
    board: {
      number: state.number,
      cells: range(cellsCount).map((index) => cellAt(state, index)),
      boardCompletionRewards: boardRewards(player, state),
    },
  }),

  play(player, state, wanted) {
    const index = Number(wanted);
    const tower = state.towers[index];
    if (index === completedByBot ? !isFull(state) : !tower || tower.state === 'CAPTURED') refuse(409, `Tower ${index} can't be captured.`);
    const cells: object[] = [];
    if (tower) {
      const isSnatched = tower.state !== 'FREE';
      capture(state, index, 'CAPTURED');
      state.captured++;
      cells.push({ index, floors: tower.floors, rewards: grant(player, [coinsWorthBets(player, floorBets * tower.floors)]) });
      advance(player, state, 'LEVEL');
      if (isSnatched) advance(player, state, 'SNATCH');
      if (chance.chance(answers)) cells.push(...botMoves(state).map((one) => cellAt(state, one)));
    }
    const boardCompleted = isFull(state);
    const boardCompletionRewards = boardCompleted ? grant(player, boardRewards(player, state)) : [];
    if (boardCompleted) Object.assign(state, { number: state.number + 1, towers: newBoard() });
    tell(player, TowersMetaUpdated, leaderboardOf(player, state), { confirm: false });
    return {
      cells,
      boardCompleted,
      boardCompletionRewards,
      milestones: milestonesOf(player, state),
      optionalTokens: [],
    };
  },
});

hears(TimePassed, (player) => {
  if (!isOn(player, 'Towers') || !chance.chance(wakes)) return;
  const state = towersRules.stateOf(player);
  if (sum(state.towers.map(({ floors }) => floors)) === 0) return; // nobody has begun
  const moved = botMoves(state);
  if (moved.length > 0) tell(player, TowersBoardUpdated, { cells: moved.map((one) => cellAt(state, one)) }, { confirm: false });
});

sells('TOWERS_TOKENS', [{ cost: 50, currency: 'GEMS', items: [item(SkuId.TOWERS_TOKENS, 8)] }], { event: 'Towers' });

const tutorialOf = keeps('towersTutorial', () => ({ isPaid: false }));
const tutorialRewards = (player: Player) => (tutorialOf(player).isPaid ? [] : coinsAndGems(player, 10, 5));
export const towersStandIn = standIn(TowersServer, {
  getLeaderboardInfo: (player) => leaderboardOf(player, towersRules.stateOf(player)),
  tutorialRewards: (player) => ({ rewards: tutorialRewards(player) }),
  finishTutorial(player) {
    const rewards = grant(player, tutorialRewards(player));
    tutorialOf(player).isPaid = true;
    return { rewards };
  },
});

operators({
  settings: { TOWERS: { isTutorialEnabled: true } },
  assets: { towers: [picture('arenaBackgroundUrl', 'Towers/meadow')] },
});

import { clock } from '../../../runtime/clock.ts';
import { range } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { spinWorth, usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { canStillPlay, isRunning, timingOf } from '../../../stand-in/flags.ts';
import { grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { seeded } from '../../../stand-in/residents.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { seasonal } from '../../../stand-in/time.ts';
import { SmashAheadChanged, SmashAheadPickedItemId, SmashAheadServer } from './server.ts';
import { hornsForGame, stonesInRow } from './theme.ts';

/** In bets, what an ordinary stone of each row hides; and the treasure behind the wall. */
const [prizes, treasure] = [[0.5, 0.8, 1.2, 1.8, 2.6, 4], 15];
const safeRows = new Set([0, 3]);
/** A golden wall hides so many times as much. */
const premiumTimes = 3;
const everyPremium = 3;
const spinsForHorn = 8;
const minBetOf = (player: Player) => usualBet(player) / 10;
const finalItemId = 'treasure';

interface Wall {
  readonly gameUid: string;
  readonly premium: boolean;
  readonly bet: number;
  /** Which stone of each row has been smashed. */
  picked: number[];
  /** The ogre stands in the last smashed row. `paid`: he has taken money, and the row counts as smashed. */
  ogre?: 'waits' | 'paid';
  /** What the end of the season has paid. */
  settled?: readonly Item[];
}
interface Season {
  horns: number;
  built: number;
  walls: Wall[];
  last: { gameUid: string; pickedItemId: string; rewards: Item[] };
}
/** Walls that the player has not begun in the season that brought them. In its pause they wait here. */
const untouchedOf = keeps('smashAhead untouched', () => ({ walls: [] as Wall[] }));
const begin = (player: Player, { endsAt }: { readonly endsAt: number }): Season => {
  const walls = clock.now() < endsAt ? untouchedOf(player).walls.splice(0) : [];
  return { horns: 0, built: 0, walls, last: { gameUid: '', pickedItemId: '', rewards: [] } };
};

interface Hidden {
  readonly kind: 'REWARD' | 'MULTIPLIER' | 'VILLAIN';
  readonly rewards: readonly Item[];
  readonly multiplier: number;
}
const villain: Hidden = { kind: 'VILLAIN', rewards: [], multiplier: 0 };
const doubles: Hidden = { kind: 'MULTIPLIER', rewards: [], multiplier: 2 };
const reward = (...rewards: Item[]): Hidden => ({ kind: 'REWARD', rewards, multiplier: 0 });

/** What lies behind the stones of a row. It follows from the wall's id, so nobody can change it. */
function hiddenIn({ gameUid, premium, bet }: Wall, row: number): Hidden[] {
  const times = premium ? premiumTimes : 1;
  const special = [
    ...(safeRows.has(row) ? [] : [villain]),
    ...(row % 2 === 1 ? [doubles] : []),
    ...(row >= 2 ? [reward(item(SkuId.GEMS, (row + 1) * times))] : []),
  ];
  const coins = (i: number) => reward(item(SkuId.COINS, Math.round(prizes[row]! * (1 + i * 0.5) * times * bet)));
  const rest = range(stonesInRow[row]! - special.length).map(coins);
  return seeded('smash', gameUid, row).shuffle([...special, ...rest]);
}

/** All that the smashed stones have brought; up to a row, if one is given. */
function wonBy(wall: Wall, rows = wall.picked.length): Item[] {
  const won = new Map<string, Item>();
  for (const [row, stone] of wall.picked.slice(0, rows).entries()) {
    const found = hiddenIn(wall, row)[stone]!;
    if (found.kind === 'MULTIPLIER') {
      for (const [id, one] of won) won.set(id, item(id, (one.skuData.amount ?? 0) * found.multiplier));
    } else if (found.kind === 'REWARD') {
      for (const { skuId, skuData } of found.rewards) {
        won.set(skuId, item(skuId, (won.get(skuId)?.skuData.amount ?? 0) + (skuData.amount ?? 0)));
      }
    }
  }
  return [...won.values()];
}
/** Before an ogre only what was won up to the last safe row is safe. */
const secured = (wall: Wall) => {
  const safe = Math.max(...[...safeRows].filter((row) => row < wall.picked.length - 1), -1);
  return wonBy(wall, safe + 1);
};
const finalRewards = ({ premium, bet }: Wall) => {
  const times = premium ? premiumTimes : 1;
  return [item(SkuId.COINS, treasure * times * bet), item(SkuId.GEMS, 20 * times)];
};

/** All that a wall has brought: behind the last row the treasure, before an ogre only what is safe. */
function dueOf(wall: Wall): Item[] {
  if (wall.ogre === 'waits') return secured(wall);
  if (wall.picked.length < stonesInRow.length) return wonBy(wall);
  const won = new Map(finalRewards(wall).map((one) => [one.skuId, one.skuData.amount ?? 0]));
  for (const { skuId, skuData } of wonBy(wall)) won.set(skuId, (won.get(skuId) ?? 0) + (skuData.amount ?? 0));
  return [...won].map(([id, amount]) => item(id, amount));
}
/** Pays a wall once. A stone that arrives after the season's end adds what it has brought, and an ogre takes nothing back. */
function settle(player: Player, wall: Wall): readonly Item[] {
  if (wall.settled && wall.ogre === 'waits') return wall.settled;
  const paid = new Map(wall.settled?.map(({ skuId, skuData }) => [skuId, skuData.amount ?? 0]));
  wall.settled = dueOf(wall);
  const left = wall.settled.map(({ skuId, skuData }) => item(skuId, (skuData.amount ?? 0) - (paid.get(skuId) ?? 0)));
  grant(
    player,
    left.filter(({ skuData }) => skuData.amount! > 0),
  );
  return wall.settled;
}

const seasonOf = seasonal('smashAhead', timingOf('SmashAhead'), begin, (player, { walls }) => {
  for (const wall of walls) if (wall.picked.length > 0) settle(player, wall); // whoever hasn't finished by then keeps what they have
  const untouched = walls.filter(({ picked }) => picked.length === 0);
  const now = seasonOf(player);
  if (clock.now() < now.season.endsAt) now.walls.push(...untouched);
  else untouchedOf(player).walls = untouched;
});
export const wallsOf = (player: Player): readonly Wall[] => seasonOf(player).walls;

export function buildWall(player: Player, premium?: boolean): Wall {
  const season = seasonOf(player);
  const count = ++season.built;
  const gameUid = `${player.id}-${season.season.id}-${count}`;
  const wall: Wall = { gameUid, premium: premium ?? count % everyPremium === 0, bet: usualBet(player), picked: [] };
  season.walls.push(wall);
  return wall;
}

function stateOf(player: Player) {
  const { horns, walls, season } = seasonOf(player);
  return {
    endsAt: season.endsAt - clock.now(),
    collected: Math.floor(horns),
    needed: hornsForGame,
    minBet: minBetOf(player),
    games: walls.map(({ gameUid, premium }) => ({ gameUid, premium })),
  };
}
const tellState = (player: Player) => tell(player, SmashAheadChanged, stateOf(player), { confirm: false });

function gameOf(wall: Wall) {
  const { gameUid, premium, picked, ogre } = wall;
  const isOpen = (row: number) => row < picked.length;
  const isLastLevel = picked.length === stonesInRow.length && ogre !== 'waits';
  const rewards = ogre === 'waits' ? secured(wall) : wonBy(wall);
  return {
    gameUid,
    premium,
    levels: stonesInRow.map((count, row) => ({
      isSafe: safeRows.has(row),
      items: range(count).map((i) => {
        const id = `${row}-${i}`;
        const hidden = { kind: 'HIDDEN' as const, rewards: [], multiplier: 0 };
        return { id, isPicked: picked[row] === i, ...(isOpen(row) ? hiddenIn(wall, row)[i]! : hidden) };
      }),
    })),
    activeLevel: ogre === 'waits' ? picked.length - 1 : picked.length,
    rewards,
    finalRewards: finalRewards(wall),
    finalItemId,
    canGrabAndGo: rewards.length > 0,
    isEndGame: ogre === 'waits',
    isLastLevel,
    hasPurchase: ogre === 'paid',
  };
}
hears(Spun, (player, { kind, bet }) => {
  if (kind !== 'spin' || bet < minBetOf(player) || !isRunning(player, 'SmashAhead')) return;
  const season = seasonOf(player);
  const before = Math.floor(season.horns);
  season.horns += spinWorth(player, bet) / spinsForHorn;
  if (season.horns >= hornsForGame) {
    season.horns = 0;
    buildWall(player);
  }
  if (Math.floor(season.horns) !== before) tellState(player);
});

/** `paysOgre`: he goes away from the wall before which the player stands. */
grants(SkuId.SMASH_AHEAD_GAME, (player, { paysOgre, premium }) => {
  const waiting = seasonOf(player).walls.find(({ ogre }) => ogre === 'waits');
  if (paysOgre && waiting) waiting.ogre = 'paid';
  else buildWall(player, premium === true);
  if (isRunning(player, 'SmashAhead')) tellState(player);
});
sells('SMASH_AHEAD_KEEP_PLAYING', (player) =>
  isRunning(player, 'SmashAhead') && seasonOf(player).walls.some(({ ogre }) => ogre === 'waits')
    ? [{ cost: 25, currency: 'GEMS', items: [item(SkuId.SMASH_AHEAD_GAME, { amount: 1, paysOgre: true })] }]
    : [],
);

export const smashAheadStandIn = standIn(SmashAheadServer, {
  getState: (player) => ({ state: isRunning(player, 'SmashAhead') ? stateOf(player) : undefined }),
  getGame(player, { gameUid }) {
    const wall = seasonOf(player).walls.find((one) => one.gameUid === gameUid);
    return { game: wall && gameOf(wall) };
  },
  play(player, { gameUid, pickedItemId }) {
    const season = seasonOf(player);
    if (season.last.gameUid === gameUid) return { pickedItemId: season.last.pickedItemId, rewards: season.last.rewards };
    if (!canStillPlay(player, 'SmashAhead', season.season)) refuse(410, 'The season is over.');
    const wall = season.walls.find((one) => one.gameUid === gameUid) ?? refuse(404, `There is no game ${gameUid}.`);
    const { isLastLevel, isEndGame, canGrabAndGo } = gameOf(wall);
    const ends = (rewards: readonly Item[]) => {
      season.walls = season.walls.filter((one) => one !== wall);
      season.last = { gameUid, pickedItemId, rewards: [...rewards] };
      tellState(player);
      return { pickedItemId, rewards: season.last.rewards };
    };
    if (pickedItemId === SmashAheadPickedItemId.BOMB_GIVE_UP) return isEndGame ? ends([]) : refuse(409, 'There is no ogre.');
    if (pickedItemId === SmashAheadPickedItemId.GRAB_AND_GO)
      return canGrabAndGo ? ends(settle(player, wall)) : refuse(409, 'Nothing is won yet.');
    if (pickedItemId === finalItemId) return isLastLevel ? ends(settle(player, wall)) : refuse(409, 'The wall still stands.');
    const [row, stone] = pickedItemId.split('-').map(Number) as [number, number];
    const isRepeated = row === wall.picked.length - 1 && wall.picked[row] === stone;
    if (!isRepeated) {
      if (isEndGame || row !== wall.picked.length || !(stone < stonesInRow[row]!)) refuse(409, `${pickedItemId} can't be smashed now.`);
      wall.picked.push(stone);
      if (hiddenIn(wall, row)[stone]!.kind === 'VILLAIN') wall.ogre = 'waits';
      else delete wall.ogre;
      if (clock.now() >= season.season.endsAt) {
        const untouched = untouchedOf(player);
        untouched.walls = untouched.walls.filter((one) => one.gameUid !== gameUid);
        settle(player, wall);
      }
    }
    return { pickedItemId, rewards: [], game: gameOf(wall) };
  },
});

operators({ assets: { smash_ahead_texts: [], smash_ahead_info_pages: [] } });

/** The server's side: what stands where on the road, and what it pays. */

import { promotes } from '../../../lobby/top-bar/stand-in.ts';
import { buyFreeSpinsRoute } from '../../../machine/answer.ts';
import { clock } from '../../../runtime/clock.ts';
import { num, reader } from '../../../runtime/record.ts';
import type { Flag } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { economy, usualBet } from '../../../stand-in/economy.ts';
import { Granted, hears, Spun } from '../../../stand-in/events.ts';
import { mustHave } from '../../../stand-in/flags.ts';
import { grant, type Item, item } from '../../../stand-in/inventory.ts';
import { machinesBetween } from '../../../stand-in/machines.ts';
import { gainExperience, keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { holdBonus } from '../../../store/user-bonuses/stand-in.ts';
import { type LevelMapRewardType, rewardTypes } from './model.ts';
import { LevelMapServer } from './server.ts';

const lastLevel = 125;

/** A player who is new to the map finds the milestones behind them passed. */
export const levelMapOf = keeps('levelMap', ({ level }) => ({ enteredAt: level, collected: [] as number[], doubleXpUntil: 0 }));

const doubleXp = item(SkuId.PROMO, { subSkuId: 'DOUBLE_XP', durationSec: 3600 });
const board = (boardId: number) => item(SkuId.PACHINKO, { boardId, openImmediately: false });
/** Prairie Hoofbeats sells them, too: it gives those that were paid for to whoever comes next. */
function freeSpins(level: number): Item {
  const [machineId, { bet }] = [593, economy.bets.findLast((one) => one.bet <= usualBet({ level }))!];
  const feature = { machine: machineId, feature: 'buyFreeSpins', mode: 0, bet, route: buyFreeSpinsRoute };
  const rewards = [item(SkuId.MACHINE_FEATURE, feature)];
  return item(SkuId.MACHINE_FEATURE_BONUS, { subSkuId: `10-${machineId}-FREE_SPINS-10`, amount: 1, machineId, rewards });
}
const gifts = (level: number): Item[] => [
  item(SkuId.COINS, 10 * economy.levelGift(level)),
  item(SkuId.GEMS, 10 + level),
  item(SkuId.PIPVAULT, { durationSec: 3600 }),
  board(1),
  doubleXp,
];

const pays: Readonly<Record<LevelMapRewardType, (level: number) => readonly Item[]>> = {
  OPEN_MACHINES: (level) => [item(SkuId.COINS, 2 * economy.levelGift(level))],
  DIDOROVO: () => [board(1)],
  COINS: (level) => [item(SkuId.COINS, 5 * economy.levelGift(level))],
  OPEN_PIGGY: (level) => [item(SkuId.GEMS, 5 + level)],
  FREE_PIGGY: (level) => [item(SkuId.COINS, 8 * economy.levelGift(level)), item(SkuId.GEMS, 10)],
  OPEN_ALBUM: () => [board(1)],
  GAME_CRAZE: (level) => [freeSpins(level)],
  DOUBLE_XP: () => [doubleXp],
  OPEN_CLANS: () => [item(SkuId.CLAN_POINTS, 50)],
  GEMS: (level) => [item(SkuId.GEMS, 10 + level)],
  CLUB_POINTS: (level) => [item(SkuId.GLIM_CLUB_POINTS, 50 * level)],
  SURPRISE_GIFT: (level) => [gifts(level)[level % 5]!],
  FINISH_MAP: (level) => [item(SkuId.COINS, 100 * economy.levelGift(level)), item(SkuId.GEMS, 500), board(2)],
};

/** What else levels bring repeats every ten; where none of it stands, new machines do. */
const openings = new Map<number, LevelMapRewardType>([
  [8, 'OPEN_PIGGY'],
  [lastLevel, 'FINISH_MAP'],
]);
const repeated: readonly (LevelMapRewardType | undefined)[][] = [
  ['SURPRISE_GIFT', undefined, 'COINS', undefined, undefined, 'DOUBLE_XP', undefined, undefined, 'GEMS', undefined],
  ['DIDOROVO', undefined, 'COINS', undefined, undefined, 'GAME_CRAZE', undefined, undefined, 'CLUB_POINTS', undefined],
  ['FREE_PIGGY', undefined, 'GEMS', undefined, undefined, 'SURPRISE_GIFT', undefined, undefined, 'COINS', undefined],
];
function typeAt(level: number): LevelMapRewardType | undefined {
  if (level < 2) return undefined;
  const tens = Math.floor(level / 10);
  return openings.get(level) ?? repeated[tens % 3]![level % 10] ?? (machinesBetween(level, level).length > 0 ? 'OPEN_MACHINES' : undefined);
}

const wireReward = ({ skuId, skuData }: Item) => ({ skuId, skuData, rewardResult: undefined });

function mapFor(player: Player) {
  const { enteredAt, collected } = levelMapOf(player);
  const milestones = Array.from({ length: lastLevel }, (_, i) => i + 1).flatMap((level) => {
    const type = typeAt(level);
    if (!type) return [];
    const isPassed = collected.includes(level) || (level <= enteredAt && enteredAt > 1);
    const status = isPassed ? ('COLLECTED' as const) : level <= player.level ? ('ACTIVE' as const) : ('LOCKED' as const);
    const rewards = pays[type](level).map(wireReward);
    return { level, status, rewardId: `level-${level}`, rewardType: rewardTypes[type] as never, rewards };
  });
  const waiting = milestones.findLast(({ status }) => status === 'ACTIVE');
  const next = milestones.find(({ level }) => level > player.level) ?? waiting ?? milestones.at(-1)!;
  const before = milestones.findLast(({ level }) => level <= player.level)?.level ?? 1;
  const passed = player.level - before + player.experience / economy.pointsIn(player.level);
  return {
    mapId: 'first',
    lastLevel,
    milestones,
    progress: {
      nextRewardType: next.rewardType,
      nextMilestoneLevel: next.level,
      barProgress: next.level > before ? Math.min(1, passed / (next.level - before)) : 1,
    },
  };
}

/** It ends when all is collected: who is at its end may still have prizes on the way. Who was beyond it when the map began has none. */
const hasMap = (player: Player) =>
  levelMapOf(player).enteredAt < lastLevel && mapFor(player).milestones.some(({ status }) => status !== 'COLLECTED');
const shownTo = (player: Player) => (hasMap(player) ? { map: mapFor(player) } : {});

hears(Granted, (player, { skuId, skuData }) => {
  if (skuId !== SkuId.PROMO || skuData.subSkuId !== 'DOUBLE_XP') return;
  const { durationSec } = reader({ durationSec: num })(skuData);
  const own = levelMapOf(player);
  own.doubleXpUntil = Math.max(clock.now(), own.doubleXpUntil) + durationSec * 1000;
});
promotes((player) => {
  const endsAt = player.kept.has('levelMap') ? levelMapOf(player).doubleXpUntil : 0;
  return { id: `double-xp-${endsAt}`, type: 'DOUBLE_XP', endsAt, tooltip: 'levelMap_doubleXpRuns' };
});
hears(Spun, (player, { kind, bet }) => {
  if (kind === 'spin' && player.kept.has('levelMap') && levelMapOf(player).doubleXpUntil > clock.now()) gainExperience(player, bet);
});

const flagOfMap: Flag = 'levelMap';
export const levelMapStandIn = standIn(LevelMapServer, {
  claim(player) {
    mustHave(player, flagOfMap);
    return { isActive: hasMap(player) };
  },
  state: shownTo,
  collect(player, { level }) {
    const own = levelMapOf(player);
    const type = typeAt(level);
    if (!type || level > player.level) return refuse(409, `The milestone of level ${level} is not reached.`);
    if (level <= own.enteredAt && own.enteredAt > 1) return refuse(409, `The milestone of level ${level} was passed before the map began.`);
    // Who asks again, since the answer was lost, hears the same.
    const rewards = pays[type](level);
    if (!own.collected.includes(level)) {
      own.collected.push(level);
      if (type === 'GAME_CRAZE') holdBonus(player, 'MACHINE_FEATURE', rewards); // the inbox leads to the machine
      else grant(player, rewards);
    }
    return { rewardId: `level-${level}`, rewards: rewards.map(wireReward), ...shownTo(player) };
  },
});

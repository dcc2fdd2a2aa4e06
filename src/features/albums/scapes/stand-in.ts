/** The server's side: seasons of four weeks, keys for spins, and a house whose pieces, rooms and prizes are paid once. */

import { clock } from '../../../runtime/clock.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsFor } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { amountOf, charge, coinsWorthBets, grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { type Offer, sells } from '../../../stand-in/sales.ts';
import { type Sent, standIn } from '../../../stand-in/stand-in.ts';
import { seasonal } from '../../../stand-in/time.ts';
import { offersAntebets, wasAntebetOn } from '../../../store/bets/stand-in.ts';
import { holdBonus } from '../../../store/user-bonuses/stand-in.ts';
import { ScapesServer, type ScapesState, TokensChanged } from './server.ts';

const flag = 'scapes';
const chance = new Random();

/** A place of a room with 5 pieces: how far the player is, and which pieces they have made finer. */
interface Upgrade {
  readonly missionIndex: number;
  readonly level: number;
  readonly multiplier: number;
}
interface House {
  room: number;
  mission: number;
  readonly upgrades: Upgrade[][];
}
export const scapesOf = seasonal(
  'scapes',
  { days: 28 },
  (): House => ({ room: 0, mission: 0, upgrades: [[], [], []] }),
  // A room that is furnished has won its prize, whether or not the player has come back to finish it.
  (player, last) => last.mission === pieces && finishRoom(player, last),
);
const pieces = 5;

interface Room {
  /** Of each piece, in keys. */
  readonly prices: readonly number[];
  /** Keys and finer pieces are sold, so it is worth so many dollars at every level. */
  readonly prize: number;
}
const rooms: readonly Room[] = [
  { prices: [3, 6, 9, 12, 16], prize: 1.5 },
  { prices: [14, 16, 20, 24, 28], prize: 3.5 },
  { prices: [24, 28, 32, 38, 45], prize: 7 },
];
/** With the second and the fourth piece. */
const milestones: Readonly<Record<number, (player: Player, room: number) => readonly Item[]>> = {
  1: (player, room) => [coinsWorthBets(player, 6 + 6 * room)],
  3: (_, room) => [item(SkuId.CARD_PACK, { amount: 1, rareness: 2 + room }), item(SkuId.GEMS, 10 + 10 * room)],
};
const grandPrize = (player: Player) => [item(SkuId.COINS, coinsFor(player, 15)), item(SkuId.GEMS, 120)];

const raisedBy = (upgrades: readonly Upgrade[] = []): number => upgrades.reduce((all, { multiplier }) => all * multiplier, 1);
const prizeOf = (player: Player, { upgrades }: House, room: number): number =>
  Math.round(coinsFor(player, rooms[room]!.prize) * raisedBy(upgrades[room]));

/** The next one opens. With the last one, the whole house pays, too. */
function finishRoom(player: Player, house: House): void {
  const { room } = house;
  holdBonus(player, 'SCAPES', [item(SkuId.COINS, prizeOf(player, house, room))], { rewardType: 'Room', roomIndex: room });
  Object.assign(house, { room: room + 1, mission: 0 });
  if (house.room === rooms.length) holdBonus(player, 'SCAPES', grandPrize(player), { rewardType: 'Quest' });
}

function stateOf(player: Player): Sent<ScapesState> {
  const house = scapesOf(player);
  const { room, mission, upgrades, season } = house;
  return {
    tokens: amountOf(player, SkuId.SCAPES_TOKENS),
    ...(room < rooms.length && {
      activeRoom: {
        index: room,
        ...(mission < pieces && { currentMission: mission }),
        missions: rooms[room]!.prices.map((tokensRequired, i) => ({ tokensRequired, rewards: milestones[i]?.(player, room) ?? [] })),
      },
    }),
    roomsPreview: rooms.map((_, i) => ({
      coinsReward: prizeOf(player, house, i),
      upgrades: upgrades[i]!.map(({ missionIndex, level }) => ({ missionIndex, level })),
      assetId: '',
      missionsCount: pieces,
    })),
    finishTime: season.endsAt - clock.now(),
  };
}

/** Answers whether there was anything to build. */
function build(player: Player): void {
  const house = scapesOf(player);
  charge(player, SkuId.SCAPES_TOKENS, rooms[house.room]!.prices[house.mission]!);
  const rewards = milestones[house.mission]?.(player, house.room);
  if (rewards) holdBonus(player, 'SCAPES', rewards, { rewardType: 'Milestone', roomIndex: house.room });
  house.mission++;
}

export const scapesStandIn = standIn(ScapesServer, {
  state: (player) => (isOn(player, flag) ? stateOf(player) : undefined),
  completeMission(player, { roomIndex, missionIndex }) {
    const { room, mission } = scapesOf(player);
    if (roomIndex > room || (roomIndex === room && missionIndex > mission))
      refuse(409, `Piece ${missionIndex} of room ${roomIndex} has to wait.`);
    if (roomIndex === room && missionIndex === mission && mission < pieces) build(player);
    return stateOf(player);
  },
  completeRoom(player, { roomIndex }) {
    const house = scapesOf(player);
    if (roomIndex > house.room || (roomIndex === house.room && house.mission < pieces)) refuse(409, `Room ${roomIndex} is not furnished.`);
    if (roomIndex === house.room) finishRoom(player, house);
    return stateOf(player);
  },
  completeRemaining(player) {
    const house = scapesOf(player);
    while (house.room < rooms.length && house.mission < pieces) {
      if (amountOf(player, SkuId.SCAPES_TOKENS) < rooms[house.room]!.prices[house.mission]!) break;
      build(player);
    }
    return stateOf(player);
  },
});

/** Each adds so much of the plain prize. The player reads what that makes of the prize as it is. */
const finer = [
  { level: 2, adds: 0.2, frameType: 'SILVER', gems: 12 },
  { level: 3, adds: 0.5, frameType: 'GOLD', gems: 30 },
];
sells('SCAPES_ITEM_UPGRADE', (player) => {
  const { room, mission, upgrades } = scapesOf(player);
  const plain = Array.from({ length: mission }, (_, i) => i).filter((i) => !upgrades[room]?.some(({ missionIndex }) => missionIndex === i));
  return plain.flatMap((missionIndex) =>
    finer.map(({ gems, adds, ...how }, i) => {
      const multiplier = Number((1 + adds / raisedBy(upgrades[room])).toFixed(2));
      return {
        optionId: 10 * missionIndex + i + 1,
        cost: gems,
        currency: 'GEMS' as const,
        items: [item(SkuId.SCAPES_UPGRADE, { amount: 1, roomIndex: room, missionIndex, multiplier, ...how })],
      };
    }),
  );
});
grants(SkuId.SCAPES_UPGRADE, (player, { roomIndex, missionIndex, level, multiplier }) => {
  const known = scapesOf(player).upgrades[Number(roomIndex)];
  if (!known?.some((one) => one.missionIndex === missionIndex))
    known?.push({ missionIndex: Number(missionIndex), level: Number(level), multiplier: Number(multiplier) });
});
const keys: readonly Offer[] = [
  { cost: 30, currency: 'GEMS', items: [item(SkuId.SCAPES_TOKENS, 20)] },
  { cost: 70, currency: 'GEMS', items: [item(SkuId.SCAPES_TOKENS, 60)] },
  { cost: 140, currency: 'GEMS', items: [item(SkuId.SCAPES_TOKENS, 150)] },
];
/** A house that is finished needs none. */
sells('SCAPES_TOKENS', (player) => (scapesOf(player).room < rooms.length ? keys : []));

/** In these machines the bet can be raised for more keys. */
const machines = new Set([33, 64, 265, 398, 405, 481]);
const antebet = 'scapes';
offersAntebets((player, machine): Record<string, { featureName: string; factor: number }> =>
  isOn(player, flag) && machines.has(machine) ? { [antebet]: { featureName: 'Scapes', factor: 0.25 } } : {},
);
hears(Spun, (player, { machine, kind }) => {
  if (kind !== 'spin' || !isOn(player, flag)) return;
  const isRaised = machines.has(machine) && wasAntebetOn(player, machine, antebet);
  if (!chance.chance(isRaised ? 0.6 : 0.3)) return;
  grant(player, [item(SkuId.SCAPES_TOKENS, isRaised ? 2 : 1)]);
  tell(player, TokensChanged, { tokens: amountOf(player, SkuId.SCAPES_TOKENS) });
});

operators({ settings: { SCAPES: { scapes: { completeAllEnabled: true, amountOfSpinsToFirstActivation: 4 } }, SCAPES_TOOLTIPS: {} } });

import { range } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsAndGems, coinsWorthBets, grant, type Item, item } from '../../../stand-in/inventory.ts';
import { operators, picture } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { playsArenaGame } from '../kit/stand-in.ts';
import { ClawServer, featureGameId } from './server.ts';

/** Of each level: its toys, and in bets what the small ones, the two best and the jackpot toy pay. */
const levels = [
  { toys: 6, small: 1, top: 6, jackpot: 20 },
  { toys: 8, small: 1.5, top: 9, jackpot: 35 },
  { toys: 9, small: 2, top: 14, jackpot: 60 },
  { toys: 10, small: 2.5, top: 20, jackpot: 110 },
  { toys: 12, small: 3, top: 30, jackpot: 250 },
];
const topPrizes = 2;
/** So much less often than the others it is in the claw. */
const jackpotShare = 0.35;
const chance = new Random();

const levelId = (index: number) => `level-${index + 1}`;
const levelNamed = (index: number) => ({ id: levelId(index), index });
const indexOf = (id: unknown) => levels.findIndex((_, index) => levelId(index) === id);

function itemsIn(player: Player, index: number) {
  const { toys: count, small, top, jackpot } = levels[index]!;
  return range(count).map((i) => {
    const [type, skuUnits] =
      i === 0
        ? (['JACKPOT', coinsAndGems(player, jackpot, 5 * (index + 1))] as const)
        : i <= topPrizes
          ? (['REGULAR_TOP_PRIZE', [coinsWorthBets(player, top)]] as const)
          : (['REGULAR', i % 4 === 3 ? [item(SkuId.GEMS, 2)] : [coinsWorthBets(player, small)]] as const);
    return { id: `${levelId(index)}-${i}`, type, skuUnits: skuUnits as readonly Item[] };
  });
}

export const clawRules = playsArenaGame(featureGameId, {
  gameType: 'SKU_MACHINE',
  flag: 'SkuMachine',
  tokens: { first: 6, limit: 15, spins: 6 },
  begin: () => ({ level: 0, taken: [] as string[] }),

  board: (_, { level, taken }) =>
    level < levels.length
      ? {
          currentLevel: levelNamed(level),
          finalLevel: levelNamed(levels.length - 1),
          levels: levels.map((_, index) => levelNamed(index)),
          rewardedItemIds: taken,
        }
      : {},

  play(player, state, wanted) {
    if (indexOf(wanted) !== state.level) refuse(409, `${String(wanted)} is not played now.`);
    const left = itemsIn(player, state.level).filter(({ id }) => !state.taken.includes(id));
    const taken = chance.weighted(left.map((one) => [one, one.type === 'JACKPOT' ? jackpotShare : 1] as const));
    state.taken.push(taken.id);
    const levelCompleted = taken.type === 'JACKPOT';
    if (levelCompleted) Object.assign(state, { level: state.level + 1, taken: [] });
    return {
      levelId: wanted,
      itemId: taken.id,
      rewards: grant(player, taken.skuUnits),
      levelCompleted,
      machineCompleted: state.level === levels.length,
    };
  },
});

operators({
  on: ['SkuMachineShowOutOfTokensGoSpinPopup'],
  assets: { sku_machine: [picture('logo', 'SkuMachine/Preview/crab')] },
});

export const clawStandIn = standIn(ClawServer, {
  getLevelsData(player, { levelIds }) {
    const { level, taken } = clawRules.stateOf(player);
    const statusOf = (id: string, index: number) => (index < level || taken.includes(id) ? 'REWARDED' : 'IN_MACHINE');
    const known = levelIds.map((id) => [id, indexOf(id)] as const).filter(([, index]) => index >= 0);
    return Object.fromEntries(
      known.map(([id, index]) => [id, itemsIn(player, index).map((one) => ({ ...one, status: statusOf(one.id, index) }))]),
    );
  },
});

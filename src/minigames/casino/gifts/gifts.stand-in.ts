import { addFreeSpins, stateAt } from '../../../bonus/games.stand-in.ts';
import type { Wedge } from '../../../bonus/one-click/api.ts';
import { holdMiniGame, paysMiniGame } from '../../../bonus/one-click/stand-in.ts';
import { sum } from '../../../runtime/numbers.ts';
import type { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import type { Player } from '../../../stand-in/player.ts';
import { giftTypes } from './types.ts';

const multipliers = [1, 2, 1.5, 1, 3, 1.5, 1, 2];
/** In parts of a chip. The first sector brings what all others have together. */
const coins = [0, 0.5, 1, 0.25, 1.5, 0.25, 1, 0.5];
/** Modes of the machine's free spins, beginning with 1. */
const offers = [
  { count: 8, multiplier: 1 },
  { count: 4, multiplier: 2 },
  { count: 2, multiplier: 5 },
];
const picks = [3, 5, 8];

const wedge = (i: number, skuValue: number, clientInfo: Record<string, string[]> = {}, { winAll = false, fsMode = 0 } = {}): Wedge => ({
  wedgeId: i + 1,
  info: { winAll, clientInfo },
  rewards: [{ info: { skuId: SkuId.COINS, skuValue, skuData: { fsMode } } }],
});

interface Farewell {
  readonly machine: number;
  readonly win: number;
  readonly chipsValue: number;
}

type Gift = Parameters<typeof holdMiniGame>[1];
const consolation = (machine: number, chipsValue: number): Gift => ({
  type: giftTypes.colorWheel,
  machine,
  wedges: coins.map((part, i) => wedge(i, Math.round((part || sum(coins)) * chipsValue), {}, { winAll: part === 0 })),
});
const moreOf = (machine: number, win: number): Gift => ({
  type: giftTypes.multiplierWheel,
  machine,
  wedges: multipliers.map((multiplier, i) => wedge(i, Math.round(multiplier * win), { multiplier: [`x${multiplier}`] })),
  info: { initialWin: win },
});
export const chosenFreeSpins = (machine: number): Gift => ({
  type: giftTypes.freeSpinsMode,
  machine,
  wedges: offers.map(({ count }, i) => wedge(i, count, { fsAmounts: [String(count)], fsModes: [String(i + 1)] }, { fsMode: i + 1 })),
});
const pickedFreeSpins = (machine: number, random: Random): Gift => ({
  type: giftTypes.freeSpinsPicker,
  machine,
  wedges: random.shuffle(picks).map((count, i) => wedge(i, count, { fsAmounts: [String(count)], fsModes: ['0'] })),
});

/** Its free spins may pay a few times. */
const machineWithMultipliers = 491;

/** After every third game or so. Whoever has won nothing gets one each time. */
export function giveFarewell(player: Player, { machine, win, chipsValue }: Farewell, random: Random): void {
  if (win === 0) return void holdMiniGame(player, consolation(machine, chipsValue));
  const gift = random.weighted([
    [moreOf(machine, win), 1],
    [machine === machineWithMultipliers ? chosenFreeSpins(machine) : pickedFreeSpins(machine, random), 1],
    [undefined, 4],
  ]);
  if (gift) holdMiniGame(player, gift);
}

const valueOf = ({ rewards: [reward] }: Wedge) => reward?.info.skuValue ?? 0;

paysMiniGame(giftTypes.colorWheel, (player, _, chosen) => void (player.coins += valueOf(chosen)));
paysMiniGame(giftTypes.multiplierWheel, (player, { info }, chosen) => void (player.coins += valueOf(chosen) - (info?.initialWin ?? 0)));
paysMiniGame(giftTypes.freeSpinsMode, (player, { machine }, chosen) => {
  const state = stateAt(player, machine);
  const mode = chosen.rewards[0]?.info.skuData?.fsMode ?? 1;
  if (state) addFreeSpins(state, valueOf(chosen), { multiplier: offers[mode - 1]!.multiplier });
});
paysMiniGame(giftTypes.freeSpinsPicker, (player, { machine }, chosen) => {
  const state = stateAt(player, machine);
  if (state) addFreeSpins(state, valueOf(chosen));
});

/** What the scenes of one-click games show, read from the server's wedges. */

import { lenient, num } from '../../runtime/record.ts';
import type { DataBuilder } from './api.ts';
import type { Wedge } from './mini-games.ts';

const rewardOf = ({ rewards }: Wedge) => rewards[0]?.info ?? { skuId: '', skuValue: 0, skuData: undefined };
/** Each value is a list of texts, of which the first one counts. */
const first = (wedge: Wedge | undefined, key: string): string | undefined => wedge?.info.clientInfo?.[key]?.[0];
/** 0 for what is no number: a game can be played without knowing it. */
const amount = (wedge: Wedge | undefined, key: string): number => lenient(num)(first(wedge, key), key) ?? 0;
const wholeAmount = (wedge: Wedge | undefined, key: string): number => Math.trunc(amount(wedge, key));

export type SectorColor = 'red' | 'black' | 'white';
/** The sector that wins all is black, and its neighbours are white and red in turns. */
export function getSectorColor({ wedgeId }: Wedge, winAll: Wedge | undefined): SectorColor {
  if (!winAll) return 'red';
  return wedgeId === winAll.wedgeId ? 'black' : (wedgeId + winAll.wedgeId) % 2 ? 'white' : 'red';
}

export interface ColorWheelStart {
  readonly sectors: readonly { readonly id: number; readonly color: SectorColor; readonly sectorValue: number }[];
  readonly targetType: string;
}
export const sectorColorWheel = (): DataBuilder<ColorWheelStart, { wedgeId: number; skuValue: number; winAll: boolean }> => ({
  buildStartDto({ wedges, info }) {
    const winAll = wedges.find((wedge) => wedge.info.winAll);
    const sectors = wedges.map((wedge) => ({
      id: wedge.wedgeId,
      color: getSectorColor(wedge, winAll),
      sectorValue: rewardOf(wedge).skuValue,
    }));
    return { state: 'START', sectors, targetType: info.targetType };
  },
  buildClickDto: (wedge) => ({
    state: 'FINISH',
    wedgeId: wedge.wedgeId,
    skuValue: rewardOf(wedge).skuValue,
    winAll: wedge.info.winAll,
  }),
});

export interface ChipsRewardStart {
  readonly averageBet: number;
  readonly textId: number;
  readonly chipsAmount: number;
}
export interface ChipsRewardClick {
  readonly textId: number;
  readonly wedgeId: number;
  readonly skuId: string;
}
export const chipsReward = (): DataBuilder<ChipsRewardStart, ChipsRewardClick> => ({
  buildStartDto: ({ wedges: [wedge] }) => ({
    state: 'START',
    averageBet: amount(wedge, 'averageBet'),
    textId: wholeAmount(wedge, 'textId'),
    chipsAmount: wholeAmount(wedge, 'chipsAmount'),
  }),
  buildClickDto: (wedge, { textId }) => ({ state: 'FINISH', textId, wedgeId: wedge.wedgeId, skuId: rewardOf(wedge).skuId }),
});

export interface FreeSpinsItem {
  readonly fsAmounts: readonly string[];
  readonly fsModes: readonly string[];
  readonly fsMultipliers: null;
}
/** The third wedge leads to whichever mode its reward names; any other is a mode of its own. */
const wedgeOfOtherModes = 3;
export const freeSpinsMode = (): DataBuilder<
  { readonly items: readonly FreeSpinsItem[] },
  { readonly wedgeId: number; readonly skuValue: number; readonly parameters: { readonly fsModeId: number } }
> => ({
  buildStartDto: ({ wedges }) => ({
    state: 'START',
    items: wedges.map(({ info: { clientInfo = {} } }) => ({
      fsAmounts: clientInfo['fsAmounts'] ?? [],
      fsModes: clientInfo['fsModes'] ?? [],
      fsMultipliers: null,
    })),
  }),
  buildClickDto(wedge) {
    const { skuValue, skuData } = rewardOf(wedge);
    const fsModeId = wedge.wedgeId === wedgeOfOtherModes ? (skuData?.fsMode ?? 0) : wedge.wedgeId;
    return { state: 'FINISH', wedgeId: wedge.wedgeId, skuValue, parameters: { fsModeId } };
  },
});

export interface TimeCashItem {
  readonly wedgeId: number;
  readonly amount: number;
  readonly mode: number;
}
const timeCashItem = (wedge: Wedge): TimeCashItem => ({
  wedgeId: wedge.wedgeId,
  amount: wholeAmount(wedge, 'fsAmounts'),
  mode: wholeAmount(wedge, 'fsModes'),
});
export const timeCashFreeSpinsPicker = (): DataBuilder<
  { readonly timeCashFreeSpinsPickerItems: readonly TimeCashItem[] },
  { readonly chosen: TimeCashItem; readonly others: readonly TimeCashItem[] }
> => ({
  buildStartDto: ({ wedges }) => ({ state: 'START', timeCashFreeSpinsPickerItems: wedges.map(timeCashItem) }),
  buildClickDto: (wedge, { timeCashFreeSpinsPickerItems: items }) => ({
    state: 'FINISH',
    chosen: timeCashItem(wedge),
    others: items.filter(({ wedgeId }) => wedgeId !== wedge.wedgeId),
  }),
});

export interface MultiplierWheelStart {
  readonly sectors: readonly { readonly value: string; readonly sectorId: number }[];
  readonly initialWin: number;
  readonly targetType: string;
}
export interface MultiplierWheelClick {
  readonly wedgeId: number;
  readonly skuValue: number;
  readonly initialWin: number;
  readonly isWin: boolean;
  readonly isChanged: boolean;
}
export const multiplierWheel = (): DataBuilder<MultiplierWheelStart, MultiplierWheelClick> => ({
  buildStartDto: ({ wedges, info: { initialWin, targetType } }) => ({
    state: 'START',
    sectors: wedges.map((wedge) => ({ value: first(wedge, 'multiplier') ?? '', sectorId: wedge.wedgeId })),
    initialWin,
    targetType,
  }),
  buildClickDto(wedge, { initialWin }) {
    const { skuValue } = rewardOf(wedge);
    const isChanged = Math.abs(skuValue - initialWin) > Number.EPSILON;
    return { state: 'FINISH', wedgeId: wedge.wedgeId, skuValue, initialWin, isWin: skuValue > 0, isChanged };
  },
});

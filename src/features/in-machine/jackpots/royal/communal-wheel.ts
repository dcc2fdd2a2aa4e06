/** The jackpot that a group of machines feeds: its wheel of circles within each other, its pools, and what a spin brings. */

import { SkuId } from '../../../../runtime/server/kinds.ts';

type CommunalJackpotWedgeType = 'BUNDLE' | 'JACKPOT' | 'MINOR_JACKPOT' | 'MAJOR_JACKPOT' | 'GRAND_JACKPOT' | (string & {});

interface CommunalWedge {
  readonly type: CommunalJackpotWedgeType;
  /** The kind of a bundle. */
  readonly wedgeType: CommunalJackpotWedgeType;
  readonly jackpotIndex: number;
  readonly rewardAmount: number;
}
const jackpotOfIndex: readonly CommunalJackpotWedgeType[] = ['MINOR_JACKPOT', 'MAJOR_JACKPOT', 'GRAND_JACKPOT'];

/** The outermost circle first; the fourth is the heart of the wheel. A place outside the wheel reads as nothing. */
export class CommunalJackpotWheel {
  static readonly EMPTY = new CommunalJackpotWheel([], '');

  constructor(
    readonly circles: readonly { readonly wedges: readonly CommunalWedge[] }[],
    readonly assetId: string,
  ) {}

  getWedgeType(circle: number, wedge: number): CommunalJackpotWedgeType | undefined {
    const found = this.#at(circle, wedge);
    if (found?.type === 'BUNDLE') return found.wedgeType;
    return found?.type === 'JACKPOT' ? jackpotOfIndex[found.jackpotIndex] : found?.type;
  }
  getWheelJackpotType(): CommunalJackpotWedgeType | undefined {
    return this.getWedgeType(3, 0);
  }
  getRewardAmount(circle: number, wedge: number): number {
    return this.#at(circle, wedge)?.rewardAmount ?? 0;
  }
  isJackpotWin({ circleId, wedgeId }: { readonly circleId: number; readonly wedgeId: number }): boolean {
    return this.#at(circleId, wedgeId)?.type === 'JACKPOT';
  }
  #at(circle: number, wedge: number): CommunalWedge | undefined {
    return this.circles[circle]?.wedges[wedge];
  }
}

/** A pool that remembers what it held before, so that it can count up from there. */
export class CommunalPrizePool {
  static readonly EMPTY = new CommunalPrizePool(-1, 0, '', '', '');
  #amount: number;
  #oldAmount: number;

  constructor(
    readonly jackpotIndex: number,
    amount: number,
    readonly lastWinnerUserId: string,
    readonly lastWinnerName: string,
    readonly version: string,
  ) {
    this.#amount = this.#oldAmount = amount;
  }
  get amount(): number {
    return this.#amount;
  }
  get oldAmount(): number {
    return this.#oldAmount;
  }
  setOldAmount(value: number): void {
    this.#oldAmount = value;
  }
  setNewAmount(value: number): void {
    this.#oldAmount = this.#amount;
    this.#amount = value;
  }
}

interface CommunalReward {
  readonly skuId: string;
  readonly amount?: number | undefined;
  readonly boardId?: number | undefined;
}
export class CommunalJackpotResult {
  static readonly EMPTY = new CommunalJackpotResult([], [], []);

  constructor(
    readonly prizePools: readonly CommunalPrizePool[],
    readonly circles: readonly { readonly circleId: number; readonly wedgeId: number }[],
    readonly rewards: readonly CommunalReward[],
  ) {}

  get coinsAmount(): number {
    return this.rewards.find(({ skuId }) => skuId === SkuId.COINS)?.amount ?? 0;
  }
  /** The pachinko board that was won. */
  get didorovoReward(): number | null {
    return this.rewards.find(({ skuId }) => skuId === SkuId.PACHINKO)?.boardId ?? null;
  }
}

export class CommunalJackpotInstance {
  static readonly EMPTY = new CommunalJackpotInstance('', 0, [], []);
  #activeMiniGames: readonly string[];

  constructor(
    readonly jackpotInstanceId: string,
    readonly maxAvailableJackpotIndex: number,
    activeMiniGames: readonly string[] | undefined,
    readonly prizePools: readonly CommunalPrizePool[],
  ) {
    this.#activeMiniGames = activeMiniGames ?? [];
  }
  get activeMiniGames(): readonly string[] {
    return this.#activeMiniGames;
  }
  clearActiveMiniGames(): void {
    this.#activeMiniGames = [];
  }
}

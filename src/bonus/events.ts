import { event, request, topic } from '../runtime/bus.ts';
import type { Question } from '../runtime/host.ts';
import type { PaymentPageType, TransactionSourceType } from '../runtime/server/kinds.ts';
import type { PurchaseFlowResult } from '../store/api.ts';
import type { PaymentPage } from '../store/pages/api.ts';
import type { BonusGameStartData } from './api.ts';

export interface BonusPopupInfo {
  readonly popupId: string;
  readonly bonusType: string;
  readonly data?: unknown;
}
/** The popups of a game by their ids: the default export of the file that its `popups` load. */
export type BonusPopups = Readonly<Record<string, Question<any, unknown>>>;

interface BonusWinData {
  readonly bonusGameData: BonusGameStartData;
  readonly winAmount: number;
}

/** Free spins that a game has won, with what the machine must know to play them. */
export interface BonusFreeSpinsRewardData {
  readonly bonusGameData: BonusGameStartData;
  readonly freeSpins: number;
  readonly freeSpinMode: number;
  readonly gameFields: number;
  readonly initialFsWinAmount: number;
  readonly betValue: number;
  readonly bonusFsRewardType: 'ADD_FREE_SPINS' | 'START_FREE_SPINS';
  readonly freeSpinsAmount: number;
  readonly externalGameCombinationAmounts: readonly number[];
  readonly totalBetValue: number;
  readonly multiplier: number;
}
export const freeSpinsReward = (
  won: Pick<BonusFreeSpinsRewardData, 'bonusGameData' | 'freeSpins'> & Partial<BonusFreeSpinsRewardData>,
): BonusFreeSpinsRewardData => ({
  freeSpinMode: 0,
  gameFields: 1,
  initialFsWinAmount: 0,
  betValue: 0,
  bonusFsRewardType: 'ADD_FREE_SPINS',
  freeSpinsAmount: 0,
  externalGameCombinationAmounts: [],
  totalBetValue: 0,
  multiplier: 1,
  ...won,
});

export interface BonusGamePurchase {
  readonly page: PaymentPage;
  /** 0 is the first of the page. */
  readonly optionId: number;
  readonly source: TransactionSourceType;
}

/** What goes on within a running game. */
export const RunningGame = topic('GB.BonusGame', {
  /** Shows a popup of the game, and is answered when it has closed. */
  showPopup: request<BonusPopupInfo>('SHOW_BONUS_GAME_POPUP'),
  /** The player reads how the game is played. */
  infoPageOpened: event('BonusGameInfoPageOpened'),
  /** Whether the player hears the game, told as it opens. */
  soundOnStart: event<boolean>('IS_SOUND_ON_BONUS_START_ENABLED'),
  /** For the machine around the game: its bet is what it was before, and the place in which the game lies closes and goes. */
  resetTotalBet: event('RESET_CURRENT_TOTAL_BET_EVENT'),
  closeHolder: request('CloseBonusHolder'),
  hideHolder: request('HideBonusHolder'),
  finishedWithPrize: event<BonusWinData>('BonusGameFinishedWithPrize'),
  freeSpinsGiven: event<BonusFreeSpinsRewardData>('BonusGameFreeSpinsGiven'),
  /** The same free spins, for a machine that plays them on several sets of reels. */
  reelsArrayGiven: event<BonusFreeSpinsRewardData>('BonusGameReelsArrayGiven'),
  /** A ticket of the machine's progress map has been played: the map goes on to its next level. */
  progressMapLevelUp: event('PROGRESS_MAP_LEVEL_UP'),
  /** Buys something within the game. Nothing, when the purchase could not even begin. */
  purchase: request<BonusGamePurchase, PurchaseFlowResult | undefined>('BONUS_GAME_PURCHASE'),
  /** What a page sells, with all that an option brings. It is then bought by `purchase`. */
  extraBenefitsPage: request<{ readonly pageType: PaymentPageType }, PaymentPage | undefined>('BONUS_GAME_EXTRA_BENEFITS_PAGE'),
});

/** Live values of a machine's personal jackpots within the scene of a bonus game. */
interface JackpotPanelInfo {
  readonly holderId: string;
  /** By the jackpot's id, the text that shows its value. */
  readonly texts: Readonly<Record<string, string>>;
  readonly disposeEventId: string;
}
export const JackpotPanels = topic('PersonalJackpots', {
  add: event<JackpotPanelInfo>('AddAdditionalPanelInfo'),
  /** Those with these `disposeEventId`s. */
  remove: event<readonly string[]>('RemoveAdditionalPanelInfo'),
});

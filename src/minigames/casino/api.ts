/** The tables on which the chips of a machine are played: who opens them, and with what. */

import type { ChipsState } from '../../bonus/chips/api.ts';
import { event, topic } from '../../runtime/bus.ts';
import type { CasinoBonusBlInfoModel, CasinoBonusConfig } from './server.ts';

export interface CasinoIdentifier {
  /** The machine. */
  readonly gameId: string;
  /** Under which the one-click game that follows finds the open table. */
  readonly resourceId: string;
  /** The player has tapped for it, so it doesn't wait until the reels rest. */
  readonly isAsked?: boolean;
}
export interface CasinoBonusData {
  readonly casinoBonusBlInfoModel: CasinoBonusBlInfoModel;
  readonly chipsDtoModel: ChipsState;
  readonly casinoBonusBlConfigModel: CasinoBonusConfig;
}
export interface CasinoBonusViewDto {
  readonly identifier: CasinoIdentifier;
  readonly casinoBonusData: CasinoBonusData;
}
export interface ChipsAndInfoModel {
  readonly chips: ChipsState;
  readonly config: CasinoBonusConfig;
}

/** The wheel. */
export const CasinoBonus = topic('CASINO_BONUSBL_TOPIC', {
  initView: event<CasinoBonusViewDto>('INIT_CASINO_BONUS_VIEW_RESOURCE_EVENT'),
  showInfo: event<CasinoBonusViewDto>('SHOW_INFO_EVENT'),
  openWithAdditionalChips: event<ChipsAndInfoModel>('OPEN_CASINO_BONUS_WITH_ADDITIONAL_CHIPS_EVENT'),
  /** The open table lends its scene to the one-click game that follows. */
  addResourceHandler: event('ADD_RESOURCE_HANDLER_EVENT'),
  autoShowStart: event<ChipsAndInfoModel>('AUTO_SHOW_CASINO_BONUS_START_EVENT'),
  open: event<CasinoIdentifier>('OPEN_CASINO_BONUS_EVENT'),
  close: event('CLOSE_CASINO_BONUS_EVENT'),
  additionalChipsShowed: event('CASINO_BONUS_ADDITIONAL_CHIPS_SHOWED_EVENT'),
});

/** The dice. */
export const SicBoBonus = topic('SIC_BO_BONUS', {
  showInfo: event<CasinoBonusViewDto>('SIC_BO_SHOW_INFO'),
  openWithAdditionalChips: event('SIC_BO_OPEN_BONUS_WITH_ADDITIONAL_CHIPS'),
  autoShowStart: event<ChipsAndInfoModel>('AUTO_SHOW_SIC_BO_START'),
  /** One that was left, where the player has left it. */
  open: event<CasinoIdentifier>('SIC_BO_OPEN_BONUS'),
  playAfterMiniGame: event<CasinoIdentifier>('SIC_BO_PLAY_BONUS_AFTER_MINI_GAME'),
  close: event('SIC_BO_CLOSE_BONUS'),
  additionalChipsShowed: event('SIC_BO_ADDITIONAL_CHIPS_SHOWED'),
});

/** The cards. */
export const Baccarat = topic('GB.Baccarat', {
  showInfo: event<CasinoBonusViewDto>('BACCARAT_SHOW_INFO'),
  autoShowStart: event<ChipsAndInfoModel>('BACCARAT_AUTO_SHOW_START'),
  additionalChipsShowed: event('BACCARAT_ADDITIONAL_CHIPS_SHOWED'),
  open: event<CasinoIdentifier>('OPEN_BACCARAT'),
});

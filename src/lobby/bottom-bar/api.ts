/** What features bring to the lower bar, and what it asks of them. */

import { outlet } from '../../framework/screen/outlets.ts';
import { event, request, topic } from '../../runtime/bus.ts';
import { perSession } from '../../runtime/host.ts';
import { Observable } from '../../runtime/observable.ts';
import type { BonusType } from '../../runtime/server/kinds.ts';

export type { FeatureIcon } from '../ui-configuration/feature-icons.ts';
export { barIcon, barIcons, type BarIconState, showBarIcon } from './bar-icon.ts';
export { bottomPlaceholder, type BottomPlaceholderState } from './placeholder.ts';

/** Inside the placeholder that opens above the bar. */
export const PlaceholderOutlet = outlet('barPlaceholder');
export const TabsOutlet = outlet('barTabs');
/** 112 by 36 above the bonus button. It stays hidden until whoever fills it shows it. */
export const HrPowerOutlet = outlet('barHrPower');

/** The bonus games answer true when they have been played. */
type Play<A> = ReturnType<typeof request<A, boolean>>;
const play = <A>(name: string): Play<A> => request<A, boolean>(name, false);

export const MegaBonus = topic('GB_MEGA_BONUS_TOPIC', {
  playRegular: play<{ isRestore: boolean }>('PLAY_REGULAR_MEGA_BONUS_NOTIFICATION'),
  playGoldenSpin: play<{ isRestore: boolean }>('PLAY_GOLDEN_SPIN_MEGA_BONUS_NOTIFICATION'),
});

/** Where the player has opened the lotto. */
export type LottoOpenSource = 'LOBBY_BONUS' | 'PROMO_POPUP';
export const LottoBonus = topic('GB.LottoBonus', {
  playFree: play<{ isRestore: boolean; openSource: LottoOpenSource }>('PlayLottoBonusFreeNotification'),
  playDeluxe: play<{ isRestore: boolean; openSource: LottoOpenSource }>('PlayLottoBonusDeluxeNotification'),
  /** The lotto is ready: time to fetch its pictures. */
  preload: event('PreloadLottoAssets'),
  /** The player wants to play it, from its promotion. */
  promoPopupShown: event('LottoPromoPopupHasBeenShown'),
});

export const DiceBonus = topic('GB.Pipvault', { play: play<{ bonusTypeId: BonusType }>('PlayPipvaultBonus') });

export const HrPower = topic('GB.HrPower', {
  showTooltip: event('ShowHrPowerTooltip'),
  showMegaBonusPromo: event('ShowMegaBonusPromo'),
  clicked: event('HrPowerBtnClicked'),
});

export const BonusPanel = topic('GB.BonusPanel', {
  /** For the widgets of a phone's home screen. */
  hourlyBonusState: event<{ bonusType: BonusType; isReady: boolean; readyAt: number }>('WidgetHourlyBonusState'),
  /** The player is through with one of the big bonuses. */
  bonusPlayed: event<{ bonusType: 'MEGA_BONUS' | 'LOTTO_BONUS' }>('BonusPlayed'),
  bonanzaClicked: event('BonanzaIndicationClicked'),
  /** The bar has begun to tell in how many days the lotto comes. */
  lottoSoonShown: event('LottoSoonPopupShowed'),
  triggerOffers: request<{ trigger: 'SPECIAL_BONUS' }>('TriggerBonusOffers'),
  triggerMessages: request<{ trigger: 'COLLECT_SPECIAL_BONUS' }>('TriggerBonusMessages'),
});

export interface BonusBoosters {
  /** Until when the mega bonus pays more. */
  readonly bonanzaUntil?: number | undefined;
  /** Until when the dice booster lasts. */
  readonly pipvaultUntil?: number | undefined;
  readonly isGoldenPipvault?: boolean;
  /** Members of the club collect its coins. */
  readonly isClubMember?: boolean;
}
/** Set by the features that own them: `now.value = { ...now.value, bonanzaUntil }`. */
export const bonusBoosters = perSession(() => new Observable<BonusBoosters>({}));

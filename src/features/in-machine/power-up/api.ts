import { event, request, topic } from '../../../runtime/bus.ts';
import type { TransactionSourceType } from '../../../runtime/server/kinds.ts';
import type { PageOption, PaymentPage } from '../../../store/pages/api.ts';

/** Spins that still have it. */
export interface PowerUpProgress {
  readonly spinsLeft: number;
  readonly spins: number;
}

interface Content {
  readonly isInnerCircle: boolean;
  readonly progressModel: PowerUpProgress | undefined;
  /** A free one, which waits to be collected. */
  readonly bonusPageModel: { readonly bonusId: string } | undefined;
  readonly paymentPageModel: PaymentPage | undefined;
}
/** A boost of a machine's feature, as the machine's panel offers it. */
export interface PowerUpModel extends Content {
  readonly isFeatureEnabled: boolean;
  /** Nothing is known of it yet. */
  readonly isEmpty: boolean;
}

export const powerUpModel = (content: Partial<Content> = {}, isFeatureEnabled = true): PowerUpModel => ({
  isFeatureEnabled,
  isEmpty: Object.keys(content).length === 0,
  isInnerCircle: false,
  progressModel: undefined,
  bonusPageModel: undefined,
  paymentPageModel: undefined,
  ...content,
});

export interface PowerUpOptionSelection {
  readonly option: PageOption;
  readonly sourceType: TransactionSourceType;
}

export const PowerUp = topic('POWER_UP_TOPIC', {
  /** How it stands. A machine asks when it opens; without an answer the feature is off. */
  state: request<void, PowerUpModel>('POWER_UP_STATE', powerUpModel({}, false)),
  /** The same whenever it changes. */
  changed: event<PowerUpModel>('POWER_UP_CHANGED'),
  /** The player has taken it, and the machine's button may be pressed again. */
  started: event('START_POWER_UP'),
  ended: event('END_POWER_UP'),
  /** An option of its page, or the id of a free one. */
  buy: event<PowerUpOptionSelection | string>('BUY'),
});

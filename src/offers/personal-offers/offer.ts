import { clock } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { findWords, words } from '../../runtime/words.ts';
import type { PageOption, PaymentPage } from '../../store/pages/api.ts';
import { featureOfferTypes, type FeatureOfferType } from '../feature-offers/api.ts';
import type { GroupState, OfferRecord } from './server.ts';

export type { GroupState };

const endOf = ({ timeToFinishInSec }: OfferRecord) => clock.now() + timeToFinishInSec * 1000;

const loginTriggers = new Set(['USER_LOGIN', 'ASYNC_DEFERRED_LOGIN']);

export class PersonalOffer {
  readonly offerId: string;
  readonly templateId: string;
  /** The server may prolong it. */
  endTime: number;
  /** Until it has been loaded there is none. */
  paymentPage: PaymentPage | undefined;
  /** The server has answered for its page, maybe that there is none. */
  isPublished = false;
  /** The player has grown since it came, and with them what it sells. */
  isPageOld = false;
  groupState: GroupState | undefined;
  isShown = false;
  /** False after its popup has found nothing to show, until its page is loaded anew. */
  canBeShown = true;
  isCancelled = false;

  constructor(public record: OfferRecord) {
    ({ offerId: this.offerId, templateId: this.templateId } = record);
    this.endTime = endOf(record);
  }

  /** Takes what the server says of it now. */
  update(record: OfferRecord): this {
    return Object.assign(this, { record, endTime: endOf(record) });
  }

  get option(): PageOption | undefined {
    return this.paymentPage?.options.find(({ optionId }) => optionId === this.record.activeOptionId) ?? this.paymentPage?.firstOption;
  }
  /** Nothing where there is no limit. */
  get purchasesLeft(): number | undefined {
    const { maxPurchaseCount, currentPurchaseCount } = this.record;
    return this.groupState?.purchasesLeft ?? (maxPurchaseCount > 0 ? Math.max(0, maxPurchaseCount - currentPurchaseCount) : undefined);
  }
  /** Not every server says so; then those do that a login has brought. */
  get opensByItself(): boolean {
    return this.record.isAutoDisplay ?? this.isOfLogin;
  }
  get isOfLogin(): boolean {
    return loginTriggers.has(this.record.triggerId);
  }
  /** A limit may be shared with other offers. Where the server doesn't tell, it is asked for every one. */
  get isGrouped(): boolean {
    return this.record.isGrouped ?? this.record.maxPurchaseCount > 0;
  }
  get isExpired(): boolean {
    return this.endTime <= clock.now();
  }
  isFor(trigger: string): boolean {
    return trigger !== 'UNKNOWN' && [this.record.triggerId, ...this.record.supportedTriggerIds].includes(trigger);
  }
  toString(): string {
    return `PersonalOffer(ID: ${this.offerId}, template: ${this.templateId}, type: ${this.record.offerTypeId})`;
  }
}

const namedByType = ['ROLLING_OFFER', 'DOUBLE_OFFER', 'DECOY_OFFER'] as const;

/** The feature whose popup shows the offer. The name of its type holds it; some servers say it in a field of its own. */
export function featureTypeOf({
  offerTypeId,
  featureOfferType,
}: Pick<OfferRecord, 'offerTypeId' | 'featureOfferType'>): FeatureOfferType | undefined {
  const named = namedByType.find((type) => offerTypeId.includes(type));
  return named ?? (featureOfferType ? (featureOfferTypes.find((type) => type === featureOfferType) ?? 'UNKNOWN') : undefined);
}

const ownPopups = ['BUILD_YOUR_OFFER', 'REVEAL_YOUR_DEAL', 'LIMITED_STOCK', 'ADVERTISEMENT'] as const;
export type DisplayKind = (typeof ownPopups)[number] | 'DEFAULT' | 'FEATURE_OFFER';

/** A type belongs to the kind whose name it holds: "RUN_OUT_OF_COINS_REVEAL_YOUR_DEAL". */
export const displayKindOf = ({ record }: PersonalOffer): DisplayKind =>
  ownPopups.find((kind) => record.offerTypeId.includes(kind)) ?? (featureTypeOf(record) ? 'FEATURE_OFFER' : 'DEFAULT');

export const groupStateText = (state: GroupState | undefined): string =>
  `PersonalOfferGroupState(${state ? `Purchases left: ${state.purchasesLeft}` : 'EMPTY'})`;

/** Some kinds of offers have a title of their own. */
export const titleOf = (host: Host, { templateId }: PersonalOffer): string =>
  findWords(host, `offers_title_${templateId}`) ?? words(host, 'offers_title');

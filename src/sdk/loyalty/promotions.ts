/*
 * Reads the promotions of a loyalty answer and tells which of them count at the moment and what
 * they come to together. The list hands each entry to the creator, which picks a class by type.
 * Fields are read and checked once, during construction, while activity is worked out anew at each
 * call from the server's clock. Questions about boosts and multipliers filter by type and activity
 * first, then combine what is left. The validator's version must be set before the models are
 * built, as it decides which fields are read and how multipliers combine.
 */
import { sum } from '../../runtime/numbers.ts';
import { PromotionType, SPMultiplierPromotionType } from './constants.ts';
import { oneLog } from './log.ts';
import { model, type ModelValidator, type Source } from './validator.ts';

/** Whoever has an account in the partner programme has signed in to it. */
interface Account {
  getPxAccountId(): string;
}

const { STATUS_BOOST, SP_MULTIPLIER, RC_MULTIPLIER, BOOSTED_BENEFITS, RC_FOR_PX_SIGN_IN } = PromotionType;

/**
 * A missing type throws. Since the getter and the rows below go through this, an entry sent as
 * DOUBLE_SP is found wherever SP_MULTIPLIER is asked for.
 */
function typeOf(source: Source, validator: ModelValidator): string {
  const type = validator.existStringField(source, 'type');
  return type === 'DOUBLE_SP' ? SP_MULTIPLIER : type; // its old name
}

/** Old servers send what is added (1 doubles), newer ones by how much is multiplied (2 doubles). */
const multiplier = (type: string, name: 'statusPoints' | 'rewardCredits') => (source: Source, validator: ModelValidator) => {
  // 1 changes nothing when multipliers are combined, and returning early keeps a promotion of
  // another type from failing for want of this field.
  if (typeOf(source, validator) !== type) return 1;
  // A statusPointsFactor of 0.5 from an old server gives 1.5, the same as a statusPointsMultiplier
  // of 1.5 from a newer one.
  return validator.isObsoleteAPI()
    ? validator.notNegativeNumberField(source, `${name}Factor`) + 1
    : validator.notNegativeNumberField(source, `${name}Multiplier`);
};

/**
 * One bad row fails the whole promotion: a missing name or a negative start time is enough,
 * whatever the type.
 */
export class PromotionModel extends model('promotionObj', {
  getId: ['id', 'existStringField'],
  getType: typeOf,
  getName: ['name', 'existStringField'],
  getDescription: ['description', 'existStringField'],
  /** By how many levels it lifts the player's status. */
  getStatusBoostFactor: (source, validator) =>
    typeOf(source, validator) === STATUS_BOOST ? validator.notNegativeIntegerField(source, 'statusBoostFactor') : 0,
  getStatusPointsMultiplier: multiplier(SP_MULTIPLIER, 'statusPoints'),
  getRewardCreditsMultiplier: multiplier(RC_MULTIPLIER, 'rewardCredits'),
  getStartTime: ['startTime', 'notNegativeIntegerField'],
  getEndTime: ['endTime', 'notNegativeIntegerField'],
  getStatusPointsMultiplierType: (source) => String(source['eventType'] || SPMultiplierPromotionType.ALL),
}) {
  constructor(
    source: unknown,
    private readonly validator: ModelValidator,
  ) {
    super(source, validator);
  }

  getStatusPointsFactor(): number {
    // Back to the added part, whichever form the server sent: a multiplier of 2 gives 1, and a
    // promotion of another type gives 0.
    return this.getStatusPointsMultiplier() - 1;
  }
  getRewardCreditsFactor(): number {
    return this.getRewardCreditsMultiplier() - 1;
  }
  getStatusPointsPromotionMultiplier(): number {
    return 0;
  }
  getRewardCreditsPromotionMultiplier(): number {
    return 0;
  }

  isActive(): boolean {
    // Both ends count: from 100 to 200 it is active at 100 and at 200, but not at 201. One that
    // starts and ends in the same second is never active.
    const [now, start, end] = [this.validator.getCurrentTimestampOnServer(), this.getStartTime(), this.getEndTime()];
    return start <= now && now <= end && start < end && this.isActiveAdditionalChecking();
  }
  /**
   * Subclasses put a further condition here; isActive asks for it last, once the times fit.
   */
  isActiveAdditionalChecking(): boolean {
    return true;
  }
  getTimeTillFinish(): number | undefined {
    return this.isActive() ? this.getEndTime() - this.validator.getCurrentTimestampOnServer() : undefined;
  }
  isStartInFuture(): boolean {
    // The end must lie after the start here, too, or a promotion that isActive will always refuse
    // would be announced as coming.
    return this.getStartTime() > this.validator.getCurrentTimestampOnServer() && this.getEndTime() > this.getStartTime();
  }
  getTimeTillStart(): number | undefined {
    return this.isStartInFuture() ? this.getStartTime() - this.validator.getCurrentTimestampOnServer() : undefined;
  }
}

/** A reward for signing in to the partner programme, for those who have not yet. */
export class SignInPromotionModel extends PromotionModel {
  constructor(
    source: unknown,
    validator: ModelValidator,
    private readonly account?: Account,
  ) {
    super(source, validator);
    // Must follow super, which puts getType on the instance. A wrong type throws, so no such model
    // comes into being.
    validator.assert(this.getType() === RC_FOR_PX_SIGN_IN, `wrong type ${this.getType()}`);
  }
  override isActiveAdditionalChecking(): boolean {
    // Asked at each call, so the promotion ends as soon as the account gives an id, without a new
    // model. No account counts as not signed in.
    return !this.account?.getPxAccountId();
  }
}

export const PromotionModelCreator = {
  createModel(source: unknown, validator: ModelValidator, account?: Account): PromotionModel {
    // The type is read ahead of the model because it decides the class. A null source or a missing
    // type throws, which the list below turns into a skipped entry.
    const type = validator.existStringField(validator.notNull(source, 'promotionObj') as Source, 'type');
    return type === RC_FOR_PX_SIGN_IN ? new SignInPromotionModel(source, validator, account) : new PromotionModel(source, validator);
  },
};

/** The first of those with the least time; those without a time don't count. */
function nearest(promotions: readonly PromotionModel[], timeOf: (promotion: PromotionModel) => number | undefined) {
  let [found, least]: [PromotionModel | undefined, number] = [undefined, Number.POSITIVE_INFINITY];
  for (const promotion of promotions) {
    const time = timeOf(promotion);
    // Strictly less, so of two promotions with 50 seconds left the earlier one in the list stays.
    if (time !== undefined && time < least) [found, least] = [promotion, time];
  }
  return found;
}

export class PromotionsModel {
  readonly #promotions: PromotionModel[] = [];
  readonly #isObsolete: boolean;

  /** A promotion that can't be read is left out; the others stay. */
  constructor(sources: unknown, validator: ModelValidator, account?: Account) {
    this.#isObsolete = validator.isObsoleteAPI();
    for (const source of Array.isArray(sources) ? sources : []) {
      // Entries such as null are passed over without a line in the log.
      if (!source) continue;
      try {
        this.#promotions.push(PromotionModelCreator.createModel(source, validator, account));
      } catch {
        oneLog(`PromotionsModel: Error during parsing promotion ${JSON.stringify(source)}. Skip.`);
      }
    }
  }

  getPromotions(): readonly PromotionModel[] {
    return this.#promotions;
  }
  /**
   * Without a type, or with an empty one, it gives the active promotions of every type.
   */
  getActivePromotions(type?: string): readonly PromotionModel[] {
    return this.#promotions.filter((promotion) => promotion.isActive() && (!type || promotion.getType() === type));
  }
  getActiveStatusBoostFactor(): number {
    return sum(this.getActivePromotions(STATUS_BOOST).map((promotion) => promotion.getStatusBoostFactor()));
  }
  getActiveStatusPointsMultiplier(): number {
    return this.#combined(this.getActivePromotions(SP_MULTIPLIER).map((promotion) => promotion.getStatusPointsMultiplier()));
  }
  getActiveRewardCreditsMultiplier(): number {
    return this.#combined(this.getActivePromotions(RC_MULTIPLIER).map((promotion) => promotion.getRewardCreditsMultiplier()));
  }
  getActiveStatusPointsMultiplierType(): string {
    // With several active ones, the first in the server's order decides.
    return this.getActivePromotions(SP_MULTIPLIER)[0]?.getStatusPointsMultiplierType() ?? SPMultiplierPromotionType.ALL;
  }
  isStatusBoostActive(): boolean {
    return this.getActivePromotions(STATUS_BOOST).length > 0;
  }
  isMultiplyStatusPointsActive(): boolean {
    // Goes by the combined value, not by presence: an active promotion whose multiplier is 1 gives
    // no.
    return this.getActiveStatusPointsMultiplier() > 1;
  }
  isMultiplyRewardCreditsActive(): boolean {
    return this.getActiveRewardCreditsMultiplier() > 1;
  }
  isBoostedBenefitsPromotionActive(): boolean {
    return this.getActivePromotions(BOOSTED_BENEFITS).length > 0;
  }
  isRewardCreditsSignInPromotionActive(): boolean {
    return this.getActivePromotions(RC_FOR_PX_SIGN_IN).length > 0;
  }
  getNearestFinishingPromotion(type: string): PromotionModel | undefined {
    return nearest(this.#ofType(type), (promotion) => promotion.getTimeTillFinish());
  }
  getNearestStartingPromotion(type: string): PromotionModel | undefined {
    return nearest(this.#ofType(type), (promotion) => promotion.getTimeTillStart());
  }

  #ofType(type: string) {
    return this.#promotions.filter((promotion) => promotion.getType() === type);
  }
  #combined(multipliers: readonly number[]): number {
    // Multipliers of 2 and 3 make 1 + 2 - 1 = 2, then 2 + 3 - 1 = 4 with an old server, where the
    // added parts are summed; with a newer one they make 6. An empty list gives 1.
    return multipliers.reduce((all, one) => (this.#isObsolete ? all + one - 1 : all * one), 1);
  }
}

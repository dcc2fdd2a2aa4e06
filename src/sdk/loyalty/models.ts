import { ExchangeRateModel } from './exchange-rates.ts';
import { type PromotionModel, PromotionsModel } from './promotions.ts';
import { flag, list, model, ModelValidator, optionalSection, section, type Source } from './validator.ts';

export class StatusBracketModel extends model('statusBracketObj', {
  getStatusId: ['statusId', 'notNegativeIntegerField'],
  getStatusLabel: ['statusLabel', 'existStringField'],
  getMinPoints: ['minPoints', 'notNegativeNumberField'],
}) {}

export class KestruneConfigModel extends model('kestruneConfigModelObj', {
  getPxVersion: ['pxVersion', 'existStringField'],
  /** Where the popup's page is. */
  getCdnWebsiteUrl: ['cdnWebsiteUrl', 'notEmptyString'],
  getStatusChangeRetryCount: ['statusChangeRetryCount', 'notNegativeNumberField'],
  /** Seconds. */
  getRetryBackoff: ['retryBackoff', 'notNegativeNumberField'],
  getPxUrl: ['pxUrl', 'notEmptyString'],
  getPxApiKey: ['pxApiKey', 'existStringField'],
  getGdprUrl: ['consentManagementServiceUrl', 'notEmptyString'],
  getNewUserStatusPoints: ['newUserStatusPoints', 'notNegativeNumberField'],
  getRewardCreditsCap: ['rewardCreditsCap', 'notNegativeNumberField'],
  getOneMessageUrl: (source) => source['oneMessageUrl'] as string | undefined,
  getStatuses: list('statuses', StatusBracketModel),
}) {}

/** It never fails: without messages there are none. */
export class OneMessageModel {
  readonly #source: Source;
  constructor(source: unknown) {
    this.#source = (source ?? {}) as Source;
  }
  getUnreadMessagesCount(): number {
    return Number(this.#source['unreadMessagesCount']) || 0;
  }
  isEnabled(): boolean {
    return Boolean(this.#source['isEnabled']);
  }
}

const textOrNothing = (key: string) => (source: Source) => String(source[key] || '');
/** From this end on, 2099, a status of the old servers is for life. */
const forLife = 4_070_908_800;

export class StatusModel extends model('statusObj', {
  getStatusId: ['statusId', 'statusIdField'],
  getStatusPoints: ['statusPoints', 'notNegativeNumberField'],
  getStatusPointsUntilStatusUp: ['statusPointsUntilStatusUp', 'notNegativeNumberField'],
  getStatusExpiration: ['statusExpiration', 'notNegativeNumberField'],
  getStatusPointsExpiration: ['statusPointsExpiration', 'notNegativeNumberField'],
  getStatusPointsInCurrentYear: (source, validator) =>
    validator.notNegativeNumberField(source, validator.isObsoleteAPI() ? 'statusPointsCurrent' : 'statusPointsCurrentYear'),
  getStatusPointsCarryForward: (source, validator) =>
    'statusPointsCarryForward' in source ? validator.notNegativeNumberField(source, 'statusPointsCarryForward') : 0,
  getStatusIdPostExpiration: ['statusIdPostExpiration', 'statusIdField'],
  getLastStatusChangeTime: ['lastStatusChangeTime', 'notNegativeNumberField'],
  getPxEnabled: flag('pxEnabled'),
  getPxHidden: flag('pxHidden'),
  getPxAccountId: textOrNothing('pxAccountId'),
  getPxNumber: textOrNothing('pxNumber'),
  isLifeTimePlayer: (source, validator) =>
    validator.isObsoleteAPI()
      ? validator.notNegativeNumberField(source, 'statusExpiration') >= forLife
      : flag('ltPlayer')(source, validator),
  getFeatures: (source) => (Array.isArray(source['features']) ? (source['features'] as readonly unknown[]) : []),
}) {
  isFeatureTurnedOn(id: unknown): boolean {
    return this.getFeatures().includes(id);
  }
  setPxAccountId(id: string): void {
    this.values.getPxAccountId = id;
  }
  setPxNumber(number: string): void {
    this.values.getPxNumber = number;
  }
}

export class TransactionEventModel extends model('transactionEventObj', {
  getTimestamp: ['timestamp', 'notNegativeNumberField'],
  getSourceApp: ['sourceApp', 'existStringField'],
  getSource: ['source', 'existStringField'],
  /** Money, or levels. */
  getAmount: ['amount', 'notNegativeNumberField'],
  getCurrency: ['currency', 'existStringField'],
  getTransactionId: ['transactionId', 'existStringField'],
}) {}

export class StatusChangeModel extends model('statusChangeObj', {
  getPreviousStatusId: ['previousStatusId', 'statusIdField'],
  getEvent: section('event', TransactionEventModel),
  getIsStatusGifted: flag('isStatusGifted'),
}) {}

export class ExpirationResultNotificationModel extends model('expirationResultNotificationObj', {
  getLastYearSPs: ['lastYearSPs', 'notNegativeNumberField'],
  getLastYearPercent: ['lastYearPercent', 'notNegativeNumberField'],
  getDecSPs: ['decSPs', 'notNegativeNumberField'],
  getDecPercent: ['decPercent', 'notNegativeNumberField'],
  getStatusIdBeforeExpiration: ['statusIdBeforeExpiration', 'notNegativeNumberField'],
}) {}

export class AppRewardsModel extends model('appRewardsObj', {
  getLevelUpStatusPoints: (source, validator) =>
    validator.notNegativeNumberField(validator.existField(source, 'levelUp') as Source, 'statusPoints'),
}) {}

/** All that the loyalty server tells of a player. Version and time come first: the parts below are read by them. */
export class KestruneResponseModel extends model('kestruneResponseObj', {
  getObj: (source) => source,
  getAPIVersion(source, validator) {
    validator.setAPIVersion((source['oneApiVersion'] as string | number) || '1.0');
    return validator.getAPIVersion();
  },
  getTimestamp(source, validator) {
    const time = validator.notNegativeNumberField(source, 'timestamp');
    validator.setCurrentServerTime(time);
    return time;
  },
  getConfig: section('config', KestruneConfigModel),
  getOneMessage: (source) => new OneMessageModel(source['message']),
  getStatusChangeEvent: optionalSection('statusChangeEvent', StatusChangeModel),
  getStatus: section('status', StatusModel),
  getExpirationResultNotification: optionalSection('expirationResultNotification', ExpirationResultNotificationModel),
  getExchangeRate: section('exchangeRate', ExchangeRateModel),
  getExpiration: ['expiration', 'notNegativeNumberField'],
  /** The steps that the player has done. The controller adds to this very list. */
  getClientStepsCompleted: (source, validator) => validator.existField(source, 'clientStepsCompleted') as unknown[],
  getAppRewards: section('appRewards', AppRewardsModel),
}) {
  /** The answer as it came. */
  rawData: string | undefined;
  readonly #promotions: PromotionsModel;
  readonly #isObsolete: boolean;

  constructor(source: unknown, validator = new ModelValidator()) {
    super(source, validator);
    this.#promotions = new PromotionsModel(this.getObj()['promotions'], validator, this.getStatus());
    this.#isObsolete = validator.isObsoleteAPI();
  }
  isObsoleteAPI(): boolean {
    return this.#isObsolete;
  }
  getUnreadMessageCount(): number {
    return this.getOneMessage().getUnreadMessagesCount();
  }
  getPromotionsModel(): PromotionsModel {
    return this.#promotions;
  }
  getPromotions(): readonly PromotionModel[] {
    return this.#promotions.getPromotions();
  }
}

/** The player in the partner programme. */
export class PallixResponseModel extends model('pallixResponseObj', {
  getPxAccountId: ['accountId', 'existStringField'],
  getFirstName: ['firstName', 'existStringField'],
  getLastName: ['lastName', 'existStringField'],
  getTierCode: ['tierCode', 'existStringField'],
  getPxNumber: ['pxNumber', 'existStringField'],
  getPostedRCBalance: ['postedRCBalance', 'notNegativeNumberField'],
  getUnpostedRCBalance: ['unpostedRCBalance', 'notNegativeNumberField'],
  getIsIDVerified: flag('isIdVerified'),
}) {
  rawData: string | undefined;

  constructor(source: unknown) {
    super(source, new ModelValidator());
  }
  getRewardCreditsBalance(): number {
    return this.getPostedRCBalance() + this.getUnpostedRCBalance();
  }
  setPxAccountId(id: string): void {
    this.values.getPxAccountId = id;
  }
  setPxNumber(number: string): void {
    this.values.getPxNumber = number;
  }
  /** The answer carries no code of its own: there is one only when all is well. */
  getResultCode(): number {
    return 0;
  }
  getResultMessage(): string {
    return '';
  }
}

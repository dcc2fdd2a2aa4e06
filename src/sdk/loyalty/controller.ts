import { addressWith } from '../shared/address.ts';
import { ErrorCodes, StatusIds } from './constants.ts';
import { DataWarehouse } from './data-warehouse.ts';
import { EventDispatcher, KestruneEvent, KestrunePopupEvent, PallixEvent } from './events.ts';
import { ExchangeRate } from './exchange-rates.ts';
import { oneLog } from './log.ts';
import { KestruneResponseModel, PallixResponseModel } from './models.ts';
import { KestrunePopup } from './popup.ts';
import { AsyncHTTPJSONRequest } from './request.ts';

const version = '1.26.8';
/** More points than anybody has: the levels that the server doesn't know are out of reach. */
const outOfReach = 200_000_000;

/** The popup, or what a phone's host has in its place. */
export type LoyaltyPopup = Pick<typeof KestrunePopup, 'open' | 'close' | 'onDataFromPopupCallback'>;

/** A player's part in the loyalty programme: what the server knows of them, and the popup. It tells by events what happens. */
export class Kestrune extends EventDispatcher {
  /** Asks for the partner programme's data as soon as there is an account. */
  autoRetrievePallixOnInit = false;
  #serverClientTimeDiff = 0;
  #currentRetry = 0;
  #isCheckingForStatusChange = false;
  #data: KestruneResponseModel | undefined;
  #pallixData: PallixResponseModel | undefined;
  #isReady = false;
  #isPopup = false;
  #exchangeRate = new ExchangeRate(this);
  #kestruneUrl!: string;
  #appKey!: string;
  #userId: string | undefined;
  #sessionId: string | undefined;
  #currency!: string;
  #platform!: string;
  #lang: string | undefined;

  constructor(readonly popup: LoyaltyPopup = KestrunePopup) {
    super();
    oneLog(`Kestrune version: ${version}`);
    popup.onDataFromPopupCallback = (value) => {
      if (value === KestrunePopupEvent.UPDATE_WIDGET_DATA) this.retrieveKestruneData();
      else this.dispatchEventToListeners(new KestrunePopupEvent(KestrunePopupEvent.DATA_RECEIVED, value));
    };
  }

  init(
    kestruneUrl: string,
    appKey: string,
    userId: string | undefined,
    sessionId: string | undefined,
    currency: string,
    platform: string,
    lang?: string,
  ): void {
    oneLog(
      `Kestrune INIT - kestruneUrl:${kestruneUrl}, appKey:${appKey}, userId:${userId}, sessionId:***, currency:${currency}, platform:${platform}, lang:${lang}`,
    );
    this.#data = this.#pallixData = undefined;
    [this.#kestruneUrl, this.#appKey, this.#userId, this.#sessionId] = [kestruneUrl, appKey, userId, sessionId];
    [this.#currency, this.#platform, this.#lang] = [currency, platform, lang];
    this.configureDataWarehouse(kestruneUrl, appKey, userId, sessionId);
    if (!this.#isPopup) this.logDW('libraryInit', { library: { version, language: 'js' } });
    this.retrieveKestruneData();
  }

  configureDataWarehouse(kestruneUrl: string, appKey: string, userId = '', sessionId = ''): void {
    DataWarehouse.setAppKey(appKey);
    DataWarehouse.setAppUserId(userId);
    DataWarehouse.setAppSessionId(sessionId);
    DataWarehouse.setUrl(`${kestruneUrl.trim().replace(/\/*$/, '')}/instrument`);
  }

  retrieveKestruneData = (): void => {
    if (this.#userId != null && this.#sessionId != null) {
      this.callKestruneEndpoint('widgetData', (request) => this.onKestruneData(request));
      return;
    }
    oneLog('APP credentials not set!');
    this.#fail(ErrorCodes.APP_CREDENTIALS_NOT_SET);
  };

  callKestruneEndpoint(endpoint: string, callback?: (request: AsyncHTTPJSONRequest) => void, extraParams: object = {}): void {
    const address = addressWith(`${this.#kestruneUrl}/${endpoint}`, { appKey: this.#appKey, rnd: `${Math.random()}` });
    const who = { userId: this.#userId, sessionId: this.#sessionId, currency: this.#currency, platform: this.#platform };
    new AsyncHTTPJSONRequest(address, callback, { ...who, ...extraParams }, 'POST').load();
  }

  onKestruneData(request: AsyncHTTPJSONRequest): void {
    if (request.getIsError()) {
      const isMaintenance = request.getStatus() === 503;
      oneLog(isMaintenance ? '_onKestruneData SERVER_MAINTENANCE' : '_onKestruneData IO_ERROR');
      this.#fail(isMaintenance ? ErrorCodes.SERVER_MAINTENANCE : ErrorCodes.IO_ERROR);
      return;
    }
    try {
      oneLog('_onKestruneData DATA');
      const answer = JSON.parse(request.getResponse()) as { config?: unknown };
      if (answer.config) this.#accept(answer, request.getResponse());
      else {
        oneLog('_onKestruneData IO_ERROR');
        this.#fail(ErrorCodes.IO_ERROR);
        request.reportError(ErrorCodes.IO_ERROR);
      }
    } catch (error) {
      oneLog(`Unable to decode JSON: ${error}`);
      this.#fail(ErrorCodes.JSON_MALFORMED);
      request.reportError(ErrorCodes.JSON_MALFORMED);
    }
  }

  #accept(answer: object, text: string): void {
    this.#isReady = true;
    const data = new KestruneResponseModel(answer);
    data.rawData = text;
    this.#data = data;
    if (!this.#isPopup) this.logDW('libraryDataLoaded');
    this.#serverClientTimeDiff = Date.now() / 1000 - data.getTimestamp();
    this.dispatchEventToListeners(new KestruneEvent(KestruneEvent.RECEIVED, data));
    const status = data.getStatus();
    if (this.autoRetrievePallixOnInit && !this.#pallixData && status.getPxEnabled() && status.getPxAccountId()) this.retrievePallixData();
    if (data.getStatusChangeEvent()) {
      this.#isCheckingForStatusChange = false;
      this.dispatchEventToListeners(new KestruneEvent(KestruneEvent.STATUS_CHANGE, data));
    } else this.#tryAgain();
  }

  /** While we look for a change of status: each time after a longer wait. */
  #tryAgain(): void {
    const config = this.#data?.getConfig();
    if (!this.#isCheckingForStatusChange) return;
    if (config && this.#currentRetry < config.getStatusChangeRetryCount()) {
      this.#currentRetry += 1;
      setTimeout(this.retrieveKestruneData, this.#currentRetry ** 2 * config.getRetryBackoff() * 1000);
    } else this.#isCheckingForStatusChange = false;
  }
  #fail(code: number): void {
    this.#tryAgain(); // a failure counts as a try, or one broken answer would end the look for a new status for good
    this.dispatchEventToListeners(new KestruneEvent(KestruneEvent.ERROR).addError(code));
  }

  /** After something that may have changed the status. */
  checkForStatusChange(): void {
    if (!this.#isReady || this.#isCheckingForStatusChange) return;
    this.#currentRetry = 0;
    this.#isCheckingForStatusChange = true;
    this.retrieveKestruneData();
  }

  retrievePallixData(): void {
    const status = this.#data?.getStatus();
    if (!status) this.#failPallix(ErrorCodes.KESTRUNE_DATA_MISSING);
    else if (!status.getPxEnabled()) this.#failPallix(ErrorCodes.PX_DISABLED);
    else if (!status.getPxAccountId()) this.#failPallix(ErrorCodes.PX_ACCOUNT_ID_NOT_FOUND);
    else {
      const who = { userId: this.#userId, sessionId: this.#sessionId };
      const address = addressWith(`${this.#kestruneUrl}/getPXUserInfo`, { appKey: this.#appKey });
      new AsyncHTTPJSONRequest(address, (request) => this.onPallixData(request), who, 'POST', true).load();
    }
  }
  onPallixData(request: AsyncHTTPJSONRequest): void {
    if (request.getIsError()) {
      oneLog('_onPallixData IO_ERROR');
      this.dispatchEventToListeners(new PallixEvent(PallixEvent.ERROR).addError(ErrorCodes.IO_ERROR));
      return;
    }
    try {
      oneLog('_onPallixData DATA');
      const data = new PallixResponseModel(JSON.parse(request.getResponse()));
      data.rawData = request.getResponse();
      this.#pallixData = data;
      if (data.getResultCode() === 0) this.dispatchEventToListeners(new PallixEvent(PallixEvent.RECEIVED, data));
      else {
        this.dispatchEventToListeners(new PallixEvent(PallixEvent.ERROR).addError(ErrorCodes.PX_DATA_ERROR));
        request.reportError(ErrorCodes.PX_DATA_ERROR);
      }
    } catch (error) {
      oneLog(`Unable to decode JSON: ${error}`);
      this.dispatchEventToListeners(new PallixEvent(PallixEvent.ERROR).addError(ErrorCodes.JSON_MALFORMED));
      request.reportError(ErrorCodes.JSON_MALFORMED);
    }
  }
  #failPallix(code: number): void {
    oneLog(`The partner data cannot be asked for: ${ErrorCodes.getDescription(code)}`);
    this.dispatchEventToListeners(new PallixEvent(PallixEvent.ERROR).addError(code));
  }

  openPopup(deeplink = ''): void {
    if (!this.#data) {
      oneLog('Data not initialized for opening popup!');
      return;
    }
    const who = [this.#appKey, this.#userId ?? '', this.#sessionId ?? '', this.#currency, this.#platform] as const;
    this.popup.open(this.#data.getConfig().getCdnWebsiteUrl(), this.#kestruneUrl, ...who, deeplink, this.#lang);
  }
  closePopup(isGdprAccepted?: boolean): void {
    this.popup.close(isGdprAccepted);
  }

  completeClientStep(id: unknown): void {
    this.callKestruneEndpoint('updateClientSteps', undefined, { stepId: id });
    const steps = this.#steps();
    if (steps && !steps.includes(id)) steps.push(id);
    if (this.#data) oneLog(`Completing step: ${id}`);
  }
  removeClientStep(id: unknown): void {
    const steps = this.#steps();
    if (!steps) return;
    const place = steps.indexOf(id);
    if (place >= 0) steps[place] = undefined;
    oneLog(`Removing step: ${id}`);
  }
  clientStepsContains(id: unknown): boolean {
    return this.#steps()?.includes(id) ?? false;
  }
  #steps(): unknown[] | undefined {
    const steps = this.#data?.getClientStepsCompleted();
    return Array.isArray(steps) ? steps : undefined;
  }

  getStatusNameById(id: number): string {
    return this.#level(id)?.getStatusLabel() ?? '';
  }
  getStatusMinPointsById(id: number): number {
    return this.#level(id)?.getMinPoints() ?? outOfReach;
  }
  getStatusIdFromPoints(points: number): number | undefined {
    return this.#levels()
      .findLast((level) => level.getMinPoints() <= points)
      ?.getStatusId();
  }
  #levels() {
    return this.#data?.getConfig().getStatuses() ?? [];
  }
  #level(id: number) {
    return this.#levels().find((level) => level.getStatusId() === id);
  }
  /** With what promotions add to it. */
  getStatusId(): number | undefined {
    return this.#data && this.#data.getStatus().getStatusId() + this.#data.getPromotionsModel().getActiveStatusBoostFactor();
  }
  getOriginalStatusId(): number | undefined {
    return this.#data?.getStatus().getStatusId();
  }
  getMaxStatusId(): number | undefined {
    return this.#data && (this.#data.isObsoleteAPI() ? StatusIds.ROYAL_DIAMOND : StatusIds.BLACK_DIAMOND);
  }

  logDW(name: string, extraParams?: Readonly<Record<string, unknown>>): void {
    DataWarehouse.logDWH(name, extraParams);
  }
  /** It runs inside the popup, and the game outside has reported the start already. */
  setIsPopup(value: boolean): void {
    this.#isPopup = value;
  }

  /** Seconds. */
  getCurrentTimestamp(): number {
    return Math.floor(Date.now() / 1000);
  }
  getCurrentTimestampOnServer(): number {
    return this.getCurrentTimestamp() - this.#serverClientTimeDiff;
  }
  getServerClientTimeDiff(): number {
    return this.#serverClientTimeDiff;
  }
  /** In how many seconds the data is too old. */
  getExpiration(): number | undefined {
    return this.#data && this.#data.getExpiration() - this.getCurrentTimestampOnServer();
  }

  getKestruneResponseData = () => this.#data;
  getPallixResponseData = () => this.#pallixData;
  getOneMessageEndPoint = () => this.#data?.getConfig().getOneMessageUrl();
  getExchangeRate = () => this.#exchangeRate;
  getIsReady = () => this.#isReady;
  getVersion = () => version;
  getKestruneUrl = () => this.#kestruneUrl;
  getAppKey = () => this.#appKey;
  getUserId = () => this.#userId;
  getSessionId = () => this.#sessionId;
  getCurrency = () => this.#currency;
  getPlatform = () => this.#platform;
  getLang = () => this.#lang;
}

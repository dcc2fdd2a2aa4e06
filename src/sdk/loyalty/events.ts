import { ErrorCodes } from './constants.ts';

/** `Vantrel.Error`: an answer that is not as it should be. */
export class LoyaltyError extends Error {
  override name = 'Vantrel.Error';
  getMessage(): string {
    return this.message;
  }
}

/** `Vantrel.Event` */
export class LoyaltyEvent {
  #errorCode: number | undefined;

  constructor(
    private readonly type: string,
    private readonly data?: unknown,
  ) {}

  addError(code: number): this {
    this.#errorCode = code;
    return this;
  }
  getType(): string {
    return this.type;
  }
  getData(): unknown {
    return this.data;
  }
  getErrorCode(): number | undefined {
    return this.#errorCode;
  }
  getErrorDescription(): string {
    return `ERROR ${this.#errorCode}: ${ErrorCodes.getDescription(this.#errorCode)}`;
  }
}

export class PallixEvent extends LoyaltyEvent {
  static readonly RECEIVED = 'PallixEvent.RECEIVED';
  static readonly ERROR = 'PallixEvent.ERROR';
}
export class KestruneEvent extends LoyaltyEvent {
  static readonly RECEIVED = 'KestruneEvent.RECEIVED';
  static readonly ERROR = 'KestruneEvent.ERROR';
  static readonly STATUS_CHANGE = 'KestruneEvent.STATUS_CHANGE';
}
/** Only the first is an event; the others are what the popup's page says in its data. */
export class KestrunePopupEvent extends LoyaltyEvent {
  static readonly DATA_RECEIVED = 'KestrunePopupEvent.DATA_RECEIVED';
  static readonly UPDATE_WIDGET_DATA = 'KestrunePopupEvent.updateWidgetData';
  static readonly COMPLETE = 'KestrunePopupEvent.complete';
  static readonly CLOSE = 'KestrunePopupEvent.close';
  static readonly RC_CAPPED = 'KestrunePopupEvent.rcCapped';
  static readonly PX_LINKED = 'KestrunePopupEvent.pxLinked';
}

type Listener = (event: LoyaltyEvent) => void;

export class Pair<A, B> {
  constructor(
    public first: A,
    public second: B,
  ) {}
}

export class EventDispatcher {
  /** A set, since listeners may come and go during a dispatch without another one missing the event. */
  readonly #listeners = new Set<Pair<string, Listener>>();

  addListener(type: string, listener: Listener): void {
    if (!this.#find(type, listener)) this.#listeners.add(new Pair(type, listener));
  }
  removeListener(type: string, listener: Listener): void {
    const found = this.#find(type, listener);
    if (found) this.#listeners.delete(found);
  }
  dispatchEventToListeners(event: LoyaltyEvent): void {
    const type = event.getType();
    for (const { first, second: listener } of this.#listeners) if (first === type) listener(event);
  }

  #find(type: string, listener: Listener) {
    return [...this.#listeners].find(({ first, second }) => first === type && second === listener);
  }
}

import { host } from '../api.ts';

export type Listener<E = Event> = (event: E) => void;

export class Event {
  bubbles: boolean;
  cancelable: boolean;
  cancelBubble = false;
  target: object | null = null;
  currentTarget: object | null = null;
  #isPrevented = false;

  constructor(
    public type: string,
    { bubbles = false, cancelable = false }: EventInit = {},
  ) {
    this.bubbles = bubbles;
    this.cancelable = cancelable;
  }

  get [Symbol.toStringTag](): string {
    return 'Event';
  }
  get defaultPrevented(): boolean {
    return this.#isPrevented;
  }
  preventDefault(): void {
    if (this.cancelable) this.#isPrevented = true;
  }
  initEvent(type: string, bubbles = false, cancelable = false): void {
    Object.assign(this, { type, bubbles, cancelable });
  }
}

export class ErrorEvent extends Event {
  readonly message: string;
  readonly filename: string;
  readonly lineno: number;
  readonly colno: number;
  readonly error: unknown;

  constructor(
    type = 'error',
    { message = '[empty error message]', filename = '<anonymous>', lineno = 0, colno = 0, error = null }: ErrorEventInit = {},
  ) {
    super(type);
    this.message = message;
    this.filename = filename;
    this.lineno = lineno;
    this.colno = colno;
    this.error = error;
  }
  override get [Symbol.toStringTag](): string {
    return 'ErrorEvent';
  }
}

export class CustomEvent<T = unknown> extends Event {
  readonly detail: T | null;

  constructor(type: string, { detail }: CustomEventInit<T> = {}) {
    super(type);
    this.detail = detail ?? null;
  }
  override preventDefault(): void {
    host.log(`preventing default for [${this.type}]`);
  }
  initCustomEvent(): void {
    host.log(`initCustomEvent [${this.type}]`);
  }
}

export class ProgressEvent extends Event {
  readonly loaded: number;
  readonly total: number;
  readonly lengthComputable: boolean;

  constructor(type: string, init: ProgressEventInit = {}) {
    super(type, init);
    this.loaded = init.loaded ?? 0;
    this.total = init.total ?? 0;
    this.lengthComputable = init.lengthComputable ?? false;
  }
  override get [Symbol.toStringTag](): string {
    return 'ProgressEvent';
  }
}

export class MessageEvent<T = unknown> extends Event {
  readonly data: T | null;
  readonly origin = '';
  readonly lastEventId = '';
  readonly ports: readonly object[] = [];

  constructor(type = 'message', { data }: MessageEventInit<T> = {}) {
    super(type);
    this.data = data ?? null;
  }
  override get [Symbol.toStringTag](): string {
    return 'MessageEvent';
  }
  initMessageEvent(): void {
    host.log('MessageEvent::initMessageEvent not implemented');
  }
}

export class PromiseRejectionEvent extends Event {
  promise: Promise<unknown> | null = null;
  reason: unknown = null;

  constructor() {
    super('unhandledrejection');
  }
}

/** Its creator says where it was. */
export class MouseEvent extends Event {
  clientX = 0;
  clientY = 0;
  button = 0;
}

export class KeyboardEvent extends Event {
  keyCode = 0;
  charCode = 0;
}

export class CloseEvent extends Event {
  readonly wasClean = true;
  readonly code = 1000;
  readonly reason = 'Normal';

  constructor() {
    super('closeEvent');
  }
}

interface Listening {
  readonly listener: Listener<any>;
  isOver?: boolean;
}

/** Events reach the listeners of the object on which they are dispatched, and nobody else. */
export class EventDispatcher {
  readonly #listening = new Map<string, Listening[]>();

  addEventListener<E = Event>(type: string, listener: Listener<E>): void {
    this.#listening.set(type, [...(this.#listening.get(type) ?? []), { listener }]);
  }
  removeEventListener<E = Event>(type: string, listener: Listener<E>): void {
    const all = this.#listening.get(type) ?? [];
    const one = all.find((one) => one.listener === listener);
    if (!one) return;
    one.isOver = true; // its turn in a dispatch that is under way may still come
    this.#listening.set(
      type,
      all.filter((other) => other !== one),
    );
  }
  dispatchEvent(event: Event): true {
    for (const one of this.#listening.get(event.type) ?? []) if (!one.isOver) one.listener(event);
    return true;
  }
}

/** The same under the name that the web has for it. */
export class EventTarget extends EventDispatcher {}

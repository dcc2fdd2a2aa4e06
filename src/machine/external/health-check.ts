import { type Disposable, Signal } from '../../runtime/signal.ts';
import { SdkLog } from './toolkit/log.ts';

const log = new SdkLog('HealthCheck');

/** Whether the player sees the machine at all. */
class FocusTracker implements Disposable {
  constructor(private readonly page: Pick<Document, 'visibilityState' | 'addEventListener' | 'removeEventListener'>) {
    page.addEventListener('visibilitychange', this.#changed);
  }

  get isFocused(): boolean {
    return this.page.visibilityState === 'visible';
  }
  dispose(): void {
    this.page.removeEventListener('visibilitychange', this.#changed);
  }

  readonly #changed = (): void => log.debug('[sdk][HealthCheck] Focused: ', this.isFocused);
}

/** Hears of all that goes wrong within the worker. */
export class HealthCheck implements Disposable {
  readonly failed = new Signal<Error>();
  readonly focus: FocusTracker | undefined;

  constructor(page: Document | undefined = globalThis.document) {
    this.focus = page && new FocusTracker(page);
  }

  handle(error: Error): void {
    log.error(error.message);
    this.failed.emit(error);
  }
  dispose(): void {
    this.focus?.dispose();
  }
}

/*
 * Sends one request, keeps its outcome and passes itself to the callback, which reads the answer
 * through the getters. Until the outcome arrives they show the initial state: status 0, an empty
 * response and no error. Without a callback nothing listens, so that state stays.
 */
import { ErrorCodes } from './constants.ts';
import { DataWarehouse } from './data-warehouse.ts';
import { bodyOf, type Outcome, send } from './transport.ts';
import { WAF } from './waf.ts';

/** One request to the loyalty server. Whoever wants to know its outcome gives a callback; its failures are reported, too. */
export class AsyncHTTPJSONRequest {
  #params: unknown;
  #outcome: Outcome = { status: 0, response: '', isTimeout: false };
  #isError = false;

  constructor(
    private readonly url: string,
    private readonly callback?: (request: AsyncHTTPJSONRequest) => void,
    params?: unknown,
    private readonly type = 'POST',
    private readonly isApplicationJsonHeader = false,
  ) {
    this.#params = params;
  }

  load(): void {
    const body = bodyOf(this.#params);
    // From here on getParams and the error report give the text that was sent, not the value the
    // caller passed in.
    this.#params = body;
    send(this.url, this.type, body, this.isApplicationJsonHeader, this.callback && ((outcome) => this.#end(outcome)));
  }

  #end(outcome: Outcome): void {
    this.#outcome = outcome;
    // Only 200 is a success: 204 counts as an error, and so does 0, when no answer came.
    this.#isError = outcome.status !== 200;
    if (this.#isError) this.reportError(ErrorCodes.IO_ERROR);
    // The caller hears first; the check for maintenance follows, and only for a failed request.
    this.callback?.(this);
    if (!this.#isError) return;
    const check: WAF & { showPopup?(): void } = new WAF(outcome.response);
    if (check.hasError()) check.showPopup?.();
  }

  reportError(code: number): void {
    const { status, response, isTimeout } = this.#outcome;
    DataWarehouse.logLoadingError(code, this.url, isTimeout, status, JSON.stringify(this.#params) ?? '', response);
  }

  getResponse(): string {
    return this.#outcome.response;
  }
  getIsTimeout(): boolean {
    return this.#outcome.isTimeout;
  }
  getIsError(): boolean {
    return this.#isError;
  }
  getStatus(): number {
    return this.#outcome.status;
  }
  getUrl(): string {
    return this.url;
  }
  getParams(): unknown {
    return this.#params;
  }
}

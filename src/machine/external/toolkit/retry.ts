import type { EventsChannel } from '../events-channel.ts';
import { SdkLog } from './log.ts';

/** What the machine service says beside the HTTP status. */
export const ResultCode = { TICKET_NEED_PROLONGATION: 1001, REQUESTS_RATE_LIMITED: 1002, INVALID_TICKET_FILTER: 1003 } as const;

/** Why a request of a machine has failed. */
export class RequestError extends Error {
  override name = 'RequestError';
  /** Asking again would be wrong, such as after a refusal that is meant. */
  isNotRetriable = false;

  constructor(
    readonly httpCode: number,
    readonly requestError: { readonly wyxErrorResponse?: { readonly resultCode?: number } } = {},
  ) {
    super(`The machine service has answered with status ${httpCode} and code ${requestError.wyxErrorResponse?.resultCode ?? 0}`);
  }
  get resultCode(): number {
    return this.requestError.wyxErrorResponse?.resultCode ?? 0;
  }
}

export interface RetryPolicy {
  canProcess(error: RequestError): boolean;
  /** Does what the next try needs. False when it would be in vain. */
  prepareForRetry(error: RequestError): Promise<boolean>;
}

const log = new SdkLog('Retry');

/** The ticket is too old: the client, which knows the player, gets it prolonged. */
export const ticketProlongation = (channel: () => EventsChannel): RetryPolicy => ({
  canProcess: ({ resultCode }) => resultCode === ResultCode.TICKET_NEED_PROLONGATION,
  async prepareForRetry() {
    const { success } = (await channel().request('MACHINE', 'TICKET_EXPIRED')) as { success: boolean };
    if (success) log.debug('Ticket prolongation successful');
    else log.error('Error: Ticket prolongation failed');
    return success;
  },
});

const waitMs = 1000;
const pause = (ms: number) => new Promise<void>((done) => setTimeout(done, ms));

/** The server is in trouble, or wants to be asked later. */
export const serverErrors = (wait: (ms: number) => Promise<void> = pause): RetryPolicy => ({
  canProcess({ isNotRetriable, httpCode, resultCode }) {
    if (isNotRetriable) return false;
    if (httpCode === 401 || httpCode === 429)
      return resultCode === ResultCode.REQUESTS_RATE_LIMITED || resultCode === ResultCode.INVALID_TICKET_FILTER;
    return httpCode >= 500 || httpCode === 403;
  },
  async prepareForRetry() {
    await wait(waitMs);
    return true;
  },
});

/** Asks again as long as a policy knows a way, but not for ever. The last failure is the caller's. */
export async function withRetries<T>(send: () => Promise<T>, policies: readonly RetryPolicy[], tries = 4): Promise<T> {
  for (let left = tries - 1; ; left--) {
    try {
      return await send();
    } catch (error) {
      const policy = left > 0 && error instanceof RequestError && policies.find((each) => each.canProcess(error));
      if (!policy || !(await policy.prepareForRetry(error as RequestError))) throw error;
    }
  }
}

import { Arg } from './arguments.ts';
import { type HttpResponse, HttpResponseContentReadError } from './http/messages.ts';

/** Says whether another attempt is due, and after which delay. The caller counts the attempts, from 0. */
export abstract class ProgressiveDelayRetryPolicy {
  static readonly DefaultAttemptLimit = 3;
  static readonly DefaultBaseDelayMs = 100;

  constructor(
    readonly attemptLimit: number = ProgressiveDelayRetryPolicy.DefaultAttemptLimit,
    readonly baseDelayMs: number = ProgressiveDelayRetryPolicy.DefaultBaseDelayMs,
  ) {
    for (const [name, value] of Object.entries({ attemptLimit, baseDelayMs })) {
      Arg.numberFiniteNotNaN(value, name);
      Arg.numberGreaterThan(0, value, name);
    }
  }

  /** In ms. */
  delayDelta(attempt: number): number {
    return this.baseDelayMs * 2 ** attempt;
  }
  isAttemptLimitReached(attempt: number): boolean {
    return attempt >= this.attemptLimit;
  }
  abstract retryOnResponse(response: HttpResponse, attempt: number): boolean;
  abstract retryOnError(error: unknown, attempt: number): boolean;
}

/** For a service that is overloaded or starts anew. */
export class ServerErrorsRetryPolicy extends ProgressiveDelayRetryPolicy {
  retryOnResponse({ status }: HttpResponse, attempt: number): boolean {
    return !this.isAttemptLimitReached(attempt) && status >= 500 && status <= 599;
  }
  retryOnError(): boolean {
    return false;
  }
}

/** For answers that came without their content. */
export class NoResponseRetryPolicy extends ProgressiveDelayRetryPolicy {
  retryOnResponse(): boolean {
    return false;
  }
  retryOnError(error: unknown, attempt: number): boolean {
    return !this.isAttemptLimitReached(attempt) && error instanceof HttpResponseContentReadError;
  }
}

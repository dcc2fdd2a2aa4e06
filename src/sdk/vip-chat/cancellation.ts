import { Arg } from './arguments.ts';

export const CancellationState = { Pending: 0, Cancelled: 1 } as const;
type CancellationState = (typeof CancellationState)[keyof typeof CancellationState];

export class OperationCancelledException extends Error {}

/** Tells those who work whether they still should. */
export class CancellationToken {
  constructor(
    private readonly syncExecutor: () => void,
    private readonly asyncExecutor: () => Promise<OperationCancelledException>,
  ) {
    Arg.notNullOrUndefined(syncExecutor, 'syncExecutor');
    Arg.notNullOrUndefined(asyncExecutor, 'asyncExecutor');
  }

  /** Completes when the work is cancelled, and never fails. */
  get onCancel(): Promise<OperationCancelledException> {
    return this.asyncExecutor();
  }
  throwIfRequested(): void {
    this.syncExecutor();
  }
}

/** Cancels once, for all of its tokens. */
export class CancellationTokenSource {
  #state: CancellationState = CancellationState.Pending;
  #complete: (reason: OperationCancelledException) => void = () => {};
  readonly #cancelled = new Promise<OperationCancelledException>((complete) => (this.#complete = complete));

  get state(): CancellationState {
    return this.#state;
  }
  get token(): CancellationToken {
    const throwIfCancelled = () => {
      if (this.#state === CancellationState.Pending) return;
      throw new OperationCancelledException('Cancellation requested synchronously by the token source');
    };
    return new CancellationToken(throwIfCancelled, () => this.#cancelled);
  }
  cancel(): void {
    if (this.#state === CancellationState.Cancelled) return;
    this.#state = CancellationState.Cancelled;
    this.#complete(new OperationCancelledException('Cancellation requested asynchronously by the token source'));
  }
}

/** The answer is no, with an error code that the client knows. Nothing that the request has done is kept. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    reason: string,
    /** What the service answers all the same. */
    readonly payload?: unknown,
  ) {
    super(reason);
  }
}

/** `const quest = questOf(player) ?? refuse(-14, 'No quest is running.')`. The client gets `Refused` with this code. */
export function refuse(code: number, reason = '', payload?: unknown): never {
  throw new Refusal(code, reason, payload);
}

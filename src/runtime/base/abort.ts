/**
 * Aborts as soon as one of them does. `AbortSignal.any` would do that, too, but many players have browsers without it.
 * Whoever is done aborts it themselves, so that nothing listens any more.
 */
export function anyOf(...signals: readonly (AbortSignal | undefined)[]): AbortController {
  const first = new AbortController();
  for (const signal of signals) {
    const abort = () => first.abort(signal!.reason);
    if (signal?.aborted) abort();
    else signal?.addEventListener('abort', abort, { signal: first.signal });
  }
  return first;
}

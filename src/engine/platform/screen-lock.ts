/** Keeps the screen on although nobody touches it. In apps the scripts before the game do that when they hear of it. */
export function screenLock(): (isOn: boolean) => void {
  let wanted: AbortController | undefined;
  return (isOn) => {
    if (isOn === (wanted !== undefined)) return;
    wanted?.abort();
    wanted = isOn ? new AbortController() : undefined;
    document.dispatchEvent(new CustomEvent(isOn ? 'keepScreenTurnOn' : 'keepScreenTurnOff'));
    const { wakeLock } = navigator as { readonly wakeLock?: WakeLock };
    if (wanted && wakeLock) void hold(wakeLock, wanted.signal);
  };
}

/** Browsers let go of the lock whenever the page is hidden, so it is asked for anew. */
async function hold(wakeLock: WakeLock, signal: AbortSignal): Promise<void> {
  const take = async () => {
    const lock = await wakeLock.request('screen').catch(() => undefined); // as while the battery is low
    if (signal.aborted) void lock?.release();
    else signal.addEventListener('abort', () => void lock?.release());
  };
  document.addEventListener('visibilitychange', () => void (document.hidden || take()), { signal });
  await take();
}

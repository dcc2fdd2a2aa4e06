import { plugin } from '../../native/plugins.ts';

const patience = 180_000; // ms after the last touch until the screen may go dark

let countdown: ReturnType<typeof setTimeout> | undefined;
let isWanted = false;

function keepScreenOn(isOn: boolean): void {
  if (isOn) globalThis.__native?.keepAwake();
  else globalThis.__native?.allowSleep();
  plugin('shell')?.keepScreenOn(isOn);
}

/** Keeps the screen on while somebody plays. */
export const awake = {
  /** Once more from now on. */
  touch(): void {
    awake.pause();
    keepScreenOn(true);
    if (!isWanted) countdown = setTimeout(() => keepScreenOn(false), patience);
  },
  pause: (): void => clearTimeout(countdown),
  /** The game wants it on although nobody touches it, or no longer does. */
  want(isOn: boolean): void {
    isWanted = isOn;
    awake.touch();
  },
};

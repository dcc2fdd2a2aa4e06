import { own } from '../../machine/answer.ts';
import { meter } from '../../machine/kit/meter.ts';
import { set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { int } from '../../runtime/record.ts';
import { when } from '../../runtime/steps.ts';

/** Every tenth series is a super one: longer, with more doors, and at the average bet of the ten. */
export const [superFreeSpins, seriesToSuper] = [1, 10];

const { afterReelsStop, ...counting } = meter({
  name: 'series',
  source: 'meter',
  counts: 'series',
  prizes: { [seriesToSuper]: { freeSpins: 4, mode: superFreeSpins } },
});

const meterIn = own('meter', { current: int });
const resetFsCounter = when(
  (m: Slot) => meterIn(m.spin).current === seriesToSuper,
  setText('meter_series.value', `0/${seriesToSuper}`),
  setText('meter_series.level', 0),
  set('meter_series.mark_0', 'active'),
);
const recover = [counting.init, resetFsCounter];

/** It moves as a series begins, and is empty again once the super one has begun. */
export const seriesMeter = {
  ...counting,
  init: recover,
  idle: recover,
  updateFsCounter: when((m: Slot) => m.spin.was === 'spin', afterReelsStop),
  resetFsCounter,
};

import { own, type Spin } from '../../machine/answer.ts';
import { grabGoesOn } from '../../machine/kit/coin-grab-model.ts';
import { respinMultipliers } from '../../machine/kit/special-coins.ts';
import { feature } from '../../machine/machine.ts';
import { move, play, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { int, list } from '../../runtime/record.ts';
import type { Step } from '../../runtime/steps.ts';

/** To which its shadow can point. What stands there is the server's to say; else the player reads only where it points. */
export const hours = [1, 2, 3, 5] as const;
export const sundial = 'sundial';

const hoursIn = own('sundialHours', list(int));

export const markOf = (hour: number): string => `mark_${hour}`;

/** There is one only while the scarabs have a multiplier. One that the dial lacks stands at the hour before it. */
const showHour = (spin: Spin): Step<Slot> => {
  const { multiplier } = respinMultipliers(spin);
  if (multiplier <= 0) return undefined;
  const pointed = hours.findLast((hour) => hour <= multiplier) ?? hours[0];
  return [
    hours.map((hour, i) => {
      const times = hour === pointed ? multiplier : hoursIn(spin)[i];
      return setText(markOf(hour), times ? `×${times}` : '');
    }),
    move(sundial, 'fields'),
    play(sundial, `hour_${pointed}`),
    play(sundial, 'set'),
    set(sundial, 'default'),
  ];
};

/** Before scarabs are collected, it says how many times they will pay. List it before the coin grab. */
export const sundialShow = feature({
  play: {
    respinsBegin: (spin) => grabGoesOn(spin) && showHour(spin),
  },
});

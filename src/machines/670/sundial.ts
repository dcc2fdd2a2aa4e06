import type { Spin } from '../../machine/answer.ts';
import { grabGoesOn } from '../../machine/kit/coin-grab-model.ts';
import { respinMultipliers } from '../../machine/kit/special-coins.ts';
import { feature } from '../../machine/machine.ts';
import { move, play, set } from '../../machine/screen.ts';

/** To which its shadow can point. */
export const hours = [1, 2, 3, 5] as const;
export const sundial = 'sundial';

/** There is one only while the scarabs have a multiplier. */
const hourOf = (spin: Spin) => {
  const { multiplier } = respinMultipliers(spin);
  return multiplier > 0 ? hours.findLast((hour) => hour <= multiplier) : undefined;
};

/** Before scarabs are collected, it says how many times they will pay. List it before the coin grab. */
export const sundialShow = feature({
  play: {
    respinsBegin: (spin) => {
      const hour = hourOf(spin);
      return (
        hour !== undefined &&
        grabGoesOn(spin) && [move(sundial, 'fields'), play(sundial, `hour_${hour}`), play(sundial, 'set'), set(sundial, 'default')]
      );
    },
  },
});

import { feature } from '../../machine/machine.ts';
import { setValue } from '../../machine/screen.ts';

const visible = (isVisible: boolean) => () => setValue('btn_buyFreeSpins', { visible: isVisible });

/** It goes while free spins run, and while a reward waits when the machine opens. */
export const buyButton = feature({
  play: {
    hide: visible(false),
    init: ({ next }) => next !== 'spin' && visible(false)(),
    idle: visible(true),
  },
});

import { feature } from '../../machine/machine.ts';
import { set, tooltip } from '../../machine/screen.ts';

/** Explains the jar. */
export const tooltipScene = 'slot/popups/tooltip/info.object';
const button = 'btn_info';
const wake = () => set(button, 'up');

/** The bell rests while the reels turn, also in free spins. */
export const infoButton = feature({
  play: { beginMakeRequestEntering: () => set(button, 'disable'), afterReelsStop: wake, idleEntered: wake },
  brings: {
    infoButtons: { [button]: 'TooltipOnClickInfo' },
    tooltips: { TooltipOnClickInfo: tooltip(tooltipScene, { on: button }) },
  },
});

import { answered } from '../../framework/motion/motion.ts';
import type { Host } from '../../runtime/host.ts';
import type { Step } from '../../runtime/steps.ts';
import { type Actions, actionsOn } from '../machine-kit/actions.ts';
import { loadScenes } from '../machine-kit/bonus-game.ts';

/** A scene of its own above the round, there as long as its steps play. */
export const popupScene = (path: string, steps: (actions: Actions) => Step<Host>): Step<Host> =>
  answered((host) => host.run(async (me) => me.animate(steps(actionsOn(await loadScenes(me, [path]))))));

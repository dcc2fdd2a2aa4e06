import { Touches } from '../../../engine/input/touch.ts';
import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { checkTutorial } from '../../../framework/tutorial/progress.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { Machines } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';

const tutorialType = 'quick-spins';
/** So many in one session: by then the player knows the button, and may wish that it went faster. */
const spinsBefore = 20;

/** Points at the big button and tells what holding it does. The next touch ends it, and counts on the button. */
export const explainQuickSpins = (host: Host): Promise<boolean> =>
  tutorial(host, tutorialType, 'Local', [
    {
      text: words(host, 'quickSpins_hold'),
      highlight: ['spinBtn'],
      finger: 'spinBtn',
      fingerPosition: 'BottomCenter', // below the words on it that this is about
      until: host.get(Touches).ended,
    },
  ]);

async function onceKnown(host: Host): Promise<void> {
  if (!(await checkTutorial(host, tutorialType, 'Local', 1))) return;
  for (let spins = 0; spins < spinsBefore; spins++) await host.next(Machines.spinEnded);
  await interrupt(host, { rank: 'news', in: ['GAME'] }, explainQuickSpins);
}

export default feature({ always: [onceKnown] });

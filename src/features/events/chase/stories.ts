import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { XHunt } from './api.ts';
import { tutorialType } from './assets.ts';
import { GoodbyePopup } from './goodbye.ts';
import { walk } from './stand-in.ts';

const onTheWay = (player: Player) => walk(player, 'SPIN', 104);
const opens = async (host: Host) => {
  await skipTutorial(host, tutorialType('road'), 'Local');
  await host.ask(XHunt.open, { source: 'story' });
};

export default stories(
  { given: onTheWay, isAlone: true, closes: ['closeBtn'] },
  {
    road: { opens, sees: 'totalStepsTxt' },
    steps: { opens, taps: ['triggersBtn'], sees: 'triggerTxt', closes: ['okBtn', 'closeBtn'] },
    pass: { opens, taps: ['passBtn'], sees: 'buyBtn', closes: ['closeBtn', 'closeBtn'] },
    'chase over': { opens: (host) => host.show(GoodbyePopup, []), sees: 'goodbyeTxt', closes: ['collectBtn'] },
    machine: { machine: 585, sees: 'xHuntProgress', closes: [] },
  },
);

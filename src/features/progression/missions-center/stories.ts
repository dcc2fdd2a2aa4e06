import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { MissionsCenter } from './api.ts';
import { tutorialType } from './center.ts';

async function opens(host: Host): Promise<void> {
  await skipTutorial(host, tutorialType, 'Local');
  host.publish(MissionsCenter.open);
}

export default stories(
  {},
  {
    panel: { isAlone: true, sees: 'panelItems' },
    explained: { opens: (host) => host.publish(MissionsCenter.open), taps: ['tutorialBtn'], sees: 'tooltipText', closes: ['closeBtn'] },
    all: { opens, sees: 'descriptionTxt', closes: ['closeBtn'] },
  },
);

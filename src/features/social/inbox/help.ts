import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';

export const tutorialType = 'inbox-page';

export const firstVisitTutorial = (host: Host): Promise<boolean> =>
  tutorial(host, tutorialType, 'Local', [
    { text: words(host, 'inbox_ruleCollect'), highlight: ['collectPage'] },
    { text: words(host, 'inbox_ruleSend'), highlight: ['inboxTabs'] },
  ]);

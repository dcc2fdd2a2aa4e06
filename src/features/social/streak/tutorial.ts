import { freeScreen } from '../../../framework/screen/free-screen.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { checkTutorial } from '../../../framework/tutorial/progress.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { PlayerProfile } from '../player-profile/api.ts';

const giftSectionTutorial = 'social-streak-gift-section';
const button = 'GCPBtnHolder';

/** Shows the player once where the streaks are, and leads there. */
export async function introduceGiftSection(host: Host): Promise<void> {
  if (!(await checkTutorial(host, giftSectionTutorial, 'Remote'))) return;
  await freeScreen(host);
  await interrupt(host, { rank: 'news', isIntroduction: true }, async (me) => {
    const step = {
      text: words(me, 'streak_tutorial'),
      fade: 0.9,
      highlight: [button],
      finger: button,
      fingerPosition: 'Center',
      mascot: 'Right',
      mascotScale: 0.7,
      bubbleAt: 'Middle',
    } as const;
    if (await tutorial(me, giftSectionTutorial, 'Remote', [step])) await me.ask(PlayerProfile.openPage, 'INBOX');
  });
}

import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { action } from '../../../framework/user-actions.ts';
import { TopButtonOutlet } from '../../../lobby/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, reaches } from '../../../runtime/observable.ts';
import { LevelUp } from '../level-up/api.ts';
import { LevelRush } from './api.ts';
import { howToPlay } from './help.ts';
import { indication } from './indication.ts';
import { waitingStars } from './model.ts';
import { openLevelRush } from './popup.ts';
import { LevelRushSettings } from './settings.ts';
import { followLevelRush, shownLevelRush } from './state.ts';

/** Each rush introduces itself once. */
async function introduce(host: Host): Promise<void> {
  const challenge = await reaches(host, host.get(shownLevelRush), (now) => now !== undefined);
  const settings = host.get(LevelRushSettings);
  if (settings.LastSeenLevelRush === challenge!.challengeId) return;
  await interrupt(host, { rank: 'news', isIntroduction: true }, async (me) => {
    settings.LastSeenLevelRush = challenge!.challengeId;
    await openLevelRush(me, { byItself: true });
  });
}

/** A star that has just been reached calls for the player, after all that the new level brings. */
function starReached(host: Host): void {
  const count = mapped(host.get(shownLevelRush), (now) => (now ? waitingStars(now).length : undefined));
  let known: number | undefined;
  count.watch(host, (waiting) => {
    const isNew = known !== undefined && waiting !== undefined && waiting > known;
    known = waiting;
    if (!isNew) return;
    host.start(async (me) => {
      await me.ask(LevelUp.waitForLevelUp);
      await interrupt(me, { rank: 'reward', in: ['LOBBY', 'GAME'] }, (one) => openLevelRush(one, { byItself: true }));
    });
  });
}

export default feature({
  always: [
    ...howToPlay,
    followLevelRush,
    starReached,
    fill(TopButtonOutlet, indication, -5),
    action('OPEN_LEVEL_RUSH', (host) => openLevelRush(host)),
    (host) => host.on(LevelRush.open, () => openLevelRush(host)),
  ],
  lobby: [introduce],
});

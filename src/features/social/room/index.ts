import { SocialBonus } from '../../../bonus/team/api.ts';
import { feature } from '../../../framework/feature.ts';
import { build, button, holder, sceneView } from '../../../framework/views/view.ts';
import { Arrival, hallItem } from '../../../lobby/api.ts';
import { noticeView, showNotice } from '../../../lobby/notifications/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { commas, words } from '../../../runtime/words.ts';
import { launchSources, SocialLift } from './api.ts';
import { TeamWin } from './model/messages.ts';
import { buildPerson } from './people/character.ts';
import { openSocialLift, showSlimDestination, stayAtMachine } from './visit.ts';

const Entrance = sceneView('SocialLiftModule/sceneEntrance.object', {
  open: button('entranceBtn'),
  left: holder('hostLeft'),
  right: holder('hostRight'),
});

const Notice = noticeView('SocialLiftModule/sceneNotice.object');

/** Whoever has left their team hears what it has won for them. */
function tellTeamWin(host: Host): void {
  const left = new Set<string>();
  host.on(SocialBonus.left, ({ socialBonusId }) => void left.add(socialBonusId));
  host.on(TeamWin, async ({ uid, coins, hasLeft }) => {
    if (!(left.delete(uid) || hasLeft) || coins <= 0) return;
    await host.attempt(host.get(wallet).updateScores());
    await showNotice(host, Notice, words(host, 'socialLift_teamWin_title'), words(host, 'socialLift_teamWin_line', commas(coins)));
  });
}

export default feature({
  always: [
    tellTeamWin,
    answer(SocialLift, { open: openSocialLift }),
    answer(Arrival, { showSlimDestination }),
    hallItem({
      id: 'SocialLift',
      kind: 'FeatureView',
      isLeading: true,
      async show(host, into) {
        const view = await build(host, Entrance, into);
        host.on(view.open.tapped, () => host.ask(SocialLift.open, { machineId: 0, launchSource: launchSources.ARENA }));
        await Promise.all([buildPerson(host, view.left, 5), buildPerson(host, view.right, 1, true)]);
      },
    }),
  ],
  game: [stayAtMachine],
});

import { interrupt } from '../../../framework/screen/interrupt.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { num } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { Clans } from '../clans/api.ts';
import { ClanDash } from './api.ts';
import { hasEnded } from './model.ts';
import { showInfoPopup } from './popups.ts';
import { premiumRewards } from './premium.ts';
import { clanGoSettings } from './settings.ts';
import { barState } from './state.ts';

/** The end of the dash of which the player has been reminded. */
const Reminded = saved({ ClanDashRemindedOfEnd: num });

/** On the last day, in the lobby, once: who lacks only a few badges hears so, and others what waits on the premium track. */
export async function remindOfEnd(host: Host): Promise<void> {
  const settings = await host.ask(clanGoSettings);
  const { endTs, isUserEligibleForReward, pointsToEligibility, isPremiumPurchased, milestones, points } = host.get(barState).value;
  const notes = host.get(Reminded);
  const isLate = !hasEnded(endTs) && endTs - clock.now() <= settings.triggerAlmostThereTimeToEnd;
  if (!isLate || notes.ClanDashRemindedOfEnd === endTs) return;
  const page = (name: string) => host.publish(Clans.openPage, { page: name, activationSource: 'ClanDashLastDay' });

  if (!isUserEligibleForReward && pointsToEligibility <= settings.triggerAlmostThereBadgesAmount) {
    notes.ClanDashRemindedOfEnd = endTs;
    if (await interrupt(host, { rank: 'news' }, (me) => showInfoPopup(me, 'ALMOST_THERE'))) page('Missions');
    return;
  }
  const reached = { milestones: milestones.filter((one) => one.points <= points) };
  const hasWaiting = isUserEligibleForReward && !isPremiumPurchased && premiumRewards(reached).length > 0;
  if (!settings.triggerClaimWhatYoursOffer || !hasWaiting) return;
  notes.ClanDashRemindedOfEnd = endTs;
  // The clan opens its page itself. It still counts among what greets the player.
  await interrupt(host, { rank: 'offer', isInRoom: true }, () => {
    host.publish(ClanDash.claimWhatYours);
    page('Rewards');
  });
}

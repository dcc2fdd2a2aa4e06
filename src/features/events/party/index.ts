import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { action } from '../../../framework/user-actions.ts';
import { barIcon } from '../../../lobby/bottom-bar/api.ts';
import { MachineTopMostOutlet, MwpIndicationOutlet } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { hours } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { int, num } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { Party } from './api.ts';
import { openArena } from './arena/arena.ts';
import { fetchAhead } from './fetch-ahead.ts';
import { partyButton } from './machine/button.ts';
import { machinePanel } from './machine/panel.ts';
import { raiseYourBet } from './machine/raise-your-bet.ts';
import { getInfo, initFeatures, isOver, lowerBetAtEnd, party } from './party.ts';
import { collectFreePrizes } from './pass/free-prizes.ts';
import { progressInfo } from './pass/pass.ts';
import { podReward } from './pods.ts';
import { ExpirationPopup, partyPages } from './popups/messages.ts';
import { askForRoom, offerAllPods } from './popups/offers.ts';
import { offerPass } from './popups/pass-offer.ts';
import { partyPass } from './server.ts';
import { megaPodsSettings } from './settings.ts';
import { ball } from './theme.ts';

const Seen = saved({
  MegaPodsSessions: int,
  MegaPodsSeasonEndShown: num,
  MegaPodsClaimShown: int,
  MegaPodsLastSeason: num,
  MegaPodsGoodbye: num,
});

const icon = barIcon({
  icon: 'MEGA_WIN_PARTY',
  picture: ball,
  caption: 'party_icon',
  open: (host) => openArena(host, 'lobby'),
  source: party,
  state: (info) =>
    !isOver(info) && { badge: info!.chests.filter(({ status }) => status === 'READY_TO_COLLECT').length, until: info!.expiration },
});

/** In the lobby: a goodbye to the last season, and before the end of this one what its end would take. */
async function tellOfSeason(host: Host): Promise<void> {
  const [info, settings, seen] = [await getInfo(host), await host.ask(megaPodsSettings), host.get(Seen)];
  const last = seen.MegaPodsLastSeason;
  if (last > 0 && last < clock.now() && seen.MegaPodsGoodbye !== last) {
    await interrupt(host, { rank: 'news' }, (me) => {
      seen.MegaPodsGoodbye = last;
      return me.show(ExpirationPopup, { isChestsAvailable: false });
    });
  }
  if (!info || isOver(info)) return;
  if (last < clock.now()) seen.MegaPodsClaimShown = 0; // another season has begun
  seen.MegaPodsLastSeason = info.expiration;
  if (seen.MegaPodsSessions <= settings.notShowPopupSessions) return;

  const isEnding = info.expiration - clock.now() <= hours(settings.seasonEndsInXHoursNotification);
  if (isEnding && seen.MegaPodsSeasonEndShown !== info.expiration) {
    await interrupt(host, { rank: 'offer' }, (me) => {
      seen.MegaPodsSeasonEndShown = info.expiration;
      return offerAllPods(me);
    });
  }
  await host.ask(partyPass);
  const pass = progressInfo(host);
  const reached = pass?.milestones.filter(({ pointsNeeded }) => pointsNeeded <= pass.points).length ?? 0;
  const isDue = settings.claimWhatsYoursScreenMilestoneIndexes.some((index) => index < reached && index >= seen.MegaPodsClaimShown);
  if (!pass || pass.passPurchased || !isDue) return;
  await interrupt(host, { rank: 'offer' }, (me) => {
    seen.MegaPodsClaimShown = reached;
    return offerPass(me, 'MEGA_POD_CLAIM_WHAT_YOURS_PASS');
  });
}

/** A party may begin, or end, over an open machine. */
const followParty = (host: Host): void =>
  stateSwitch(
    host,
    mapped(host.get(party), (info) => !isOver(info)),
    initFeatures,
  );

export default feature({
  always: [
    (host) => void host.get(Seen).MegaPodsSessions++,
    answer(Party, {
      async openArena(host, { source }) {
        await openArena(host, source);
        return true;
      },
      async openPassOffer(host, { rawSource }) {
        await offerPass(host, rawSource === 'OPEN_MEGA_PASS_OFFER' ? 'MEGA_PASS_OFFER' : 'MEGA_PASS_PLAYLIST');
        return true;
      },
      async info(host) {
        const info = await getInfo(host);
        return { expiration: info?.expiration ?? 0, isValid: info !== undefined };
      },
    }),
    action('OPEN_MEGA_PASS_OFFER', (host) => host.ask(Party.openPassOffer, { rawSource: 'OPEN_MEGA_PASS_OFFER' })),
    lowerBetAtEnd,
    partyPages,
    podReward,
    raiseYourBet,
    icon,
  ],
  lobby: [tellOfSeason, collectFreePrizes, fetchAhead, askForRoom],
  game: [
    followParty,
    collectFreePrizes,
    fetchAhead,
    askForRoom,
    fill(MwpIndicationOutlet, partyButton),
    fill(MachineTopMostOutlet, machinePanel),
  ],
});

/** A gift of three boxes, which the server holds until the player has taken one. */

import { RegistrationReminders, RegistrationReminderTrigger } from '../../features/account/registration-reminders/api.ts';
import { feature } from '../../framework/feature.ts';
import { GenericPopup } from '../../framework/popups/generic.ts';
import { routeErrorPopup } from '../../framework/toolkit/popups.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { shared } from '../../runtime/turns.ts';
import { words } from '../../runtime/words.ts';
import { playedBonus, userBonuses } from '../../store/user-bonuses/api.ts';
import { MysteryGift } from './api.ts';
import { MysteryGiftScreen } from './screen.ts';

const log = logger('MysteryGift', Category.FEATURE);

type Outcome = 'COLLECTED' | 'CANCELED' | 'FAILED';

async function play(host: Host, bonusId: string): Promise<Outcome> {
  let outcome: Outcome = 'FAILED';
  try {
    outcome = (await host.show(MysteryGiftScreen, { bonusId })) === 'COLLECTED' ? 'COLLECTED' : 'CANCELED';
  } catch (error) {
    if (host.ended) throw error;
    log.error(`The gift ${bonusId} could not be opened`, error);
    await routeErrorPopup(host, error);
  }
  // Even a box whose answer got lost may have been paid.
  if (outcome !== 'CANCELED') await host.attempt(host.get(userBonuses).refresh());
  if (outcome === 'COLLECTED') await host.ask(RegistrationReminders.show, { trigger: RegistrationReminderTrigger.MYSTERY_GIFT });
  return outcome;
}

const showCollectLaterPopup = (host: Host) =>
  host.show(GenericPopup, {
    title: words(host, 'mysteryGift_laterTitle'),
    lines: [words(host, 'mysteryGift_later')],
    buttons: [words(host, 'popups_btnName_Ok')],
    picture: 'ui/gift',
  });

function mysteryGift(host: Host): void {
  const playOnce = shared(
    host,
    (_, place: Host, bonusId: string) => play(place, bonusId),
    (_, bonusId) => bonusId,
  );
  answer(MysteryGift, {
    async playBonus(place, { bonusId }) {
      const outcome = await playOnce(place, bonusId);
      if (outcome === 'CANCELED') await showCollectLaterPopup(place);
      return outcome === 'COLLECTED';
    },
    showCollectLaterPopup: async (place) => void (await showCollectLaterPopup(place)),
  })(host);
  // In the inbox the player sees where the gift has stayed.
  playedBonus({ bonusType: 'MYSTERY_GIFT', play: async (place, { bonusId }) => (await playOnce(place, bonusId)) === 'COLLECTED' })(host);
}

export default feature({ always: [mysteryGift] });

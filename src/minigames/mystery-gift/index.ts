/** A gift of three boxes, which the server holds until the player has taken one. */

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

/** True when a box has been opened. */
async function play(host: Host, bonusId: string): Promise<boolean> {
  try {
    if ((await host.show(MysteryGiftScreen, { bonusId })) !== 'COLLECTED') return false;
  } catch (error) {
    if (host.ended) throw error;
    log.error(`The gift ${bonusId} could not be opened`, error);
    await routeErrorPopup(host, error);
    return false;
  }
  await host.attempt(host.get(userBonuses).refresh());
  return true;
}

const showCollectLaterPopup = (host: Host) =>
  host.show(GenericPopup, {
    title: words(host, 'mysteryGift_laterTitle'),
    lines: [words(host, 'mysteryGift_later')],
    buttons: [words(host, 'popups_btnName_Ok')],
    picture: 'ui/gift',
  });

function mysteryGift(host: Host): void {
  const playOnce = shared(host, (_, place: Host, bonusId: string) => play(place, bonusId), (_, bonusId) => bonusId); // prettier-ignore
  const playBonus = async (place: Host, { bonusId }: { readonly bonusId: string }) => (await playOnce(place, bonusId)) ?? false;
  answer(MysteryGift, { playBonus, showCollectLaterPopup: async (place) => void (await showCollectLaterPopup(place)) })(host);
  playedBonus({ bonusType: 'MYSTERY_GIFT', play: playBonus })(host);
}

export default feature({ always: [mysteryGift] });

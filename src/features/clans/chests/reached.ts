/** The player's points have reached a chest. */

import { hasFlag } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { closes, fetchAssets, label, picture } from '../../../framework/views/view.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { words } from '../../../runtime/words.ts';
import { Clans, getTopAchievedChest, type LeaguePointsMessageModel } from '../clans/api.ts';
import { chestName, loadClanChestImage } from './assets.ts';
import { openClanChestCollectOffer } from './redeem-offer.ts';
import { REWARD_PAGE } from './reward-page.ts';
import { isRedeemEnabled } from './settings.ts';
import { clanChests } from './state.ts';

const log = logger('ClanChestProgression', Category.FEATURE);

const CHEST_PROGRESSION_ACTIVATION_SOURCE = 'ChestProgression';
const messageType = 'POINTS_RECEIVED';

const ChestReached = popup(
  'Clans/Chests/ReachedPopup/sceneChestReached@.object',
  {
    chest: picture('chestPicture', 'fit'),
    name: label('chestNameTxt'),
    body: label('bodyTxt'),
    rewards: closes('rewardsBtn', 'REWARDS'),
    close: closes('closeBtn', 'CLOSE'),
  },
  (view, { name, image, isLast }: { name: string; image: string; isLast: boolean }, host) => {
    view.chest.picture = image;
    view.name.text = name;
    view.body.text = words(host, isLast ? 'clan_chests_reached_last' : 'clan_chests_reached_text');
  },
);

/** Messages whose pictures have not come yet. They are told with the next one. */
const late = perSession((): LeaguePointsMessageModel[] => []);

/** One after the other, each when the player is free for it. */
export async function tellOfReachedChest(host: Host, message: LeaguePointsMessageModel): Promise<void> {
  if (message.achievedChests.length === 0) return;
  const waiting = host.get(late);
  const all = [...waiting.splice(0), message];
  if (!hasFlag(host, 'clanChestReachedPopUp')) return;
  for (const one of all) if (!(await tell(host, one))) waiting.push(one);
}

/** False where the message has to wait. */
async function tell(host: Host, message: LeaguePointsMessageModel): Promise<boolean> {
  const assetId = getTopAchievedChest(message)?.assetId;
  if (!assetId) {
    log.error('Can not prepare data, topAchievedChest is Empty');
    return true;
  }
  const [hasAssets, name, image] = await Promise.all([
    fetchAssets(host, 'clan_chest_reached_popup'),
    chestName(host, assetId),
    loadClanChestImage(host, assetId, true),
  ]);
  if (!hasAssets || !image) {
    log.warn(
      hasAssets ? `Required Data for popup type=${messageType} didn't load.` : `Ui resource didn't load for message type=${messageType}.`,
    );
    return false;
  }

  const isLast = message.maxChestAchieved;
  const answer = await interrupt(host, { rank: 'reward', in: ['LOBBY', 'GAME'] }, (me) => me.show(ChestReached, { name, image, isLast }));
  if (answer === 'REWARDS') host.publish(Clans.openPage, { page: REWARD_PAGE, activationSource: CHEST_PROGRESSION_ACTIVATION_SOURCE });
  const cycle = host.get(clanChests).isKnown ? host.get(clanChests).value : undefined;
  // There is nothing more to wait for but the end of the cycle.
  if (answer !== 'REWARDS' && isLast && cycle?.redeemOffer === 'ACTIVE' && isRedeemEnabled(host))
    await openClanChestCollectOffer(host, cycle, false);
  return true;
}

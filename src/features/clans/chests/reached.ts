/** The player's points have reached a chest. */

import { hasFlag } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { closes, fetchAssets, label, picture } from '../../../framework/views/view.ts';
import { IGameSession } from '../../../net/session.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { clock } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { insist, insistOn } from '../../../runtime/insist.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { words } from '../../../runtime/words.ts';
import { type ClanChestCycle, Clans, getTopAchievedChest, type LeaguePointsMessageModel } from '../clans/api.ts';
import { chestName, loadClanChestImage } from './assets.ts';
import { getUserCurrentChest, isFinalChest, userIn } from './model.ts';
import { openClanChestCollectOffer } from './redeem-offer.ts';
import { REWARD_PAGE } from './reward-page.ts';
import { isRedeemEnabled } from './settings.ts';
import { clanChests, isNextChestAvailable } from './state.ts';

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

type Reached = Pick<LeaguePointsMessageModel, 'achievedChests' | 'maxChestAchieved'>;

/** Those that the operators have given no picture yet. They are told with the next one. */
const late = perSession((): Reached[] => []);
/** By cycle and chest: both the server's message and the points may tell of one. */
const told = perSession(() => new Set<string>());

const cycleNow = (host: Host): ClanChestCycle | undefined => {
  const chests = host.get(clanChests);
  return chests.isKnown ? chests.value : undefined;
};

/** One after the other, each when the player is free for it. */
export async function tellOfReachedChest(host: Host, reached: Reached): Promise<void> {
  if (reached.achievedChests.length === 0) return;
  const cycle = cycleNow(host);
  if (cycle && clock.now() < cycle.cycleEndTimestampUtc) {
    const id = `${cycle.cycleId} ${getTopAchievedChest(reached)?.assetId}`;
    // Who has had their chests early gets no more in this cycle.
    if (cycle.redeemOffer === 'BOUGHT' || host.get(told).has(id)) return;
    host.get(told).add(id);
  }
  const waiting = host.get(late);
  const all = [...waiting.splice(0), reached];
  if (!hasFlag(host, 'clanChestReachedPopUp')) return;
  for (const one of all)
    await insist(host, async (me) => {
      if (!(await tell(me, one))) waiting.push(one);
    });
}

/** Not every server tells of each receipt of points. */
export function followPoints(host: Host): void {
  const { userId } = host.get(IGameSession);
  let before: ClanChestCycle | undefined;
  host.get(clanChests).watch(host, async (cycle) => {
    const last = before;
    before = cycle;
    if (!cycle || last?.cycleId !== cycle.cycleId || last.clanId !== cycle.clanId) return;
    const points = userIn(cycle, userId)?.points ?? 0;
    const chest = getUserCurrentChest(cycle, points);
    if (chest && isNextChestAvailable(last, userId, points))
      await tellOfReachedChest(host, { achievedChests: [chest], maxChestAchieved: isFinalChest(cycle, points) });
  });
}

/** False where it has to wait. It fails when the server is silent. */
async function tell(host: Host, reached: Reached): Promise<boolean> {
  const assetId = getTopAchievedChest(reached)?.assetId;
  if (!assetId) {
    log.error('Can not prepare data, topAchievedChest is Empty');
    return true;
  }
  await insistOn(host, host.ask(dynamicAsset(assetId))); // name and picture take a silent server for one that has none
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

  const isLast = reached.maxChestAchieved;
  const answer = await interrupt(host, { rank: 'reward', in: ['LOBBY', 'GAME'] }, (me) => me.show(ChestReached, { name, image, isLast }));
  if (answer === 'REWARDS') host.publish(Clans.openPage, { page: REWARD_PAGE, activationSource: CHEST_PROGRESSION_ACTIVATION_SOURCE });
  const cycle = cycleNow(host);
  // There is nothing more to wait for but the end of the cycle.
  if (answer !== 'REWARDS' && isLast && cycle?.redeemOffer === 'ACTIVE' && isRedeemEnabled(host))
    await openClanChestCollectOffer(host, cycle, false);
  return true;
}

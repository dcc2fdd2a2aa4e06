/** The chest on the clan's card: how far the player is, until when, and what waits in it. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { showTip, tooltipImage, tooltipTextBlock } from '../../../framework/toolkit/tooltip.ts';
import { timerParts } from '../../../framework/views/kit-views.ts';
import { build, button, counted, holder, label, picture, progress, sceneView } from '../../../framework/views/view.ts';
import { IGameSession } from '../../../net/session.ts';
import { at } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { wholePercent } from '../../../runtime/numbers.ts';
import { mapped, reaches, stateSwitch } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import type { ClanVisit } from '../clans/api.ts';
import { cardTipImage, loadClanChestImage } from './assets.ts';
import { getUserCurrentChest, userIn, wayToNextChest } from './model.ts';
import { openClanChestCollectOffer } from './redeem-offer.ts';
import { REWARD_PAGE } from './reward-page.ts';
import { isNewBadgeEnabled, redeemStatus } from './settings.ts';
import { clanChests } from './state.ts';
import { showCycleTimer } from './timer.ts';

const log = logger('ClanChestsLobbyItem', Category.FEATURE);

const ChestsItem = sceneView('Clans/ClanChestsItemVer2/sceneClanChestsItem@.object', {
  root: holder('chestsItem'),
  chest: picture('chestsHolder', 'fit'),
  header: button('headerTouchBtn'),
  info: counted(button('chestsInfoBtn')),
  reward: counted(button('rewardBtn')),
  claimRoom: holder('claim'),
  claim: counted(button('claimNowBtn')),
  isNew: holder('claimNew'),
  bar: progress('chestsProgress'),
  percent: label('chestsProgressTxt'),
  ...timerParts,
});

/** Only members have one. */
export async function chestOnCard(host: Host, into: SceneNode, visit: ClanVisit): Promise<void> {
  const chests = mapped(visit.lobby, (model) => model.chests);
  await reaches(host, chests, (cycle) => cycle !== undefined);
  const view = await build(host, ChestsItem, into);
  const { userId } = host.get(IGameSession);

  stateSwitch(host, chests, async (me, cycle) => {
    if (!cycle) return;
    host.get(clanChests).set(cycle); // the widget beside the reels shows the same
    const points = userIn(cycle, userId)?.points ?? 0;
    view.bar.value = wayToNextChest(cycle, points);
    view.percent.text = `${wholePercent(view.bar.value)}%`;
    const showOffer = () => {
      view.claimRoom.hidden = redeemStatus(me, cycle) !== 'ACTIVE';
      view.timer.hidden = !view.claimRoom.hidden;
    };
    showOffer();
    me.on(at(cycle.cycleEndTimestampUtc || Infinity), showOffer);
    view.isNew.visible = isNewBadgeEnabled(host);
    const chest = getUserCurrentChest(cycle, points);
    if (!chest) log.info('Chests image can not be loaded, because _currentChest is Empty');
    const shown = chest ?? cycle.chests[0];
    const image = shown && (await loadClanChestImage(me, shown.assetId, cycle.isClanEligible));
    if (image) view.chest.picture = image;
    await showCycleTimer(me, view, cycle.cycleEndTimestampUtc);
  });

  const explain = () =>
    host.run(async (me) => {
      const { chests: cycle } = visit.lobby.value;
      const image = cycle && (await cardTipImage(me, cycle.generalAssetId));
      if (!image) return;
      await visit.highlight(me, view.root);
      await showTip(me, view.root, [tooltipImage(image), tooltipTextBlock(words(me, 'clan_chests_tip'))]);
    });
  host.on(view.info.tapped, explain);
  host.on(view.header.tapped, explain);
  host.on(view.reward.tapped, () => visit.openPage(REWARD_PAGE));
  host.on(view.claim.tapped, async () => {
    const { chests: cycle } = visit.lobby.value;
    if (cycle && (await openClanChestCollectOffer(host, cycle, true)) === 'BOUGHT') visit.close('CLAN_CHEST_OFFER_BOUGHT');
  });
}

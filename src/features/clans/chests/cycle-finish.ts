/** A cycle is over: the player opens what they have won in it. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { TextNode } from '../../../engine/text/text-node.ts';
import { boxStates } from '../../../framework/look/box.ts';
import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { button, counted, fetchAssets, holder, label, states } from '../../../framework/views/view.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable } from '../../../runtime/observable.ts';
import { Refused } from '../../../runtime/server.ts';
import { play } from '../../../runtime/steps.ts';
import { commas, pluralFormOf, short, words } from '../../../runtime/words.ts';
import { collectRewards, getCoinsAmount, showReward, type Sku, SkuId, unlessGone } from '../../../store/rewards/api.ts';
import { type ClanChestsCycleFinished, collectChestsCycleRewards } from '../clans/api.ts';
import { chestName } from './assets.ts';
import { showPrizes } from './chest-view.ts';
import { refreshClanChests } from './state.ts';

const log = logger('ClanChestCycleFinish', Category.FEATURE);

type Finish = Parameters<Parameters<(typeof ClanChestsCycleFinished)['add']>[0]>[0];

/** Cycles whose rewards wait, the newest first. */
const finishedCycles = perSession(() => new Observable<readonly Finish[]>([]));

const places = ['FirstPlace', 'SecondPlace', 'ThirdPlace'] as const;
const parts = {
  name: label('chestNameTxt'),
  points: label('hiddenPointsTxt'),
  box: states('box', ...boxStates),
  prizes: holder('prizes'),
  collect: counted(button('collectBtn')),
  extraCoins: states('extraCoins', 'ShowExtraCoinsLeaderReward'),
  extraCoinsText: label('extraCoinsTxt'),
  extraCoinsPlace: states('extraCoinsPlace', 'None', ...places),
  extraSku: states('extraSku', 'ShowExtraSkuLeaderReward'),
  extraSkuHolder: holder('extraSkuHolder'),
  extraSkuPlace: states('extraSkuPlace', 'None', ...places),
};

const showPlace = (medal: { state: string }, place: number) => {
  const state = places[place - 1];
  if (state) medal.state = state;
};

/** Only the first item has room. */
async function addLeaderboardSkuIcon(host: Host, into: SceneNode, items: readonly Sku[]): Promise<void> {
  const [first] = items;
  if (!first) return log.info('The leaderboard bundle has no filtered SKU units.');
  await showReward(host, { icon: into }, first);
}

function setHeader(host: Host, { name, points }: { name: TextNode; points: TextNode }, earned: number, chest: string): void {
  name.text = words(host, `clan_chests_won_${pluralFormOf(earned)}`, commas(earned), chest);
  points.text = commas(earned);
}

const CycleReward = popup(
  'Clans/ChestCycleReward/sceneWinPopup@.object',
  parts,
  async (view, { finish, chest }: { finish: Finish; chest: string }, host) => {
    const { rewardId, points, place, rewards, leaderRewards } = finish;
    setHeader(host, view, points, chest);
    showPrizes(host, view.prizes, rewards, 'popup');
    const coins = getCoinsAmount(leaderRewards);
    const others = leaderRewards.filter(({ skuId }) => skuId !== SkuId.COINS);
    view.box.state = 'waits';
    if (coins > 0) {
      showPlace(view.extraCoinsPlace, place);
      view.extraCoinsText.text = short(coins);
      Object.assign(view.extraCoins, { visible: true, state: 'ShowExtraCoinsLeaderReward' });
    }
    if (others.length > 0) {
      await addLeaderboardSkuIcon(host, view.extraSkuHolder, others);
      showPlace(view.extraSkuPlace, place);
      Object.assign(view.extraSku, { visible: true, state: 'ShowExtraSkuLeaderReward' });
    }
    const collect = async (me: Host) => {
      // Collected before, as on another device: nothing flies, and nobody is troubled.
      const { isSuccess } = await collectChestsCycleRewards(me, rewardId);
      await unlessGone(host, () => host.animate(play(view.box, 'opens')));
      return isSuccess ? [...rewards, ...leaderRewards] : undefined;
    };
    for (;;) {
      await host.next(view.collect.tapped);
      view.collect.visible = false;
      try {
        await collectRewards(host, view.box, collect);
        return 'COLLECTED' as const;
      } catch (error) {
        if (host.ended) throw error;
        host.report(error);
        await host.show(GenericErrorPopup);
        // A server that says no will say it again: nobody has to stay here because of that.
        if (error instanceof Refused) return 'REFUSED' as const;
        view.collect.visible = true;
      }
    }
  },
  { showing: 'empty', back: false },
);

async function open(host: Host, finish: Finish): Promise<void> {
  if (!(await fetchAssets(host, 'clan_chest_cycle_finish_popup')))
    return log.error('ClanChestCycleFinishLoadResCommand: failed to load assets');
  const chest = finish.assetId ? await chestName(host, finish.assetId) : words(host, 'clan_chests_name');
  await interrupt(host, { rank: 'reward' }, (me) => me.show(CycleReward, { finish, chest }));
}

/** The server says it again with each login until it is collected. */
export async function cycleFinished(host: Host, finish: Finish): Promise<void> {
  const waiting = host.get(finishedCycles);
  if (waiting.value.some(({ rewardId }) => rewardId === finish.rewardId)) return;
  waiting.value = [finish, ...waiting.value];
  await host.run(async (me) => {
    // What has not been collected is offered again by the next message.
    me.own(() => void (waiting.value = waiting.value.filter((one) => one !== finish)));
    await refreshClanChests(me);
    await open(me, finish);
  });
}

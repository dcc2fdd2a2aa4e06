import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { count } from '../../../../framework/motion/motion.ts';
import { popup } from '../../../../framework/popups/popup.ts';
import { covered } from '../../../../framework/popups/waiting.ts';
import { button, counted, holder, label, states } from '../../../../framework/views/view.ts';
import type { Host } from '../../../../runtime/host.ts';
import { play } from '../../../../runtime/steps.ts';
import { wallet } from '../../../../runtime/wallet.ts';
import {
  collectRewards,
  getCoinsAmount,
  orShowLater,
  showLaterUnlessTaken,
  showRewards,
  type Sku,
  SkuId,
  skuOf,
} from '../../../../store/rewards/api.ts';
import type { ChestRewards } from '../party.ts';
import { type CollectResult, collectReward, collectRewardsBatch, noResult } from '../pass/collect.ts';
import type { PassReward } from '../pass/progress.ts';
import { podName, showPod } from '../pods.ts';
import { partyPass } from '../server.ts';
import { ErrorPopup } from './messages.ts';

const COUNTING_MS = 900;
const withoutCoins = (skus: readonly Sku[]) => skus.filter(({ skuId }) => skuId !== SkuId.COINS);

interface Won {
  readonly rewards: readonly Sku[];
  /** Lets go of the balance, which waits until the rewards fly. */
  readonly release: () => void;
}
const fly = (host: Host, from: SceneNode, { rewards, release }: Won) =>
  collectRewards(host, from, async () => {
    release();
    return rewards;
  });

/** The balance waits from the request on until the player has taken what came of it. */
export async function celebrated<W>(
  host: Host,
  pay: () => Promise<W | undefined>,
  show: (won: W, release: () => void) => Promise<unknown>,
): Promise<W | undefined> {
  const release = host.own(host.get(wallet).hold());
  try {
    const won = await pay();
    if (won !== undefined) await show(won, release);
    return won;
  } finally {
    release();
  }
}

/** A pod opens. */
export const PodPopup = popup(
  'VuzuRorOvaze/CollectPod/sceneCollectPod@.object',
  { head: label('headTxt'), pod: holder('pod'), coins: label('coinsTxt'), skus: holder('skus'), take: counted(button('takeBtn')) },
  async (view, { pod, release }: { pod: ChestRewards; release: () => void }, host) => {
    const taken = showLaterUnlessTaken(host, pod.rewards);
    view.take.visible = false;
    view.head.text = await podName(host, pod, pod);
    const { box } = await showPod(host, view.pod, pod, pod, 'collectPopup');
    await host.animate(play(box, 'opens'));
    const coins = getCoinsAmount(pod.rewards);
    host.start(() => showRewards(host, view.skus, withoutCoins(pod.rewards), { customAssetId: pod.skuAssetId || undefined }));
    if (coins > 0) await host.animate(count(view.coins, 0, coins, COUNTING_MS));
    view.take.visible = true;
    await host.next(view.take.tapped);
    taken();
    await fly(host, view.pod, { rewards: pod.rewards, release });
    return 'DONE' as const;
  },
  { assets: 'VuzuRorOvaze', back: false },
);

/** A prize of the pass. With coins it shows their sum. */
export const PassRewardsPopup = popup(
  'VuzuRorOvaze/RewardsPopup/sceneRewards@.object',
  { mode: states('rewardsMode', 'Skus', 'Coins'), coins: label('coinsTxt'), skus: holder('skus'), take: counted(button('takeBtn')) },
  async (view, won: Won & { readonly assetId: string }, host) => {
    const taken = showLaterUnlessTaken(host, won.rewards);
    const coins = getCoinsAmount(won.rewards);
    view.mode.state = coins > 0 ? 'Coins' : 'Skus';
    host.start(() => showRewards(host, view.skus, withoutCoins(won.rewards), { customAssetId: won.assetId || undefined }));
    if (coins > 0) await host.animate(count(view.coins, 0, coins, COUNTING_MS));
    await host.next(view.take.tapped);
    taken();
    await fly(host, view.mode, won);
    return 'DONE' as const;
  },
  { assets: 'VuzuRorOvaze', back: false },
);

/** Collects prizes of the pass and celebrates them. What has been collected elsewhere is only taken off the screen. */
export async function collectPrizes(host: Host, assetId: string, prizes: readonly PassReward[]): Promise<CollectResult> {
  const [first, ...others] = prizes.flatMap(({ id }) => id ?? []);
  if (first === undefined) return noResult;
  const pay = (me: Host) => (others.length > 0 ? collectRewardsBatch(me, [first, ...others]) : collectReward(me, first));
  const toldIn = ({ rewards, megaPodsRewards }: CollectResult) => [
    ...rewards,
    ...megaPodsRewards.map(({ skuId, subSkuId, pod }) => skuOf(skuId, { ...pod, subSkuId })),
  ];
  const show = async (paid: CollectResult, release: () => void) => {
    if (!paid.isSuccessful) return;
    const told = toldIn(paid);
    // Not every server says what it has paid.
    const known = () => Promise.all(prizes.map(({ prize }) => partyPass.rewardsIn(host, prize.bundleId)));
    const won = told.length > 0 ? told : (await known()).flat();
    if (won.length > 0) await host.show(PassRewardsPopup, { rewards: won, release, assetId });
  };
  const result = (await celebrated(host, () => covered(host, (me) => orShowLater(me, pay, toldIn)), show)) ?? noResult;
  if (!result.isSuccessful && !result.isAlreadyCollected && result !== noResult) await host.show(ErrorPopup, 'COLLECT_FAILED');
  return result;
}

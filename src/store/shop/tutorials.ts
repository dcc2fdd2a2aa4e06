import { tutorial } from '../../framework/tutorial/tutorial.ts';
import { type Host, IFrames } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { words } from '../../runtime/words.ts';
import { secondCurrencies } from '../balance/currencies.ts';
import { BUCKS_STORE_TUTORIAL } from '../bucks/api.ts';
import { flyRewards } from '../rewards/collect.ts';
import { skuOf } from '../rewards/sku.ts';
import { oldCoinsRate } from '../tiles/tile-view.ts';
import type { StoreTabs } from './tabs.ts';
import type { MainPage } from './views.ts';

const log = logger('GlimStorePopupController', Category.PAYMENTS);

async function bucksTutorials(host: Host, view: MainPage): Promise<void> {
  await tutorial(host, BUCKS_STORE_TUTORIAL, 'Remote', [{ text: words(host, 'store_tutorialBucks'), highlight: [view.GLIM_BUCKS] }]);
  if (host.get(secondCurrencies).getCurrencyBalance('GLIM_BUCKS') <= 0) return;
  const counter = view.secondCurrency;
  await tutorial(host, 'glim-bucks-timers-tutorial', 'Remote', [
    { text: words(host, 'store_tutorialTimers'), highlight: [counter], finger: counter },
  ]);
}

/** Shown on the tile that always stands there, if there is one. */
async function oldCoinsTutorial(host: Host, view: MainPage): Promise<void> {
  if (!(await oldCoinsRate(host))) return;
  const tile = view.sticky.hidden ? view.scroll : view.sticky;
  while (!tile.find('touch_numbers')) await host.next(host.get(IFrames)); // tiles load after their tab
  const button = tile.find('touch_numbers')!;
  const pack = tile.find('tile') ?? button;
  await tutorial(host, 'glim-store-old-coins-tutorial', 'Local', [
    {
      text: words(host, 'store_tutorialOldCoins'),
      fade: 0.8,
      mascot: 'Left',
      highlight: [pack],
      finger: button,
      fingerPosition: 'BottomRight',
      until: { inRect: pack }, // it has a second button, which may open a popup
    },
  ]);
}

/** Teaches each tab when it is first opened. A reward of bucks that waits flies to its counter afterwards. */
export function teachTabs(host: Host, view: MainPage, tabs: StoreTabs, hasBucksReward: boolean): void {
  const teach = async (me: Host) => {
    if (tabs.active.value === 'COINS') return oldCoinsTutorial(me, view);
    if (tabs.active.value !== 'GLIM_BUCKS') return;
    tabs.isLocked = true;
    try {
      await bucksTutorials(me, view);
      if (!hasBucksReward) return;
      hasBucksReward = false;
      await flyRewards(me, view.scroll, [skuOf(SkuId.GLIM_BUCKS, 1)]);
    } catch (error) {
      if (!me.ended) log.error(`Exception occurred when showing GlimBucks tutorial: ${String(error)}`);
    } finally {
      tabs.isLocked = false;
    }
  };
  tabs.active.watch(host, () => host.start(teach));
}

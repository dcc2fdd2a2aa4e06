import { hasFlag } from '../../../framework/feature.ts';
import { flyCoins, coinsArrive, Purse } from '../../../framework/motion/coins.ts';
import { count } from '../../../framework/motion/motion.ts';
import { opened } from '../../../framework/screen/outlets.ts';
import type { TutorialStage } from '../../../framework/tutorial/stage.ts';
import type { TutorialStep } from '../../../framework/tutorial/tutorial.ts';
import { build, button, holder, label, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { flag } from '../../../runtime/record.ts';
import { logEvent } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { saved } from '../../../runtime/settings.ts';
import { after } from '../../../runtime/signal.ts';
import { play } from '../../../runtime/steps.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { getDecoratedBundles } from '../../../store/bundles/api.ts';
import { tellFunnel } from './analytics.ts';
import { welcomeBundle } from './server.ts';

const GuideView = sceneView('Onboarding/Tutorial/sceneWelcome.object', {
  steps: states('steps', 'step1', 'step1Out', 'step1OutNew', 'hide'),
  touchZone: button('touchZone'),
  collect: button('welcomeBtn'),
  gift: holder('gift'),
  coins: holder('coinsContainer'),
  amount: label('welcomeTxt'),
});

const Notes = saved({ hasSeenWelcomeScreen: flag });
const WELCOME_BONUS_TRANSACTION = 'WelcomeBonus';
const autoCollectMs = 20_000;

export async function getWelcomeBonusAmount(host: Host): Promise<number | undefined> {
  const [bundle] = await getDecoratedBundles(host, [welcomeBundle.id], welcomeBundle.feature);
  return bundle?.allSkuUnits.find(({ skuId }) => skuId === SkuId.COINS)?.skuData.amount;
}

/** The whole counter, though coins fly to the one in it. */
export async function highlightCoins(host: Host, stage: TutorialStage): Promise<void> {
  const counter = opened(host, Purse)?.parent;
  if (counter) await stage.highlight(host, counter);
}

/** The guide hands over a chest of coins. The server pays them when it hears that this step is done, or skipped. */
export function welcomeBonusStep(owner: Host, coins: number): TutorialStep {
  const transaction = coins > 0 ? owner.get(wallet).createTransaction(coins, WELCOME_BONUS_TRANSACTION, 'OFFLINE') : undefined;
  owner.own(() => transaction?.canBeApplied && transaction.cancel());
  const pay = () => {
    const purse = owner.get(wallet);
    transaction?.apply();
    // Until the server has booked them, its answers tell a balance without them, and the counter would fall back.
    const [coins, release] = [purse.shown, owner.own(purse.hold())];
    owner.on(purse.changed, () => purse.serverBalance >= coins && release());
  };
  return {
    fade: 0.88,
    async run(host, stage) {
      const view = await build(host, GuideView, stage.views);
      view.gift.visible = transaction !== undefined;
      host.start((me) => me.animate(count(view.amount, 0, coins, 1400)));
      await host.choice({ anywhere: view.touchZone.tapped, button: view.collect.tapped, late: after(autoCollectMs) });
      const isCoinsV2 = hasFlag(host, 'coinsV2Migration');
      await host.animate(play(view.steps, isCoinsV2 ? 'step1OutNew' : 'step1Out'));
      if (transaction) {
        tellFunnel(host, 'ONBOARDING_COLLECT_WELCOME_BONUS_ACTION');
        await highlightCoins(host, stage);
        await Promise.all([flyCoins(host, view.coins), host.animate(coinsArrive, pay)]);
      } else logEvent(host, 'ONBOARDING_FINISH_STEP_WITHOUT_WELCOME_BONUS_COLLECT', {});
      host.get(Notes).hasSeenWelcomeScreen = true;
      await host.animate(play(view.steps, 'hide'));
    },
  };
}

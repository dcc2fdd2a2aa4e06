import { Screen } from '../../framework/screen/screen.ts';
import { skipTutorial } from '../../framework/tutorial/progress.ts';
import type { Host } from '../../runtime/host.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { amountOf, charge } from '../../stand-in/inventory.ts';
import type { Player } from '../../stand-in/player.ts';
import { stories } from '../../stand-in/story.ts';
import { GlimStore } from '../api.ts';
import { getPaymentPageByType } from '../pages/api.ts';
import { BUCKS_STORE_TUTORIAL, GlimBucks } from './api.ts';

const offer = async (host: Host) =>
  host.ask(GlimBucks.offerPayment, { option: (await getPaymentPageByType(host, 'COINS_V2'))!.options.at(-1)! });

async function openTab(host: Host): Promise<void> {
  for (const tutorial of [BUCKS_STORE_TUTORIAL, 'glim-bucks-timers-tutorial']) await skipTutorial(host, tutorial, 'Remote');
  await host.ask(GlimStore.open, { tab: 'GLIM_BUCKS' });
}

const spendBucks = (player: Player) => charge(player, SkuId.GLIM_BUCKS, amountOf(player, SkuId.GLIM_BUCKS));

export default stories(
  {},
  {
    info: { opens: (host) => host.ask(GlimBucks.showInfo), sees: 'buyNowBtn' },
    payment: { opens: offer, sees: 'benefitTxt' },
    tooFew: { given: spendBucks, opens: offer, sees: 'hintTxt' },
    areYouSure: { opens: offer, taps: ['useBucksBtn'], sees: 'yesBtn' },
    timers: { opens: openTab, taps: ['//secondCurrencyHolder//currencyBtn'], sees: 'bunchTxt' },
    noTimers: { given: spendBucks, opens: openTab, taps: ['//secondCurrencyHolder//currencyBtn'], sees: 'noBunchesTxt' },
    onboarding: {
      opens: (host) => host.ask(GlimBucks.onboard, { collectAll: host.get(Screen).main.view.find('collectBtn')! }),
      sees: 'tooltipTxt',
      closes: ['back'],
    },
  },
);

import { Screen } from '../../framework/screen/screen.ts';
import { skipTutorial } from '../../framework/tutorial/progress.ts';
import type { Host } from '../../runtime/host.ts';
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

export default stories(
  {},
  {
    info: { opens: (host) => host.ask(GlimBucks.showInfo), sees: 'buyNowBtn' },
    payment: { opens: offer, sees: 'benefitTxt' },
    areYouSure: { opens: offer, taps: ['useBucksBtn'], sees: 'yesBtn' },
    timers: { opens: openTab, taps: ['//secondCurrencyHolder//currencyBtn'], sees: 'bunchTxt' },
    onboarding: {
      opens: (host) => host.ask(GlimBucks.onboard, { collectAll: host.get(Screen).main.view.find('collectBtn')! }),
      sees: 'tooltipTxt',
      closes: ['back'],
    },
  },
);

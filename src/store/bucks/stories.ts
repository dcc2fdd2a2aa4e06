import { SceneNode } from '../../engine/nodes/node.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { onResize } from '../../framework/views/nodes.ts';
import { back } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { getPaymentPageByType } from '../pages/api.ts';
import { GlimBucks, GlimBucksV2 } from './api.ts';

const offer = async (host: Host) =>
  host.ask(GlimBucks.offerPayment, { option: (await getPaymentPageByType(host, 'COINS_V2'))!.options.at(-1)! });

async function timers(host: Host): Promise<void> {
  const { flights } = host.get(Screen);
  const node = host.own(new SceneNode(flights.game));
  flights.add(node);
  const stand = () => node.place(flights.width / 2, flights.height / 2, 430, 232);
  stand();
  onResize(host, flights, stand);
  await host.ask(GlimBucksV2.timersWidget, { node });
  await host.next(back);
}

export default stories(
  {},
  {
    info: { opens: (host) => host.ask(GlimBucks.showInfo), sees: 'buyNowBtn' },
    payment: { opens: offer, sees: 'useBucksBtn' },
    areYouSure: { opens: offer, taps: ['useBucksBtn'], sees: 'yesBtn' },
    timers: { opens: timers, sees: 'bunchTxt', closes: ['back'] },
    onboarding: {
      opens: (host) => host.ask(GlimBucks.onboard, { collectAll: host.get(Screen).main.view.find('collectBtn')! }),
      sees: 'tooltipTxt',
      closes: ['back'],
    },
  },
);

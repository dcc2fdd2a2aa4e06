import { feature } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { build, holder, sceneView } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { getPaymentPageByType } from '../../store/pages/api.ts';
import { LuckySpinIndicationOutlet } from '../../store/selling/api.ts';
import { getSceneTag, isPrasIndicationsAvailable } from './model.ts';
import { LuckySpinPopup } from './screen.ts';
import type { PurchaseAvailable } from './server.ts';
import { getTroubleshootInfo, luckySpins } from './service.ts';

const Indication = sceneView('LuckySpinIndication/sceneIndication.object', { icon: holder('luckySpinIndication') });
const indication = fill(LuckySpinIndicationOutlet, async (host) => {
  if (isPrasIndicationsAvailable(host, 'MGAP')) await build(host, Indication);
});

async function offer(host: Host, message: PurchaseAvailable): Promise<void> {
  const { gameType, purchaseEnabled, paymentPageTypeId } = message;
  const sceneTag = getSceneTag(gameType);
  const page = purchaseEnabled && sceneTag ? await getPaymentPageByType(host, paymentPageTypeId) : undefined;
  if (!page) return;
  const sale = { sceneTag: sceneTag!, gameType, page, troubleshootInfo: getTroubleshootInfo(message) };
  await interrupt(host, { rank: 'offer', in: ['LOBBY', 'GAME'] }, (me) => me.show(LuckySpinPopup, sale));
}

/** What waits is shown one by one, as soon as the screen is free. One that fails or is declined holds up nobody. */
async function luckySpin(host: Host): Promise<void> {
  const service = host.get(luckySpins);
  service.subscribeForMessages(host);
  for (;;) {
    const next = service.next();
    if (!next) {
      await host.next(service.arrived);
      continue;
    }
    try {
      if ('purchase' in next) await offer(host, next.purchase);
      else {
        const { gameType } = next.play;
        const sceneTag = getSceneTag(gameType)!;
        await interrupt(host, { rank: 'reward', in: ['LOBBY', 'GAME'] }, (me) => me.show(LuckySpinPopup, { sceneTag, gameType }));
      }
    } catch (error) {
      if (host.ended) throw error;
      host.report(error);
    } finally {
      service.messageProcessingCompleted();
    }
  }
}

export default feature({ always: [luckySpin, indication] });

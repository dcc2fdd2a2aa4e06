import { feature } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { build, holder, sceneView } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { getPaymentPageByType } from '../../store/pages/api.ts';
import { LuckySpinIndicationOutlet } from '../../store/selling/api.ts';
import { getSceneTag, isPrasIndicationsAvailable } from './model.ts';
import { LuckySpinPopup } from './screen.ts';
import type { PlayAvailable, PurchaseAvailable } from './server.ts';
import { getTroubleshootInfo, luckySpins } from './service.ts';

const Indication = sceneView('LuckySpinIndication/sceneIndication.object', { icon: holder('luckySpinIndication') });
const indication = fill(LuckySpinIndicationOutlet, async (host) => {
  if (isPrasIndicationsAvailable(host, 'MGAP')) await build(host, Indication);
});

/** `undefined`: the player was taken elsewhere before they could answer. */
async function offer(host: Host, message: PurchaseAvailable): Promise<string | undefined> {
  const { gameType, purchaseEnabled, paymentPageTypeId } = message;
  const sceneTag = getSceneTag(gameType);
  const page = purchaseEnabled && sceneTag ? await getPaymentPageByType(host, paymentPageTypeId) : undefined;
  if (!page) return 'CLOSED';
  const sale = { sceneTag: sceneTag!, gameType, page, troubleshootInfo: getTroubleshootInfo(message) };
  return interrupt(host, { rank: 'offer', in: ['LOBBY', 'GAME'] }, (me) => me.show(LuckySpinPopup, sale));
}
const give = (host: Host, { gameType }: PlayAvailable): Promise<string | undefined> => {
  const game = { sceneTag: getSceneTag(gameType)!, gameType };
  return interrupt(host, { rank: 'reward', in: ['LOBBY', 'GAME'] }, (me) => me.show(LuckySpinPopup, game));
};

/** What can't be shown so often waits for the next login. */
const mostAttempts = 3;

/** What waits is shown one by one, as soon as the screen is free. One that fails or is declined holds up nobody. */
async function luckySpin(host: Host): Promise<void> {
  const service = host.get(luckySpins);
  service.subscribeForMessages(host);
  const attempts = new Map<object, number>();
  for (;;) {
    const next = service.next();
    if (!next) {
      await host.next(service.arrived);
      continue;
    }
    const message = 'purchase' in next ? next.purchase : next.play;
    const answer = await host.attempt('purchase' in next ? offer(host, next.purchase) : give(host, next.play));
    service.messageProcessingCompleted();
    const tried = (attempts.get(message) ?? 0) + 1;
    attempts.set(message, tried);
    if (answer !== undefined || tried >= mostAttempts) continue;
    if ('purchase' in next) service.onPurchaseRestored(next.purchase);
    else service.onPlayRestored(next.play);
  }
}

export default feature({ always: [luckySpin, indication] });

import { feature } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { build, holder, sceneView } from '../../framework/views/view.ts';
import { at, clock } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { getPaymentPageByType } from '../../store/pages/api.ts';
import { LuckySpinIndicationOutlet } from '../../store/selling/api.ts';
import { getSceneTag, isPrasIndicationsAvailable } from './model.ts';
import { LuckySpinPopup } from './screen.ts';
import type { PlayAvailable, PurchaseAvailable } from './server.ts';
import { getTroubleshootInfo, luckySpins } from './service.ts';

const Indication = sceneView('LuckySpinIndication/sceneIndication.object', { icon: holder('luckySpinIndication') });
const indication = fill(LuckySpinIndicationOutlet, async (host, into, gameType) => {
  if (isPrasIndicationsAvailable(host, gameType)) await build(host, Indication, into);
});

/** `undefined`: the player was taken elsewhere before they could answer. `GAVE_WAY`: while it waited for its turn, a game came. */
async function offer(host: Host, message: PurchaseAvailable): Promise<string | undefined> {
  const { gameType, purchaseEnabled, paymentPageTypeId } = message;
  const sceneTag = getSceneTag(gameType);
  const page = purchaseEnabled && sceneTag ? await getPaymentPageByType(host, paymentPageTypeId) : undefined;
  if (!page) return 'CLOSED';
  const sale = { sceneTag: sceneTag!, gameType, page, troubleshootInfo: getTroubleshootInfo(message) };
  const service = host.get(luckySpins);
  return host.run((me) => {
    let isWaiting = true;
    const gameComes = async () => {
      while (!isWaiting || !service.hasPlay) await me.next(service.arrived);
      return 'GAVE_WAY';
    };
    const answer = interrupt(me, { rank: 'offer', in: ['LOBBY', 'GAME'] }, (turn) => {
      isWaiting = false;
      return turn.show(LuckySpinPopup, sale);
    });
    return Promise.race([answer, gameComes()]);
  });
}
/** Nothing is shown of a game that is over. */
const give = (host: Host, { gameType }: PlayAvailable): Promise<string | undefined> =>
  interrupt(host, { rank: 'reward', in: ['LOBBY', 'GAME'] }, async (me) => {
    const state = await host.get(luckySpins).getState(me);
    return state === 'OPEN' ? me.show(LuckySpinPopup, { sceneTag: getSceneTag(gameType)!, gameType }) : state;
  });

/** After these milliseconds something comes again that couldn't be shown or played. Then it waits for the next login. */
const pauses = [5_000, 20_000, 60_000, 180_000];
/** With these answers it comes to its end. */
const ends = new Set(['PLAYED', 'CLOSED', 'OVER']);

/** What waits is shown one by one, as soon as the screen is free. One that fails or is declined holds up nobody. */
async function luckySpin(host: Host): Promise<void> {
  const service = host.get(luckySpins);
  service.subscribeForMessages(host);
  const attempts = new Map<string | object, number>();
  const comeAgain = (name: string | object, restore: () => void) => {
    const tried = attempts.get(name) ?? 0;
    attempts.set(name, tried + 1);
    const pause = pauses[tried];
    if (pause !== undefined) host.start((me) => me.next(at(clock.now() + pause)).then(restore));
  };
  for (;;) {
    const next = service.next();
    if (!next) {
      await host.next(service.arrived);
      continue;
    }
    const answer = await host.attempt('purchase' in next ? offer(host, next.purchase) : give(host, next.play));
    const { current: game, isBought } = service;
    service.messageProcessingCompleted();
    if (answer !== undefined && ends.has(answer)) continue;
    if (game) comeAgain(game.miniGameId, () => service.onPlayRestored(game));
    // Nobody is asked to pay twice.
    else if ('purchase' in next && !isBought) {
      const restore = () => service.onPurchaseRestored(next.purchase);
      if (answer === 'GAVE_WAY') restore();
      else comeAgain(next.purchase, restore);
    }
  }
}

export default feature({ always: [luckySpin, indication] });

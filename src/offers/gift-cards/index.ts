import { feature } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { menuItem } from '../../lobby/api.ts';
import { IDevice } from '../../net/device.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { parameterIn } from '../../shell/link.ts';
import { ExternalGiftCards } from './api.ts';
import { enterCode } from './code.ts';
import { GiftCardNotes, startMainFlow, startRecoveryFlow } from './redeem.ts';
import { buildExternalGiftCard, GiftCardServer } from './server.ts';

/** At each login: a card whose collecting was cut short on this device, and one that was paid elsewhere. */
async function recover(host: Host): Promise<void> {
  const collect = (code: string) => interrupt(host, { rank: 'recovery', in: ['LOBBY', 'GAME'] }, (me) => startRecoveryFlow(me, code));
  const cutShort = host.get(GiftCardNotes).PendingGiftCard;
  if (cutShort) await collect(cutShort);
  const { giftCardCode, source } = await host.ask(GiftCardServer.pending);
  const card = buildExternalGiftCard(giftCardCode, source);
  if (card) await collect(card.giftCardCode);
}

/** A card's link brings its code: `?giftcard=SUNNY-HARBOUR`. */
async function followLink(host: Host): Promise<void> {
  const code = parameterIn(host.scope.find(IDevice)?.link ?? '', 'giftcard');
  if (code) await interrupt(host, { rank: 'reward', isAsked: true }, (me) => startMainFlow(me, code));
}

export default feature({
  always: [
    answer(ExternalGiftCards, {
      redeem: async (host, { GiftCardCode: code, isRestoring }) =>
        void (await (isRestoring ? startRecoveryFlow : startMainFlow)(host, String(code))),
    }),
    (host) => menuItem(host, { id: 'giftCard', icon: 'gift', caption: 'giftCards_menu', open: enterCode }),
    recover,
    followLink,
  ],
});

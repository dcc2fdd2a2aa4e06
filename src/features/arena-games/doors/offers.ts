import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, holder, label, sceneView } from '../../../framework/views/view.ts';
import { PersonalOffers } from '../../../offers/personal-offers/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { paymentPageTypes, type TransactionSourceType } from '../../../runtime/server/kinds.ts';
import { buyButtonParts, usePaymentPagePurchase } from '../../../store/selling/api.ts';
import { doors, log } from './game.ts';

/** Offers tickets, and answers whether there was an offer. */
export async function showOffer(host: Host, transactionSourceType: TransactionSourceType, showImmediately: boolean): Promise<boolean> {
  const shown = await host.ask(PersonalOffers.triggerAndShow, { triggerType: 'DOORS_TICKETS', transactionSourceType, showImmediately });
  return shown.is !== 'notShown';
}

const PickALock = sceneView('DoorsGame/GameBoardVer2/scenePickALock.object', {
  ...buyButtonParts,
  icon: holder('benefitHolder'),
  caption: label('benefitTxt'),
});

/** Sells some tickets on the board itself. */
export async function addPickALock(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, PickALock, into);
  const { icon, caption } = view;
  into.visible = await usePaymentPagePurchase(host, {
    pageType: 'PICK_A_LOCK',
    source: 'DOORS_GAME',
    view: { ...view, sku: { icon, caption } },
    withCache: true,
    onDelivered: () => host.ask(doors.refreshTokens),
  });
  if (!into.visible) log.error(`No payment page of type "Pick A Lock" (${paymentPageTypes.PICK_A_LOCK})`);
}

import { hasFlag } from '../../framework/feature.ts';
import { IDevice } from '../../net/device.ts';
import { isServed, request, topic } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import type { Purchase } from '../billing/purchase.ts';
import type { PageOption } from '../pages/page.ts';

/** Only phones come back by a link. */
export const isOnPhone = (host: Host): boolean => host.get(IDevice).edition === 'mobile';
/** On such a device players may choose, even if that code is still on its way. */
export const mayChooseMethod = (host: Host): boolean =>
  isServed(host, ExternalPayments.chooseMethod) || (hasFlag(host, 'ExternalPayments') && isOnPhone(host));

export type ExternalPaymentOptionType = 'EXTERNAL' | 'GLIM_BUCKS' | 'NATIVE';

/** Paying on our own checkout page instead of in the device's store. `buy` asks all of this by itself. */
export const ExternalPayments = topic('GB.ExternalPayments', {
  /** Nothing when the player turns back. */
  chooseMethod: request<PageOption, { readonly type?: ExternalPaymentOptionType }>('ChoosePaymentMethod', { type: 'NATIVE' }),
  /** Sends the player to the page, and answers what has come of it. */
  checkout: request<{ productName: string; ticket: string }, Purchase | undefined>('ExternalCheckout'),
  /** Those that are paid and not acknowledged. */
  approved: request<void, readonly Purchase[] | 'OUT_OF_REACH'>('GetApprovedExternalPurchases', []),
  acknowledge: request<Purchase, boolean>('AcknowledgeExternalPurchase', false),
});

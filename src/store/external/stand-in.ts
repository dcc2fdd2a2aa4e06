import { newId } from '../../runtime/base/bytes.ts';
import { onlyFor } from '../../stand-in/flags.ts';
import { operators } from '../../stand-in/operators.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { signatureOf } from '../billing/receipts.stand-in.ts';
import { ExternalPaymentsServer } from './server.ts';

onlyFor('ExternalPayments', ({ level }) => level >= 20);

const icons = { external: 'ExternalPayments/site', glim_bucks: 'ExternalPayments/bucks', native: 'ExternalPayments/phone' };
operators({
  assets: {
    external_payments: Object.entries(icons).flatMap(([method, icon]) => [
      { name: `${method}_option_icon`, kind: 'IMAGE', data: icon } as const,
      { name: `${method}_option_text`, kind: 'TEXT', data: `external_method_${method}` } as const,
    ]),
  },
});

const checkoutsOf = keeps('checkouts', () => ({
  open: [] as { token: string; ticket: string }[],
  paid: [] as { token: string; productId: string; data: string }[],
}));
/** So many pages may be open at a time. */
const checkoutsKept = 10;

/** What the checkout page does when the player pays. Its token is good once, and for one ticket. */
export function payAtCheckout(
  player: Player,
  { appUserToken: token, correlationId, productId }: Readonly<Record<string, unknown>>,
): object {
  const { open, paid } = checkoutsOf(player);
  const place = open.findIndex((one) => one.token === token && one.ticket === correlationId);
  if (place < 0) refuse(403, 'This checkout is over.');
  open.splice(place, 1);
  const purchaseToken = newId();
  const data = JSON.stringify({
    orderId: `web-${purchaseToken}`,
    productId,
    purchaseToken,
    purchaseState: 0,
    developerPayload: correlationId,
  });
  paid.push({ token: purchaseToken, productId: String(productId), data });
  return {};
}

export const externalPaymentsStandIn = standIn(ExternalPaymentsServer, {
  userToken(player, { correlationId: ticket }) {
    const checkouts = checkoutsOf(player);
    checkouts.open = [...checkouts.open, { token: newId(), ticket }].slice(-checkoutsKept);
    return { signedUserToken: checkouts.open.at(-1)!.token };
  },
  approved(player) {
    const { paid } = checkoutsOf(player);
    const purchasesData = paid.map(({ data }) => data);
    return {
      responseCode: 0,
      skus: paid.map(({ productId }) => productId),
      purchasesData,
      purchasesDataSignatures: purchasesData.map(signatureOf),
    };
  },
  acknowledge(player, { purchaseToken }) {
    const checkouts = checkoutsOf(player);
    checkouts.paid = checkouts.paid.filter(({ token }) => token !== purchaseToken);
    return { responseCode: 0 };
  },
});

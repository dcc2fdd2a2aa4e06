/** The older requests about users, messages and gifts, with their fields filled in. Their features answer them in the stand-in. */

import { IDevice } from '../../net/device.ts';
import { identificationOf } from '../../net/platforms.ts';
import { IGameSession } from '../../net/session.ts';
import type { Host } from '../../runtime/host.ts';
import { safe } from '../../runtime/server.ts';
import { giftRefusals, GiftServer, IGNORABLE_ERROR_CODES, UserDetailServer, UserMessagesServer, UserServer } from './server.ts';

export { giftRefusals, GiftServer, UserDetailServer, UserMessagesServer, UserServer };
export { supportLogSettings, tryUpdateField } from './small-services.ts';

/**
 * Goes along as a field of the requests that declare it, so a refusal can come as an ordinary
 * answer with its code in the body.
 */
const okResponseOnError = true;

export const updateViewedInApp = (host: Host, id: string) => host.ask(UserMessagesServer.viewed, { id });
export const sendUserActionRequest = (host: Host, id: string, ctaId: string, actionId: string) =>
  host.ask(UserMessagesServer.userAction, { id, dynamicInAppData: { ctaId, actionId } });

/**
 * The identification is spread first, so the three fields named here win over any of the same name
 * in it.
 */
export const updateMobileUserInfo = (host: Host, supplierId: string, vendorId: string) =>
  host.ask(UserServer.updateMobileUserInfo, {
    ...identificationOf(host.get(IDevice)),
    guid: host.get(IDevice).footprint,
    supplier_id: supplierId,
    vendor_id: vendorId,
  });
export const getTodayReceivers = (host: Host) =>
  host.ask(UserServer.stats, {
    version: host.get(IDevice).version,
    client_type_id: host.get(IGameSession).clientType,
    okResponseOnError,
  });
export const setSettingsValueByName = (host: Host, name: string, enabled: boolean) =>
  host.ask(UserServer.setSettingsValue, { enabled, name, okResponseOnError });
export async function sendUserDetail(host: Host, details: object) {
  const { service, result } = await host.ask(UserDetailServer.sendUserDetail, { details });
  // Only 0 means valid and only -90 a wrong address; any other code becomes NONE, which is
  // therefore no sign of success.
  return { serviceMessage: service, result: result === -90 ? 'USER_EMAIL_WRONG' : result === 0 ? 'USER_DETAILS_VALID' : 'NONE' } as const;
}

export const collectCouponPromoCode = (host: Host, token: string) => host.ask(GiftServer.collect, { token, okResponseOnError });
/**
 * Ids 3 and 5 go out as "3,5". An empty list joins to an empty text, which becomes undefined, so
 * no ids are sent.
 */
export const getCardOptions = (host: Host, linkType: string, linkIds: readonly (string | number)[] = []) =>
  host.ask(GiftServer.types, { linkType, linkIds: linkIds.join(',') || undefined });
/**
 * Receivers travel as one comma-separated text, so an id must not contain a comma itself.
 */
export const sendGift = (host: Host, typeId: number, sender: { firstName: string; lastName: string }, receivers: readonly string[]) =>
  host.ask(GiftServer.send, {
    firstName: sender.firstName,
    lastName: sender.lastName,
    typeId,
    receiver: receivers.join(','),
    okResponseOnError,
  });
/**
 * Same request as for a coupon, but wrapped in `safe` with the codes of `giftRefusals`, so callers
 * have to look at `isSuccess` before they use the data.
 */
export const collectGift = (host: Host, token: string) =>
  host.ask(safe(GiftServer.collect, IGNORABLE_ERROR_CODES), { token, okResponseOnError });

/**
 * A refusal with one of the ignorable codes gives an empty list, which looks the same as having no
 * gifts.
 */
export async function getGifts(host: Host): Promise<unknown[]> {
  const answer = await host.ask(safe(GiftServer.list, IGNORABLE_ERROR_CODES));
  return answer.isSuccess ? answer.data.data : [];
}
export const collectAllGifts = (host: Host) => host.ask(safe(GiftServer.collectAll, IGNORABLE_ERROR_CODES), { okResponseOnError });

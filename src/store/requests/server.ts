import { anything, flag, int, list, maybe, must, num, text } from '../../runtime/record.ts';
import { post, server } from '../../runtime/server.ts';

/** The main server answers with HTTP 200 even when it says no. */
const okOnError = { okResponseOnError: flag };
const form = { isForm: true } as const;
const repeated = { isForm: true, isRepeatable: true } as const;

export const UserMessagesServer = server('stage_data:user_messages_server_path', {
  viewed: post('{id}/viewed', { id: must(text) }, anything, repeated),
  userAction: post('{id}/userAction', { id: must(text), dynamicInAppData: { ctaId: text, actionId: text } }, anything),
});

export const UserServer = server(
  'stage_data:main_server_path',
  {
    updateMobileUserInfo: post('user/updateMobileUserInfo.do', { guid: text, supplier_id: text, vendor_id: text }, anything, repeated),
    stats: post(
      'user/getUserStats.do',
      { version: text, client_type_id: int, ...okOnError },
      { millisToReset: num, dailyStats: list(anything) },
      { ...repeated, ids: 'mixed', withUserSnId: true },
    ),
    setSettingsValue: post(
      'user/setSettingsValue.do',
      { enabled: flag, name: must(text), ...okOnError },
      { giftUponPurchase: maybe({ enabled: flag, remainingCoolDownSec: int }) },
      { ...form, ids: 'camel' },
    ),
  },
  'MAIN',
);

/** It answers plainly, unlike the main server's other requests. */
export const UserDetailServer = server(
  'stage_data:main_server_path',
  {
    sendUserDetail: post(
      'user/sendUserDetail.do',
      { details: anything },
      { service: anything, result: int },
      { ...form, ids: 'underscore' },
    ),
  },
  'SIMPLE',
);

/** Gifts have their own forms; they read what comes here as `anything`. */
export const GiftServer = server(
  'stage_data:main_server_path',
  {
    collect: post('gifts/collectGift.do', { token: must(text), ...okOnError }, anything, { ...form, ids: 'camel' }),
    types: post('gifts/getGiftsTypes.do', { linkType: text, linkIds: maybe(text) }, anything, { ...form, ids: 'camel' }),
    list: post('gifts/getGifts.do', {}, { data: list(anything) }, { ...repeated, ids: 'both', withUserSnId: true }),
    send: post('gifts/sendGift.do', { firstName: text, lastName: text, typeId: int, receiver: text, ...okOnError }, anything, {
      ...form,
      ids: 'camel',
    }),
    collectAll: post('gifts/collectAllGifts.do', okOnError, anything, { ...repeated, ids: 'both' }),
  },
  'MAIN',
);

/** Why a gift is not given: it is too old, taken already, one too many for today, or somebody else's. */
export const giftRefusals = { EXPIRED: -30, USED: -31, LIMIT_EXCEEDED: -32, FOREIGN: -33 } as const;
export const IGNORABLE_ERROR_CODES: readonly number[] = Object.values(giftRefusals);

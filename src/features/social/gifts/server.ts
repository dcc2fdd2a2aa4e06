import { list, must, nameIn, text } from '../../../runtime/record.ts';
import { post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { couponGroups, GiftCoupon } from './coupons.ts';

/** Single gifts are collected and sent by the older requests of the store. */
export const GiftCouponServer = server(
  'stage_data:main_server_path',
  {
    create: post('gifts/createCoupon.do', { evidenceToken: must(text) }, GiftCoupon),
    // What is collected pays no second time, so a lost answer may be asked for again.
    collectGroup: post(
      'gifts/collectGroup.do',
      { groupId: must(nameIn(couponGroups)) },
      { collectedTokens: list(text), rewards: list(Sku) },
      { hasGuid: true },
    ),
  },
  'MAIN',
);

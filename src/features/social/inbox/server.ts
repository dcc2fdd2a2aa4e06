import { list, maybe, must, nameIn, num, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { bonusTypes } from '../../../runtime/server/kinds.ts';
import { Sku } from '../../../store/rewards/api.ts';

const bonusTypeId = nameIn(bonusTypes);

export const InboxServer = server('stage_data:inbox_service_path', {
  mascotGift: get('inbox/mascot-gift', {}, { gift: maybe({ bonusTypeId, skuUnits: list({ skuId: must(text), amount: num }) }) }),
  // It pays once a day, so a lost answer may be asked for again.
  collectMascotGift: post('inbox/mascot-gift/collect', {}, { bonusTypeId, rewards: list(Sku) }, { hasGuid: true }),
});

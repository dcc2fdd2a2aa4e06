import { type Field, flag, list, must, num, type Of, text } from '../../runtime/record.ts';
import { get, message, server } from '../../runtime/server.ts';
import { UserMessage } from '../../store/tiles/api.ts';

const displaySeconds: Field<number> = (raw, at) => (num(raw, at) > 0 ? num(raw, at) : 15);
const side: Field<'LEFT' | 'RIGHT'> = (raw) => (raw === 'LEFT' ? 'LEFT' : 'RIGHT');

export const ItemConfig = {
  inApp: must(UserMessage),
  /** Of a personal offer. */
  offerTemplateId: text,
  isTabItem: flag,
  isSideBanner: flag,
  showButton: flag,
  itemText: text,
  buttonText: text,
  bannerText: text,
  bannerDisplayType: side,
  bannerDisplayTimeSec: displaySeconds,
};
export type ItemConfig = Of<typeof ItemConfig>;

export const ItemsServer = server('stage_data:monetization_items_service_path', { items: get('items', {}, { items: list(ItemConfig) }) });
export const ItemsChanged = message('MONETIZATION_ITEMS_CHANGED', {});

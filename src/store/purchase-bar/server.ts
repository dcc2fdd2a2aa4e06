import { endsIn, flag, int, list, must, type Of } from '../../runtime/record.ts';
import { get, message, server } from '../../runtime/server.ts';
import { Sku } from '../rewards/sku.ts';

const State = { points: int, endsAt: endsIn, milestones: list({ points: must(int), isTimeLimited: flag, rewards: list(Sku) }) };
export type BarState = Of<typeof State>;

export const PurchaseBarServer = server('stage_data:purchase_bar_service_path', { state: get('state', {}, State) });
export const PurchaseBarUpdate = message('PURCHASE_BAR_UPDATE', { points: int });
export const PurchaseBarState = message('PURCHASE_BAR_STATE', State);

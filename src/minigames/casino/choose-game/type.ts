import { SkuId } from '../../../runtime/server/kinds.ts';

/** Which table the player takes their chips to. */
export const chooseGameType = 'choose-minigame';
/** What the choice may bring, in the order of its buttons. */
export const tableSkus: readonly string[] = [SkuId.ROULETTE, SkuId.SIC_BO, SkuId.BACCARAT];

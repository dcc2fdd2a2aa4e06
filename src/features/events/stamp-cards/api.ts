/** Stamps that come with purchases, on two cards. A full card is played as a mini game. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { request, topic } from '../../../runtime/bus.ts';
import type { PaymentPageType } from '../../../runtime/server/kinds.ts';
import type { Benefit } from '../../../store/pages/api.ts';

/** Whose stamps earn coins, and whose earn gems. */
export type StampBoardType = 'COINS' | 'GEMS';

export const StampCards = topic('GB.StampCards', {
  /** Shows in the holder what a purchase brings to the player's stamp card, for as long as the asker lives. */
  showProgression: request<{ holder: SceneNode; paymentPageType: PaymentPageType; benefits: readonly Benefit[] }>(
    'StampProgressionPanelRequest',
  ),
});

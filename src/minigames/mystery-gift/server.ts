import { flag, int, list, must, num, type Of, text } from '../../runtime/record.ts';
import { post, server } from '../../runtime/server.ts';

/** What one box held. */
const BoxOption = {
  /** From 0 to 2. */
  index: int,
  baseAmount: num,
  multiplier: num,
  /** Brings what is in the other boxes, too. */
  isJoker: flag,
};
export type BoxOption = Of<typeof BoxOption>;

export const MysteryGiftServer = server('stage_data:user_bonuses_service_path', {
  /** Opens the box and pays what it brings. The gift is gone then. */
  pick: post(
    'mysteryGift/pick',
    { bonusId: must(text), index: must(int) },
    { options: must(list(BoxOption)) },
    { hasGuid: true, timeoutMs: 20_000 },
  ),
});

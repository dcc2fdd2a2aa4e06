import { DiceBonus } from '../../../lobby/bottom-bar/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { stories } from '../../../stand-in/story.ts';
import { diceOf } from './stand-in.ts';

const opens = (host: Host) => host.ask(DiceBonus.play, { bonusTypeId: 'PIPVAULT' });
/** A booster makes every bonus one for the dice. */
const given = (player: Parameters<typeof diceOf>[0]) => grant(player, [item(SkuId.PIPVAULT, { durationSec: 7200 })]);

export default stories(
  { given, opens, sees: 'rollBtn' },
  {
    vault: {},
    rolled: { taps: ['rollBtn'], sees: 'wonDie', closes: ['collectBtn'] },
    'ruby die': { given: (player) => (diceOf(player).hasDeluxe = true), taps: ['rollBtn'], sees: 'collectBtn', closes: ['collectBtn'] },
  },
);

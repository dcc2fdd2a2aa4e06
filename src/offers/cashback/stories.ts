/*
 * Opens machine 585 with a regular cashback and, by variant, a running payback, a running golden
 * bonus or neither.
 */
import { openMachine } from '../../machine/api.ts';
import { clock } from '../../runtime/clock.ts';
import type { Player } from '../../stand-in/player.ts';
import { stories } from '../../stand-in/story.ts';
import { hours } from '../../stand-in/time.ts';
import { cashbacksOf } from './stand-in.ts';

/**
 * The end must lie ahead: settle pays out a balance whose time is over, and sets it back to zero.
 */
const running = (kind: 'PAYBACK' | 'GOLDEN_BONUS') => (player: Player) =>
  void Object.assign(cashbacksOf(player)[kind], { balance: 184_000, until: clock.now() + hours(1) });

export default stories(
  {
    machine: 585,
    given: (player) => void (cashbacksOf(player).REGULAR_CASHBACK.balance = 52_000),
    opens: openMachine,
    taps: ['cashbackBtn'],
    sees: 'tooltipBtn',
    warns: /tooltipBtn lies on/, // the bubble goes by itself
  },
  { payback: running('PAYBACK'), golden: running('GOLDEN_BONUS'), disabled: {} },
);

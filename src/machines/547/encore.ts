import { own, type Spin, type Trigger } from '../../machine/answer.ts';
import { int } from '../../runtime/record.ts';

const additional = own('corvaneAdditionalFreeSpins', { amount: int });

const moreFreeSpins: Trigger = {
  triggerId: 0,
  triggerType: 'COMBINATION',
  winType: 'FREE_SPINS',
  values: [1],
  targetId: 0,
  targetType: 'USER',
};

/** The audience may want more: a series gets further free spins without any scatter. */
export function withEncore(spin: Spin): Partial<Spin> {
  const { amount } = additional(spin);
  if (amount <= 0 || spin.was !== 'freeSpin') return {};
  return { triggers: [...spin.triggers, moreFreeSpins], freeSpins: { ...spin.freeSpins, won: Math.max(amount, spin.freeSpins.won) } };
}

import { type Test, triggered } from '../../machine/answer.ts';
import { meter } from '../../machine/kit/meter.ts';
import { progressiveState } from '../../machine/progressive.ts';

export const paw = 14;

/** The footprints of a series are seen when it begins or ends, not after each of its spins. */
export const showsProgress: Test = (spin) => {
  if (!progressiveState(spin, 0)) return false;
  if (spin.was === 'start') return true;
  const beginsRespins = spin.next === 'respin' && spin.was !== 'respin';
  const endsFreeSpins = spin.next === 'spin' && (spin.was === 'freeSpin' || (spin.was === 'respin' && spin.freeSpins.total > 0));
  const isOutside = spin.next !== 'respin' && spin.was !== 'respin';
  return (beginsRespins || endsFreeSpins || isOutside) && triggered('CHANGED_PROGRESS')(spin);
};

const steps = meter({ name: 'trail', perBet: true, icons: [paw], prizes: { 24: { bonus: 'digging' } }, moveMs: 400 });

/** Footprints lead to the place where the puppies have buried their bones. */
export const trail: typeof steps = {
  ...steps,
  afterReelsStop: (m) => showsProgress(m.spin) && steps.afterReelsStop,
  brings: { ...steps.brings, pictures: { [paw]: '448-paw' } },
};

import { own, type Spin } from '../../machine/answer.ts';
import { num } from '../../runtime/record.ts';

const multiplierEntry = own('multiplier', { value: num });

/** The blue flashes on the reels, and by how much they multiply the photos together. */
export function multiplierOf(spin: Spin) {
  const multiplierValue = multiplierEntry(spin).value;
  const multiplierIconValues = spin.values.filter(({ type }) => type === 'blueMultiplier');
  return { isEnabled: multiplierValue > 0, multiplierValue, multiplierIconValues };
}

/** For the coin grab, which pays everything so many times. */
export const factorOf = (spin: Spin): number => Math.max(1, multiplierOf(spin).multiplierValue);

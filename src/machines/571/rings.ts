import { own, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, set } from '../../machine/screen.ts';
import { int } from '../../runtime/record.ts';

/** Each kind of free spins feeds the toad with one symbol or two. */
export const rings = [
  { spins: 10, icons: [2, 3] },
  { spins: 10, icons: [3, 6] },
  { spins: 10, icons: [6] },
] as const;
export const largest = 4;
const levelIn = own('characterLevel', int);

/** It has grown once more than its level says. */
export const sizeAt = (level: number): number => level + 1;
export function characterSize(spin: Spin) {
  const [size, oldSize] = [sizeAt(levelIn(spin)), sizeAt(levelIn(spin.before))];
  return { size, oldSize, isUpdated: size !== oldSize };
}

const indicator = 'icon_indicator';
/** The symbols of the running mode: one or two. */
export const showIndicator = (icons: readonly number[] = []) => {
  const [left, right] = icons;
  if (icons.length === 1) return [set(indicator, `icon_${left}`)];
  if (icons.length !== 2) return [];
  return [set(indicator, 'two_icons'), set('two_icons_states_left', `icon_${left}`), set('two_icons_states_right', `icon_${right}`)];
};

const character = 'character';
const enter = (spin: Spin) => [showIndicator(rings[spin.freeSpins.mode]?.icons), set(character, `size_${characterSize(spin).size}`)];

export const toad = feature({
  play: {
    freeSpinsBegin: enter,
    freeSpinsRestore: enter,
    afterReelsStop: (spin) => {
      const { size, isUpdated } = characterSize(spin);
      return spin.was === 'freeSpin' && isUpdated && play(character, `grow_${size}`);
    },
    freeSpinsEnd: () => [set(indicator, 'none'), set(character, 'size_1')],
  },
});

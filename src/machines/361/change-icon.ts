import { keyOf, type Spin, type Test } from '../../machine/answer.ts';
import { changes, undoChanges } from '../../machine/kit/wilds.ts';
import { feature } from '../../machine/machine.ts';
import { add, move, play, remove, replaceIcon, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import type { Step } from '../../runtime/steps.ts';

export const geckoScene = 'slot/changeIcon/gecko.object';
export const hasChangeIconFeature: Test = (spin) => changes(spin).length > 0;

/** It runs from symbol to symbol, and each takes the new colour under its feet. */
const run = (spin: Spin): Step<Slot> => {
  const found = changes(spin);
  const way = found.toSorted((a, b) => a.position.field - b.position.field || a.position.reel - b.position.reel);
  return [
    spin.was !== 'freeSpin' && play('gecko', 'wake'),
    add(geckoScene, { as: 'runner', on: keyOf(way[0]!.position), holder: `animIcon_holder_${way[0]!.position.field}` }),
    play('runner', 'show'),
    way.map(({ position, toIcon }) => [move('runner', keyOf(position), 200), play('runner', 'change'), replaceIcon(position, toIcon)]),
    play('runner', 'hide'),
    remove('runner'),
    spin.was !== 'freeSpin' && set('gecko', 'sleep'),
  ];
};

export const changeIcon = feature({
  play: {
    afterReelsStop: (spin) => hasChangeIconFeature(spin) && run(spin),
    // Its place on the frame has gone for as long as two fields turn.
    freeSpinsBegin: () => set('gecko', 'away'),
    freeSpinsRestore: () => set('gecko', 'away'),
    freeSpinsEnd: () => set('gecko', 'sleep'),
  },
  brings: { stops: [undoChanges] },
});

import { cells, keyOf } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, set } from '../../machine/screen.ts';
import { lines } from '../../machine/steps/win-lines.ts';
import { par } from '../../runtime/steps.ts';

export const [route, wild] = ['reSpin', 0];

/** Two wilds stay where they are, and all else spins once more. */
export const wildRespin = feature({
  when: (spin) => spin.route.next === route || spin.route.current === route,
  model: (spin) => cells(spin, wild).map((cell) => `heldWild_${keyOf(cell)}`),
  play: {
    respinsBegin: (wilds) => [lines.clear, par(...wilds.map((each) => play(each, 'hold')), play('respinSign', 'show'))],
    respinsRestore: (wilds) => [wilds.map((each) => set(each, 'hold')), set('respinSign', 'show')],
    respinsEnd: (wilds) => [wilds.map((each) => set(each, 'default')), set('respinSign', 'hide')],
  },
});

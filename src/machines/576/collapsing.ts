import { own, type Spin } from '../../machine/answer.ts';
import { collapse } from '../../machine/kit/collapse.ts';
import { feature } from '../../machine/machine.ts';
import { at } from '../../machine/phases.ts';
import { play, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { int } from '../../runtime/record.ts';
import { par, type Step } from '../../runtime/steps.ts';

export const crumbleScene = 'slot/collapse/crumble.object';

/** For what the reels show first, and after one fall, two falls, three and more. */
export const multipliers = [1, 2, 3, 5] as const;
const fallsIn = own('collapse', { falls: int });
export const levelAfter = (falls: number): number => Math.min(falls, multipliers.length - 1);
const levelOf = (spin: Spin) => levelAfter(fallsIn(spin).falls);

const crater = 'crater';
const write = (level: number) => setText('txt_multiplier', `×${multipliers[level]}`);
const rest = () => [write(0), set(crater, 'level_0')];

/** No reel turns: what has won is gone, and the rest tumbles down. */
const fall: Step<Slot> = [
  ({ spin }) => {
    const level = levelOf(spin);
    const rise = level > levelOf(spin.before!) && [write(level), play(crater, `rise_${level}`)];
    return par(collapse(spin, crumbleScene, 'crumble'), rise);
  },
  at('afterReelsStop'),
];

export const collapsing = feature({
  play: {},
  brings: {
    sounds: { crumble: '576/crumble' },
    flow: { RESPINS_TO_MAKE_REQUEST: [], MAKE_REQUEST_TO_STOP_RESPINS: fall, MAKE_REQUEST_TO_END_RESPINS: fall },
  },
});

export const multiplier = feature({
  play: {
    init: rest,
    respinsRestore: (spin: Spin) => [write(levelOf(spin)), set(crater, `level_${levelOf(spin)}`)],
    duringWinLines: (spin) => spin.win > 0 && levelOf(spin) > 0 && play(crater, 'erupt'),
    beforeReelsStart: rest,
    idle: rest,
  },
});

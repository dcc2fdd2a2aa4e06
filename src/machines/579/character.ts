import { inMode } from '../../machine/kit/detectors.ts';
import { idles, type Move, stopsIdling } from '../../machine/kit/idling.ts';
import { feature } from '../../machine/machine.ts';
import { play, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { Random } from '../../runtime/random.ts';
import type { Step } from '../../runtime/steps.ts';

export const [character, wear] = ['character', 'wear'] as const;
/** Of the free spins with a multiplier. */
export const superMode = 1;

/** What the dog does by itself, in any order. While spins follow one another, it only wags its tail. */
const idleStateNames: readonly Move[] = [
  { state: 'idle_sniff', ms: 2200 },
  { state: 'idle_scratch', ms: 1900 },
  { state: 'idle_howl', ms: 2100 },
];
const simpleIdle: Move = { state: 'idle_wag', ms: 1800 };
const random = new Random(); // only for looks

function nextIdle(isBusy: () => boolean, chance = random): () => Move {
  let queue: Move[] = [];
  return () => {
    if (isBusy()) return simpleIdle;
    if (!queue.length) queue = chance.shuffle(idleStateNames);
    return queue.shift()!;
  };
}

const idle: Step<Slot> = (m) =>
  idles(
    character,
    nextIdle(() => m.auto || m.spin.next === 'freeSpin'),
  );

/** Something that it does for the machine, then it goes on idling. */
export const characterActs = (state: string): Step<Slot> => [stopsIdling(character), play(character, state), idle];

export const fireDog = feature({
  play: {
    init: (spin) => [set(wear, inMode(superMode)(spin) ? 'helmet' : 'none'), idle],
    duringWinLines: (spin) => spin.win >= 5 * spin.bet && characterActs('greatWin'),
    freeSpinsBegin: (spin) => spin.freeSpins.first && [set(wear, inMode(superMode)(spin) ? 'helmet' : 'none'), characterActs('freeSpins')],
    freeSpinsEnd: () => set(wear, 'none'),
    idle: () => idle,
  },
});

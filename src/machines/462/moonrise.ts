import { cells, type Spin } from '../../machine/answer.ts';
import { pickFrom } from '../../machine/kit/pick-bonus.ts';
import { feature } from '../../machine/machine.ts';
import { progressive } from '../../machine/progressive.ts';
import { add, musicVolume, play, remove, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { type Step, wait } from '../../runtime/steps.ts';

export const scatter = 14;
const scattersNeeded = 3;
export const spinsToWin = { least: 6, most: 15 } as const;

export const scene = 'slot/popups/freespinsGame/scene.object';
export const rollingScene = 'slot/popups/rollingNumbers/scene.object';

const isScatterGameTriggered = (spin: Spin) => cells(spin, scatter).length >= scattersNeeded;
/** A full bar that the machine is opened with has had its game. */
const isProgressFinish = (spin: Spin) => {
  const { isFilled, isJustFinished } = progressive(spin, 0);
  return spin.was !== 'start' && (isFilled || isJustFinished);
};
/** The moon is about to rise. */
export const leadsToMoonrise = (spin: Spin): boolean => spin.next === 'bonus' || isProgressFinish(spin) || isScatterGameTriggered(spin);

/** The night falls silent, and the wolf lifts its head. */
export const howl = feature({
  when: leadsToMoonrise,
  play: { afterWinLines: () => [musicVolume('silent'), play('wolf', 'howl'), musicVolume('high')] },
});

/** A text shows one random number after the other, for as long as its scene is there. */
export const rollingNumbers =
  (inScene: string, node: string, least: number, most: number, stepMs = 40): Step<Slot> =>
  ({ screen }) => {
    let [elapsed, nextChange] = [0, stepMs];
    const isThere = () => screen.added.includes(inScene);
    return {
      tick: (ms) => {
        if (!isThere()) return true;
        if (ms < Infinity) elapsed += ms;
        if (elapsed >= nextChange) {
          nextChange = elapsed + stepMs;
          screen.text(`${inScene}.${node}`, String(Math.round(least + Math.random() * (most - least))));
        }
        return false;
      },
    };
  };

const roll: Step<Slot> = [
  add(rollingScene, { holder: `${scene}.number` }),
  (m) => m.beside('rolling', rollingNumbers(rollingScene, 'txt_number', spinsToWin.least, spinsToWin.most)),
];

/** Numbers roll over the moon. A tap stops them at the number of free spins. */
export const moonrise = feature({
  when: ({ next }) => next === 'bonus',
  play: {
    bonus: () =>
      pickFrom(scene, [`${scene}.item_0`], {
        meanwhile: roll,
        reveal: () => [
          remove(rollingScene),
          ({ spin }) => setText(`${scene}.txt_freeSpins`, spin.freeSpins.won),
          play(`${scene}.item_0`, 'rise'),
          wait(900),
        ],
      }),
  },
  brings: { miniGame: 'moonrise' },
});

import { cells, keyOf, type Spin } from '../../machine/answer.ts';
import { captions } from '../../machine/kit/marks.ts';
import { feature } from '../../machine/machine.ts';
import { changeBeneath, play, playSound, reelReaches, reelStands, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step, until, wait } from '../../runtime/steps.ts';

export const [greenScatter, blueScatter, redScatter, goldScatter] = [1, 12, 13, 14];
export const colouredScatters = [greenScatter, blueScatter, redScatter];
export const goldenScene = 'slot/scatterIcons/golden.object';

/** The scatters on the reels with what is written on them: coins, or the name of a jackpot. */
export function scatterIconsOf(spin: Spin) {
  const valuesOn = (icon: number) =>
    cells(spin, icon).flatMap((cell) => spin.values.find(({ position }) => position === keyOf(cell)) ?? []);
  const redScatterIcons = valuesOn(redScatter);
  return {
    greenScatterIcons: valuesOn(greenScatter),
    blueScatterIcons: valuesOn(blueScatter),
    redScatterIcons,
    jackpotIcons: redScatterIcons.filter(({ type }) => type === 'jackpot'),
    /** Scatters that have won free spins turn golden. */
    transitionReplacements: spin.freeSpins.won > 0 && spin.was !== 'bonus' ? cells(spin, ...colouredScatters) : [],
  };
}

const channelOf = (reel: number) => `twinkle_${reel}`;

/** They are heard as their reel comes down. When it stands, they twinkle while the machine goes on. */
const twinkle = (spin: Spin, m: Slot): Step<Slot> =>
  par(
    ...spin.reels.map((_, reel) => {
      const found = cells(spin, ...colouredScatters).filter((cell) => cell.reel === reel);
      return (
        found.length > 0 && [
          reelReaches('bouncing', found[0]!),
          playSound(`scatter_landing_${Math.min(reel, 2)}`),
          reelStands(found[0]!),
          () =>
            m.beside(channelOf(reel), [
              par(...found.map((cell) => play(keyOf(cell), 'land'))),
              found.map((cell) => set(keyOf(cell), 'default')),
            ]),
        ]
      );
    }),
  );

const turnGolden = (spin: Spin): Step<Slot> => {
  const replaced = scatterIconsOf(spin).transitionReplacements;
  return (
    replaced.length > 0 && [
      par(
        ...replaced.map((cell, i) => [
          wait(140 * i),
          changeBeneath({ scene: goldenScene, before: 'flash', after: 'fade' }, cell, goldScatter),
        ]),
      ),
      wait(300),
    ]
  );
};

export const scatterIcons = feature({
  play: {
    replaceToGolden: turnGolden,
    waitTwink: () => until((m: Slot) => !m.spin.reels.some((_, reel) => m.channels.isPlaying(channelOf(reel)))),
    duringReelsStop: twinkle,
  },
  takes: [blueScatter, redScatter, goldScatter],
  brings: {
    scatterIcons: [blueScatter, redScatter],
    pictures: {
      [greenScatter]: 'green-scatter',
      [blueScatter]: 'blue-scatter',
      [redScatter]: 'red-scatter',
      [goldScatter]: 'gold-scatter',
    },
    marks: { scatterValues: captions({ icons: colouredScatters }) },
    sounds: { scatter_landing_0: 'scatter-1', scatter_landing_1: 'scatter-2', scatter_landing_2: 'scatter-3' },
  },
});

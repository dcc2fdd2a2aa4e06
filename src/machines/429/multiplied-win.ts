import { own } from '../../machine/answer.ts';
import { celebration } from '../../machine/kit/celebration.ts';
import { feature } from '../../machine/machine.ts';
import { set, text } from '../../machine/screen.ts';
import { int, num } from '../../runtime/record.ts';
import { commas } from '../../runtime/words.ts';
import { rounds } from './podium.ts';

/** Each multiplier has a scene in its own metal. One that the machine doesn't know looks like the lowest. */
export const sceneFor = (multiplier: number) => {
  const { multiplier: known } = rounds.find((round) => round.multiplier === multiplier) ?? rounds[0];
  return `slot/popups/multiplierWin/win${known}.object`;
};
export const touchOverlay = 'touch_overlay';

/** What the lines of the series were worth before it multiplied them. */
const poolIn = own('multipliedWin', { prizePool: num, multiplier: int });

export const getFormulaText = (multiplier: number, prizePool: number): string =>
  `${commas(prizePool)} × ${multiplier} = ${commas(multiplier * prizePool)}`;

/** Free spins end with what they have multiplied. It waits until the player touches the screen anywhere. */
export const multipliedWin = feature({
  model: poolIn,
  play: {
    freeSpinsEnd: ({ prizePool, multiplier }) => {
      const scene = sceneFor(multiplier);
      return (
        prizePool > 0 &&
        celebration(scene, prizePool * multiplier, {
          button: touchOverlay,
          opened: [
            text(`${scene}.txt_formula`, getFormulaText(multiplier, prizePool)),
            multiplier > 0 && set(`${scene}.multipliers`, `multiplier_${multiplier}`),
          ],
        })
      );
    },
  },
});

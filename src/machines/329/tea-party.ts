import { areaOf, cells, inFreeSpin, type Spin } from '../../machine/answer.ts';
import { reelMode } from '../../machine/entries.ts';
import { columnsIn } from '../../machine/kit/detectors.ts';
import { mysteryIcons } from '../../machine/kit/mystery-icons.ts';
import { pickBonus } from '../../machine/kit/pick-bonus.ts';
import { feature, wildsOf } from '../../machine/machine.ts';
import { topMostHolder } from '../../machine/presentation.ts';
import { onReels, playOnce, playSound, stopSound, type Texts } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { minigameIdIn } from '../../machine/wire/records.ts';
import { type Step, wait } from '../../runtime/steps.ts';

export const cover = 12;
export const [bigVideo, bigIconScene, coverScene] = [
  'slot/bigVideo/scene.object',
  'slot/bigIcon/scene.object',
  'slot/popups/MisteryIcon/scene.object',
] as const;
export const name = 'trolley';
export const cakes = [6, 8, 10, 12, 15] as const;

const covers = mysteryIcons({ icon: cover, during: ['freeSpin'], scene: coverScene });
const coversIn = ({ changes }: Spin) => changes.filter(({ by, fromIcon }) => by === 'mysteryIcon' && fromIcon === cover);

/** In front of the reels, and gone when it has been shown. */
const shown = (scene: string, spin: Spin, texts: Texts = {}): Step<Slot> =>
  playOnce(scene, 'show', { on: areaOf(columnsIn(spin).flat()), holder: topMostHolder, texts });

export const bigIconState = (icon: number) => `icon_${icon}`;

/** Tea is poured when a wild is there, then all covers are lifted. */
const decode =
  (isBigSimpleIcon: boolean) =>
  (spin: Spin, { machine }: Slot): Step<Slot> => {
    const [first] = coversIn(spin);
    const hasWild = cells(spin, ...wildsOf(machine)).length > 0;
    return (
      first && [
        hasWild && shown(bigVideo, spin),
        covers.afterReelsStop,
        isBigSimpleIcon && shown(bigIconScene, spin, { icon: { state: bigIconState(first.toIcon) } }),
      ]
    );
  };

/** Covers lie on the table in free spins. `isBigSimpleIcon`: what was beneath them is also shown large. */
export const teaTime = (isBigSimpleIcon: boolean) => ({
  ...covers,
  ...feature({ when: inFreeSpin, play: { afterReelsStop: decode(isBigSimpleIcon) } }),
});

/** The music of the free spins begins only when the reels have gathered speed. */
export const teaMusic = feature({
  play: {
    init: () =>
      onReels(
        'AllReelsAccelerated',
        () =>
          ({ entries }) =>
            entries.get(reelMode) === 'freeSpins' && playSound('tea_music'),
      ),
    freeSpinsEnd: () => stopSound('tea_music'),
  },
});

const pick = pickBonus({ name, asPrize: true, onlyNumber: true, prizes: cakes.map((freeSpins) => ({ freeSpins })) });

const chosenAlreadyMs = 300; // the free spins would begin while the eye is still on the scatters

/** Three scatters bring the trolley, from which the player takes a cake. For more of them the waiter has chosen already. */
export const trolley = {
  ...pick,
  bonus: ({ spin }: Slot): Step<Slot> => (minigameIdIn(spin) === 1 ? pick.bonus : spin.next === 'bonus' && wait(chosenAlreadyMs)),
};

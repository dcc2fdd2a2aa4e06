import { type Grid, own, type Spin } from '../../machine/answer.ts';
import { swapped } from '../../machine/kit/strips.ts';
import { feature } from '../../machine/machine.ts';
import { add, musicVolume, play, remove } from '../../machine/screen.ts';
import { flag } from '../../runtime/record.ts';

/** In a special spin, the icons of each list become the icon that is its place. */
const specialSpinIcons: Grid = [[], [], [8, 9], [10, 11]];
type Mapping = Readonly<Record<number, number>>;

/** What icons become on each reel: on all, or only on those that are named. An icon in two lists belongs to the later one. */
export const specialMappings = (reelCount: number, reels?: readonly number[], lists: Grid = specialSpinIcons): Mapping[] => {
  const mapping = Object.fromEntries(lists.flatMap((icons, into) => icons.map((icon) => [icon, into])));
  return Array.from({ length: reelCount }, (_, reel) => (reels?.includes(reel) === false ? {} : mapping));
};

const told = own('specialSpin', { isNext: flag, isNow: flag });
/** Free spins come first. */
export const isSpecialNext = (spin: Spin): boolean => told(spin).isNext && spin.next === 'spin';

export const scene = 'slot/popups/specialSpin/scene.object';
const [everywhere] = specialMappings(1);

/** The ground shakes, the music makes way, and nothing but good symbols is left on the reels. */
export const specialSpin = feature({
  model: (spin) => ({ isNext: isSpecialNext(spin), isNow: told(spin).isNow }),
  play: {
    beforeReelsStart: ({ isNext }) => isNext && [musicVolume('low'), add(scene), play(scene, 'show')],
    afterReelsStop: ({ isNow }) => isNow && [play(scene, 'end'), remove(scene), musicVolume('high')],
    idle: () => [remove(scene), musicVolume('high')],
  },
  brings: { strips: [swapped(everywhere!, { when: isSpecialNext })] },
});

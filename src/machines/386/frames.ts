import { type Grid, keyOf, type Spin } from '../../machine/answer.ts';
import { swap } from '../../machine/kit/stops.ts';
import { feature } from '../../machine/machine.ts';
import { play, playSound, replaceIcon, set } from '../../machine/screen.ts';
import { locked } from '../../machine/steps/panel.ts';
import { par } from '../../runtime/steps.ts';

export const [giraffe, elephant, frameReel, rows] = [2, 16, 4, 3] as const;

/** What stands in a frame, from the top: a giraffe or an elephant in each row. One without an elephant is none. */
const combinations = ['GE', 'EG', 'EE', 'GGE', 'GEG', 'EGG', 'GEE', 'EGE', 'EEG', 'EEE'] as const;
/** By the icon that takes the place of the single ones. */
export const framesByIcon: ReadonlyMap<number, string> = new Map(combinations.map((who, i) => [20 + i, who]));

const digits = ['-', 'G', 'E'];
export const ternarySystemConvert = (digits: readonly number[]): number => digits.reduce((code, digit) => 3 * code + digit, 0);

/** For each code of the frame reel the icon of its frame, or -1: the neighbours must stand one above the other. */
export const frameCombinations: readonly number[] = Array.from({ length: 3 ** rows }, (_, code) => {
  const who = Array.from({ length: rows }, (_, row) => digits[Math.floor(code / 3 ** (rows - 1 - row)) % 3]!).join('');
  return [...framesByIcon].find(([, frame]) => who.replace(/^-+|-+$/g, '') === frame)?.[0] ?? -1;
});

export function getFrameIconIndex(viewReels: Grid, first: number = elephant, second: number = giraffe): number {
  const code = ternarySystemConvert((viewReels[frameReel] ?? []).map((icon) => (icon === first ? 2 : icon === second ? 1 : 0)));
  return frameCombinations[code] ?? -1;
}

/** The rows whose icons a frame replaces. */
export function framed({ reels, playing }: Pick<Spin, 'reels' | 'playing'>) {
  const icon = getFrameIconIndex(reels);
  const isIn = (each: number) => icon !== -1 && (each === elephant || each === giraffe);
  const cells = (reels[frameReel] ?? []).flatMap((each, line) => (isIn(each) ? { field: playing[0]!, reel: frameReel, line } : []));
  return { icon, cells };
}

const movedIn = (spin: Spin) => ({ [giraffe]: framed(spin).icon, [elephant]: framed(spin).icon });

/** Elephants and giraffes that meet on the last reel move into one frame. */
export const frames = feature({
  model: framed,
  play: {
    afterReelsStop: ({ icon, cells }) =>
      cells.length > 0 &&
      locked(
        cells.map((cell) => replaceIcon(cell, icon)),
        playSound('frame_closes'),
        par(...cells.slice(0, 1).map((cell) => play(keyOf(cell), 'land'))),
        cells.map((cell) => set(keyOf(cell), 'default')),
      ),
  },
  takes: [elephant, ...framesByIcon.keys()],
  brings: { opening: [swap(movedIn, { cells: (spin) => framed(spin).cells })], sounds: { frame_closes: 'scatter-3' } },
});

import { cellOf, own, type Spin } from '../../machine/answer.ts';
import { grabGoesOn, inGrab } from '../../machine/kit/coin-grab-model.ts';
import { coinsOf } from '../../machine/kit/coins.ts';
import { rotated } from '../../machine/kit/strips.ts';
import { aboveCoins } from '../../machine/kit/teasers.ts';
import { feature } from '../../machine/machine.ts';
import type { StripRule } from '../../machine/presentation.ts';
import { play, playOnce, reelStands, setValue } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { range } from '../../runtime/numbers.ts';
import { int } from '../../runtime/record.ts';
import { par, type Step } from '../../runtime/steps.ts';

export const reelCount = 15;
/** The bear that respins hold, and what it is on the higher shelves. */
export const bears = [3, 4, 5] as const;
export const levels = [1, 2, 3] as const;
export const twinkScene = 'slot/coinGrab/twink.object';

const mode = own('featureMode', { coinGrabModeId: int });

/** The shelf that the respins have reached; 0 outside of them. */
export const levelIn = (spin: Spin | undefined): number =>
  spin && (inGrab(spin) || grabGoesOn(spin)) ? Math.min(Math.max(1, mode(spin).coinGrabModeId), levels.length) : 0;

const teddy = 2;
const strip = [2, 9, 13, 3, 11, 6, 16, 10, 3, 14, 12, 2, 15, 9, 3, 16, 11, 13, 6, 14, 10, 3, 15, 12];

/** What runs past on a reel: the same strip, begun anywhere. On a higher shelf it has more precious icons. */
export const fakeStrip = (random: Parameters<typeof rotated>[1], level = 0, trigger: number = bears[0]): number[] => {
  const upgraded: Readonly<Record<number, number>> = level > 1 ? { [teddy]: level + 5, [trigger]: level + 2 } : {};
  return rotated(strip, random).map((icon) => upgraded[icon] ?? icon);
};
export const fakeStrips: StripRule = (_, spin, random) => range(reelCount).map(() => fakeStrip(random, levelIn(spin)));

/** Where coins lie by now and lay before. One on a reel that had one already is never new. */
export function stickyIcons(data: { readonly now: readonly string[]; readonly before: readonly string[] } | undefined, all = false) {
  const { now, before } = data ?? { now: [], before: [] };
  const newStickyIcons = all ? [...now] : now.filter((cell) => !before.includes(cell));
  return { isEnabled: newStickyIcons.length > 0, newStickyIcons, allStickyIcons: [...now] };
}
const held = (spin: Spin | undefined) => coinsOf(spin).map(({ position }) => position);

/** Each new bear twinkles as soon as its reel stands. */
export const twinklingBears = feature({
  model: (spin) => stickyIcons({ now: held(spin), before: held(spin.before) }),
  play: {
    duringReelsStop: ({ newStickyIcons }) =>
      par(...newStickyIcons.map((cell) => [reelStands(cellOf(cell)), playOnce(twinkScene, 'show', { on: cell, holder: aboveCoins() })])),
  },
});

const indicator = 'cg_indicator';
const init = (level: number): Step<Slot> => play(indicator, `static_${level}`);
const update = (level: number, deactivate: boolean): Step<Slot> => [
  setValue(indicator, { order: 100 }),
  play(indicator, deactivate ? `deactivation_${level + 1}` : `activation_${level}`),
];

/** Tells the shelf beside the reels. */
export const shelves = feature({
  play: {
    respinsBegin: (spin: Spin) => range(levelIn(spin)).map((below) => update(below + 1, false)),
    respinsRestore: (spin) => init(levelIn(spin)),
    beforeWinLines: (spin) => {
      const [before, now] = [levelIn(spin.before), levelIn(spin)];
      return spin.was === 'respin' && now > before && range(now - before).map((more) => update(before + more + 1, false));
    },
    respinsEnd: (spin) =>
      range(levelIn(spin))
        .reverse()
        .map((below) => update(below, true)),
  },
});

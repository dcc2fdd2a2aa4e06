import { own, type Spin } from '../../machine/answer.ts';
import { collapse } from '../../machine/kit/collapse.ts';
import { feature } from '../../machine/machine.ts';
import { at } from '../../machine/phases.ts';
import { hold, play, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { reels } from '../../machine/steps/reels.ts';
import { sound } from '../../machine/steps/sounds.ts';
import { lines } from '../../machine/steps/win-lines.ts';
import { isCollapsing } from '../../machine/wire/records.ts';
import { num } from '../../runtime/record.ts';
import type { Step } from '../../runtime/steps.ts';
import { excludedReels } from './icon-ids.ts';

export const burstScene = 'slot/collapse/burst.object';

/** The icons that have won are about to burst: no reel turns. Not every server says so in so many words. */
const collapses = (spin: Spin): boolean => isCollapsing(spin) || (spin.lines.length > 0 && !excludedReels(spin).length);
const collapsingWin = own('collapsingWinAmount', num);

/** All that the falling icons have won since the reels stood. */
export const winOf = (spin: Spin): number => Math.max(spin.win, collapsingWin(spin));

/** A respin in which every reel turns costs the bet, so it waits for the player. To the server it still is a respin. */
export const paidRespin = (spin: Spin): Partial<Spin> =>
  spin.next === 'respin' && !collapses(spin) && !excludedReels(spin).length ? { next: 'spin' } : {};

const heldCells = (spin: Spin) => excludedReels(spin).flatMap((reel) => spin.reels[reel]!.map((_, line) => ({ reel, line })));

/** A meteor has struck: its reel stays, and all others turn once more. */
const turnOthers: Step<Slot> = [
  lines.clear,
  play('bonus_respins', 'show'),
  ({ spin }) => hold(heldCells(spin)),
  sound.spin,
  at('beforeReelsStart'),
  reels.start,
];

const arrive: Step<Slot> = [
  ({ spin }) => (spin.before && collapses(spin.before) ? collapse(spin, burstScene, 'burst') : [at('beforeReelsStop'), reels.stop]),
  at('afterReelsStop'),
];

export const impacts = feature({
  play: {
    respinsRestore: (spin) => excludedReels(spin).length > 0 && set('bonus_respins', 'show'),
    afterReelsStop: () => set('bonus_respins', 'hide'),
  },
  brings: {
    converters: [paidRespin],
    sounds: { burst: 'scatter-1' },
    flow: {
      RESPINS_TO_MAKE_REQUEST: ({ spin }) => (collapses(spin) ? at('beforeReelsStart') : turnOthers),
      MAKE_REQUEST_TO_STOP_RESPINS: arrive,
      MAKE_REQUEST_TO_END_RESPINS: arrive,
    },
  },
});

import { type Cell, type Grid, keyOf } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, reelReaches, set } from '../../machine/screen.ts';
import { par } from '../../runtime/steps.ts';

export const fossil = 12;
const wholeReel = 3;
export const tiers = { mini: 10, major: 60, grand: 1000 } as const;
/** So many reels full of fossils win the first jackpot, and each one more the next. */
export const fewestReels = 3;

/** The fossils of each reel that shows exactly three of them. */
export const anticipationIcons = (reels: Grid): Cell[][] =>
  reels.flatMap((lines, reel) => {
    const found = lines.flatMap((icon, line) => (icon === fossil ? { reel, line } : []));
    return found.length === wholeReel ? [found] : [];
  });

const lamp = (reel: number) => `fossil_reel_${reel}`;

/** Full reels light their lamp, and the plate of the jackpot that is in reach. */
export const additionalIndication = feature({
  model: ({ reels }) => anticipationIcons(reels),
  play: {
    beforeReelsStart: (_, { spin: { reels } }) => reels.map((_, reel) => set(lamp(reel), 'off')),
    duringReelsStop: (full) =>
      par(
        ...full.map((found, i) => {
          const tier = Object.keys(tiers)[i + 2 - fewestReels];
          return [
            reelReaches('stopped', found[0]!),
            set(lamp(found[0]!.reel), 'on'),
            par(
              ...found.map((cell) => play(keyOf(cell), 'land')),
              tier !== undefined && i >= fewestReels - 2 && play(`jackpot_${tier}`, 'fed'),
            ),
            found.map((cell) => set(keyOf(cell), 'default')),
          ];
        }),
      ),
  },
  takes: [fossil],
  brings: { pictures: { [fossil]: 'fossil' } },
});

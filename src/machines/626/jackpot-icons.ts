import { cells, keyOf, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { add, play, remove, replaceIcon, set } from '../../machine/screen.ts';
import { par } from '../../runtime/steps.ts';

/** Closed trunks, what it turns out to be, and the jackpot for which that stands. */
export const jackpotIconMapping = {
  61: { iconId: 71, jackpotId: 'mini' },
  62: { iconId: 72, jackpotId: 'minor' },
  63: { iconId: 73, jackpotId: 'major' },
  64: { iconId: 74, jackpotId: 'grand' },
} as const;
export const closedIcons = Object.keys(jackpotIconMapping).map(Number);
export const jackpotIconRevealResource = 'slot/jackpotIcons/reveal.object';

const jackpotIconsIn = (spin: Spin) =>
  cells(spin, ...closedIcons).map((cell) => ({
    ...cell,
    ...jackpotIconMapping[spin.fields[cell.field]![cell.reel]![cell.line]! as keyof typeof jackpotIconMapping],
  }));

/** Trunks land closed, and open on the platform. List them after the jackpots, which would show what is in them. */
export const jackpotIconReveal = feature({
  model: jackpotIconsIn,
  play: {
    afterReelsStop: (found) =>
      par(
        ...found.map(({ iconId, jackpotId, ...cell }) => {
          const [node, on] = [`jpIconReveal_${cell.reel}_${cell.line}`, keyOf(cell)];
          return [
            add(jackpotIconRevealResource, { as: node, on }),
            set(on, 'hidden'),
            play(`${node}.icons`, jackpotId),
            replaceIcon(cell, iconId),
            set(on, 'visible'),
            set(`${node}.icons`, 'default'),
            remove(node),
          ];
        }),
      ),
  },
  takes: Object.values(jackpotIconMapping).map(({ iconId }) => iconId),
  brings: {
    pictures: {
      ...Object.fromEntries(closedIcons.map((icon) => [icon, 'trunk'])),
      ...Object.fromEntries(Object.values(jackpotIconMapping).map(({ iconId, jackpotId }) => [iconId, jackpotId])),
    },
    opening: [
      (grid) => grid.map((lines) => lines.map((icon) => jackpotIconMapping[icon as keyof typeof jackpotIconMapping]?.iconId ?? icon)),
    ],
  },
});

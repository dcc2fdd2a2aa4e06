import { container, full, on, par, repeat, sound, sprite, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { likeSymbol, type Look } from '../../machine/look/parts.ts';
import { coreScenes } from '../../machine/presentation.ts';
import { animIconsHolder, plates } from './machine.ts';
import { patternNodes } from './pattern-icon.ts';

/** What a plate costs, as everybody at such a counter knows. */
const colours = ['#ff5a5a', '#ffb02e', '#4ad86a', '#4aa8ff', '#c46aff'];

/** It rides once round the counter and comes back. */
const serve = [
  sound('scatter-1', 0.5),
  par(
    on('plate', repeat(2, to({ angle: 180 }, 260, 'linear'), to({ angle: 360 }, 260, 'linear'), to({ angle: 0 }))),
    on('roll', repeat(2, to({ y: -44, angle: 14 }, 240), to({ y: 0, angle: 0 }, 240, 'in'))),
    on('steam', to({ alpha: [0, 0.8] }, 300), to({ alpha: 0 }, 600)),
  ),
];

export const look: Look = () => ({
  around: {
    // In front of the beams: the plates are what everybody looks at.
    inside: { winLine_holder_0: container({ id: 'slot_start' }, container({ id: animIconsHolder })) },
  },
  scenes: {
    ...Object.fromEntries(
      patternNodes(plates, ({ still }, reel) => [
        still,
        container(
          likeSymbol,
          sprite('335/plate', { size: [146, 146], tint: colours[reel]! }),
          sprite('335/roll', { size: [104, 104], y: -6 }),
        ),
      ]),
    ),
    [coreScenes.icons]: container(
      {},
      patternNodes(plates, ({ animated }, reel) =>
        container(
          { id: animated, size: full, states: { win: serve } },
          container(
            likeSymbol,
            halo(210, colours[reel]!, { id: 'steam', alpha: 0 }),
            sprite('335/plate', { id: 'plate', size: [146, 146], tint: colours[reel]! }),
            sprite('335/roll', { id: 'roll', size: [104, 104], y: -6 }),
          ),
        ),
      ),
    ),
  },
});

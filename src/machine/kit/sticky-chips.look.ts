import { container, fill, full, holder, looks, type Place, sprite, to } from '../../engine/scenes/source.ts';
import type { KitLook } from '../look/kit.ts';
import { borderScene, chipsHolder, fadeHolder, shadow, sides } from './sticky-chips.ts';

const edge = (place: Place) =>
  container({}, sprite('fx/halo', { ...place, scale: 1.3, tint: '#ff8a20', blend: 'add' }), fill('#ffe46a', place));

export const stickyChips: KitLook<'stickyChips'> = () => {
  const places: Record<(typeof sides)[number], Place> = {
    TOP: { at: 'top', y: -3, size: ['104%', 6] },
    RIGHT: { at: 'right', x: 3, size: [6, '104%'] },
    BOT: { at: 'bottom', y: 3, size: ['104%', 6] },
    LEFT: { at: 'left', x: -3, size: [6, '104%'] },
  };
  return {
    around: {
      symbols: holder(chipsHolder),
      inside: {
        board: container(
          { id: fadeHolder },
          fill('#0a0220', {
            id: shadow,
            size: full,
            alpha: 0,
            states: { show: to({ alpha: 0.55 }, 300), hide: to({ alpha: 0 }, 300) },
          }),
        ),
      },
    },
    scenes: { [borderScene]: looks({}, Object.fromEntries(sides.map((side) => [side, edge(places[side])]))) },
  };
};

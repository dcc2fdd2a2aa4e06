import { type Child, container, par, sound, type SourceNode, to, wait } from '../../engine/scenes/source.ts';
import { halo } from './parts.ts';
import { card, type Theme } from './theme.ts';

/** A card of 560 by 96 that drops in with `show`, rests within that state, and rises with `hide`. */
export const toast = (...children: Child[]): SourceNode =>
  container(
    {
      id: 'toast',
      size: [560, 96],
      states: {
        show: [sound('popup-open', 0.6), par(to({ y: [-60, 0] }, 340, 'spring'), to({ alpha: [0, 1] }, 140)), wait(4500)],
        hide: par(to({ y: -40 }, 180, 'in'), to({ alpha: 0 }, 180, 'in')),
      },
    },
    children,
  );

/** Its ground, with a hero that breaks through the left edge. */
export const toastCard = (theme: Theme, ...hero: Child[]): SourceNode =>
  card(theme, { edge: 'gold' }, container({ at: 'left', x: -14, size: [124, 124] }, halo(190, theme.glow, { alpha: 0.6 }), hero));

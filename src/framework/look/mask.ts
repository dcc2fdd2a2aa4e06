import { container, fill, full, sprite, to } from '../../engine/scenes/source.ts';

const [far, colour] = [3000, '#0a0220'];

/** Darkness with a hole in a ring of light, as large as the node that the code lays it round. */
export const mask = (id: string) =>
  container(
    { states: { show: to({ alpha: [0, 0.9] }, 300) }, state: 'show' },
    container(
      { id },
      fill(colour, { at: 'top', y: -far, size: [2 * far, far] }),
      fill(colour, { at: 'bottom', y: far, size: [2 * far, far] }),
      fill(colour, { at: 'left', x: -far, size: [far, '100%'] }),
      fill(colour, { at: 'right', x: far, size: [far, '100%'] }),
      sprite('kit/hole', { size: full, tint: colour }), // rounds its corners
      sprite('kit/highlight', { size: full, margin: -8 }),
    ),
  );

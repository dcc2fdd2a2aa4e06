/*
 * Lays out a tappable button whose tray group holds a halo, a chip picture and a captioned bar,
 * with a separate chip drawn over it. It only describes nodes and named states: other code picks
 * the state by node id and writes the caption, which starts empty.
 */
import { button, container, forever, full, par, scene, sound, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo, progressBar } from '../../framework/look/parts.ts';

/**
 * The falling chip is a sibling of the tray group, so the endless ready pulse doesn't scale it.
 * Its fall shows it within 80 ms of a 720 ms flight, then fades it out over 160 ms.
 */
export default scene(
  'CasinoTray/sceneTray.object',
  button(
    'casinoBtn',
    { size: [98, 92] },
    container(
      {
        id: 'tray',
        states: { filling: to({ scale: 1 }, 120), ready: forever(to({ scale: 1.1 }, 380), to({ scale: 1 }, 380)) },
      },
      halo(150, '#ffd84a', { alpha: 0.55 }),
      sprite('CasinoTray/chips', { at: 'top', size: [90, 62] }),
      progressBar('chipsProgress', {
        at: 'bottom',
        size: [98, 32],
        colour: 'gold',
        caption: text('', 'label-small', { id: 'chipsTxt', size: full, fontSize: 22 }),
      }),
    ),
    sprite('CasinoTray/chip', {
      id: 'newChip',
      size: [76, 76],
      alpha: 0,
      states: {
        hidden: to({ alpha: 0 }),
        falls: [
          par(to({ alpha: 1 }, 80), to({ x: [-420, 0], scale: [2.4, 0.7], angle: [-360, 0] }, 720, 'in'), to({ y: [120, -20] }, 720)),
          sound('coin'),
          to({ alpha: 0 }, 160),
        ],
      },
    }),
  ),
);

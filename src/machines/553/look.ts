import { container, forever, full, par, row, sound, sprite, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { smallBoard } from '../../machine/kit/coin-grab-types.look.ts';
import { flare, flash } from '../../machine/look/light.ts';
import { type Look, small } from '../../machine/look/parts.ts';
import { line, mainButton, present } from '../../machine/look/popups.ts';
import { range } from '../../runtime/numbers.ts';
import { lamps, roofs } from './roofs.ts';

const neon = '#7ab8ff';
const colours = ['#ff8ad8', '#ffe46a', '#7ae8ff'];
/** Lamps without light still show how many there are. */
const unlit = 0.25;

export const look: Look = (theme) => ({
  around: {
    isOnTopEdge: true,
    left: container(
      {
        id: 'saxophone',
        size: [168, 190],
        narrow: small,
        states: {
          riff: [
            sound(`${theme}/riff`),
            par(flare(1200), [
              to({ angle: -16, scale: 1.2 }, 260),
              to({ angle: 12 }, 240),
              to({ angle: -10 }, 240),
              to({ angle: 0, scale: 1 }, 300, 'spring'),
            ]),
          ],
        },
      },
      halo(220, neon, { alpha: 0.5 }),
      flash(neon),
      sprite(`${theme}/saxophone`, { size: full, stretch: 'fit' }),
    ),
    reels: row(
      { at: 'top', y: -14, size: ['own', 34], gap: 12 },
      range(lamps).map((lamp) =>
        container(
          {
            id: `lamp_${lamp}`,
            size: [28, 28],
            alpha: unlit,
            states: {
              default: to({ alpha: unlit, scale: 1 }, 200),
              intro: to({ alpha: 1, scale: [0.2, 1] }, 260, 'spring'),
              shine: [to({ alpha: 1 }), forever(to({ scale: 1.25 }, 300), to({ scale: 1 }, 300))],
            },
          },
          halo(60, colours[lamp % 3]!, { alpha: 0.9, blend: 'add' }),
          sprite('fx/glint', { size: [34, 34], tint: colours[lamp % 3]! }),
        ),
      ),
    ),
  },
  scenes: Object.fromEntries(
    (['MULTI_COIN_GRAB', 'SUPER_MULTI_COIN_GRAB'] as const).map((type) => [
      roofs.startSceneOf(type),
      present(
        theme,
        'machine_coin_grab',
        mainButton('btn_start'),
        halo(520, neon, { alpha: 0.7 }),
        row(
          { y: -46, gap: 40, size: ['own', 'own'] },
          roofs.fieldsOfType(type).map(() => smallBoard('ui/panel-blue', `symbols/${theme}-tip`, { width: 46, height: 46 })),
        ),
        line(type === 'SUPER_MULTI_COIN_GRAB' ? 'machine_two_roofs' : 'machine_one_roof', { at: 'bottom', y: -42, fontSize: 32 }),
      ),
    ]),
  ),
});

import { container, full, on, par, sound, type SourceNode, sprite, type States, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { cellsOf, columnsOf, likeSymbol, rowsOf } from '../look/parts.ts';

export const expandingWilds: KitLook<'expandingWilds'> = (_, theme, machine) => ({
  around: {
    symbols: columnsOf(machine, (reel, place) =>
      container(
        {
          id: `wildReel_${reel}`,
          ...place,
          hidden: true,
          states: {
            default: [to({ alpha: 0 }, 160), to({ visible: false })],
            static: to({ visible: true, alpha: 1, scaleY: 1 }),
            open: [
              to({ visible: true }),
              sound('scatter-3'),
              par(to({ alpha: [0, 1] }, 160), to({ scaleY: [0.3, 1] }, 420, 'spring'), on('flash', to({ alpha: [1, 0] }, 700))),
            ],
          },
        },
        sprite('ui/panel-gold', { size: full }),
        rowsOf(machine, { size: full }, () => container(likeSymbol, halo(170, '#fff6b8'), sprite(`symbols/${theme}-wild`))),
        sprite('fx/halo', { id: 'flash', size: ['260%', '160%'], alpha: 0, blend: 'add' }),
      ),
    ),
  },
});

/** A wild on a golden ground that covers what lies in its cell. */
export const goldenWild = (theme: string, id: string, states: States): SourceNode =>
  container(
    { id, hidden: true, states: { default: to({ visible: false }), ...states } },
    sprite('ui/panel-gold', { size: full, margin: 3 }),
    container(likeSymbol, halo(170, '#fff6b8'), sprite(`symbols/${theme}-wild`)),
    halo(300, '#ffe46a', { id: 'flash', alpha: 0, blend: 'add' }),
  );

const fall = [
  to({ visible: true }),
  par(to({ alpha: [0, 1] }, 120), to({ y: [-260, 0], scale: [2.4, 1], angle: [-30, 0] }, 320, 'in')),
  sound('scatter-1'),
  par(on('flash', to({ alpha: 1 }), to({ alpha: 0 }, 300)), [to({ scale: 0.88 }, 60), to({ scale: 1 }, 200, 'spring')]),
  wait(160),
];

export const randomWilds: KitLook<'randomWilds'> = (_, theme, machine) => ({
  around: { symbols: cellsOf(machine, (cell) => goldenWild(theme, `fallingWild_${cell}`, { fall })) },
});

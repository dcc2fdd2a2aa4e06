import {
  column,
  container,
  forever,
  full,
  par,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
} from '../../engine/scenes/source.ts';
import { likeSymbol, type Look, onlyWithRoom, small } from '../../machine/look/parts.ts';
import { amount, line, mainButton, pair, present } from '../../machine/look/popups.ts';
import { blinkScene, fieldsByMode } from './machine.ts';

const garland = ['#ff5a6a', '#ffb02e', '#ffe85a', '#5ae88a', '#5ab8ff'];

const flower = (tint: string, reel: number): SourceNode =>
  container(
    {
      ...likeSymbol,
      states: { blink: forever(to({ alpha: 1 }, 90 + 20 * reel), to({ alpha: 0.15 }, 420, 'linear')) },
      state: 'blink',
      blend: 'add',
    },
    sprite('fx/halo', { size: [190, 190], tint, alpha: 0.42 }),
    sprite('fx/glint', { x: 40, y: -44, size: [60, 60] }),
  );

/** Small fields, as many as turn. */
const fields = (count: number) =>
  column(
    { id: `fields_${count}`, hidden: true, gap: 6, size: ['own', 'own'], columns: 2, y: -8, narrow: { y: 0 } },
    Array.from({ length: count }, () => sprite('ui/panel-gold', { size: [50, 34] })),
  );
const shown = (count: number | undefined) => par(...fieldsByMode.map((each) => visible(`fields_${each}`, each === count)));

export const look: Look = (theme) => ({
  around: {
    left: container(
      {
        id: 'fs_indicator',
        size: [168, 124],
        narrow: small,
        hidden: true,
        states: {
          default: to({ visible: false }),
          ...Object.fromEntries(
            fieldsByMode.map((count) => [
              `show_${count - 1}`,
              [to({ visible: true }), shown(count), sound('scatter-3'), to({ scale: [0.5, 1] }, 320, 'spring')],
            ]),
          ),
        },
      },
      sprite(`${theme}/panel`, { size: full }),
      fieldsByMode.map(fields),
      text('machine_fields', 'caption', { at: 'bottom', y: -10, size: [150, 28], fontSize: 24, ...onlyWithRoom }),
    ),
  },
  scenes: {
    ...Object.fromEntries(garland.map((tint, reel) => [blinkScene(reel), flower(tint, reel)])),
    'slot/popups/freespins/win@.object': present(
      theme,
      'machine_well_done',
      mainButton('btn_backToGame'),
      pair(`${theme}-1`, { x: 222, y: -110, scale: 0.9 }),
      row(
        { at: 'top', y: 22, gap: 14, size: ['own', 60] },
        text('', 'title', { id: 'txt_freeSpins', fontSize: 52 }),
        text('machine_free_spins', 'title', { fontSize: 38 }),
      ),
      line('machine_total_win', { at: 'middle', y: -40, fontSize: 36, size: [300, 48] }),
      amount({ y: 46, size: [540, 104] }, 74),
    ),
  },
});

import {
  button,
  column,
  container,
  full,
  on,
  par,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flyingIcon } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { lightBehind, pickScene, placeOf } from '../../machine/kit/pick-bonus.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import { captionOnRight, mainButton, present, spinsOnLeft } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { scene, series } from './pantry.ts';

/** A field in small: as many rows of food as the reels will have. */
const shelf = (theme: string, rows: number): SourceNode =>
  column(
    { size: ['own', 'own'], y: -76 },
    Array.from({ length: rows }, () =>
      row(
        { size: ['own', 'own'] },
        Array.from({ length: 5 }, () => sprite(`${theme}/food`, { size: [44, 34] })),
      ),
    ),
  );

const choice = (theme: string, mode: number): SourceNode => {
  const { rows } = series[mode]!;
  return button(
    `item_${mode}`,
    {
      size: [300, 430],
      ...placeOf(mode, series.length, 324),
      y: 16,
      upright: { x: mode ? (mode - 1.5) * 320 : 0, y: mode ? 300 : -84, scale: 0.86 },
      states: {
        open: [
          sound('coins'),
          par(on('light', to({ alpha: 1 }, 240)), on(`spins_numb_${mode}`, to({ scale: [2.4, 1] }, 420, 'spring')), [
            to({ scale: 1.08 }, 300, 'spring'),
            wait(900),
          ]),
        ],
        left: to({ alpha: 0.4, scale: 0.88 }, 260),
      },
    },
    lightBehind(800, '#fff6b8'),
    sprite(`${theme}/panel`, { size: full }),
    halo(280, '#fff6c0', { y: -72, alpha: 0.5 }),
    shelf(theme, rows),
    text('', 'amount', { id: 'ways', y: 62, size: [270, 56], fontSize: 50 }),
    text('machine_ways', 'title', { y: 98, size: [260, 28], fontSize: 24 }),
    text('', 'shout', { id: `spins_numb_${mode}`, at: 'bottom', y: -40, size: [240, 66], fontSize: 58 }),
    text('machine_free_spins', 'title', { at: 'bottom', y: -14, size: [260, 30], fontSize: 24 }),
  );
};

/** The number of spins, and the ways of their field. */
const start = (theme: string): SourceNode => {
  const show = (mode: number) => par(...series.map((_, each) => visible(`ways_${each}`, each === mode)));
  return present(
    theme,
    'machine_congratulations',
    mainButton('btn_start'),
    spinsOnLeft(),
    container(
      { id: 'txt_ways', x: 150, states: Object.fromEntries(series.map((_, mode) => [`win${mode}`, show(mode)])) },
      series.map(({ rows }, mode) =>
        container(
          { id: `ways_${mode}`, hidden: true },
          shelf(theme, rows),
          text('', 'amount', { id: 'ways', y: 44, size: [270, 60], fontSize: 54 }),
        ),
      ),
    ),
    captionOnRight('machine_ways'),
  );
};

export const look: Look = (theme) => ({
  scenes: {
    [scene]: pickScene(
      'machine_choose',
      worldStage(theme, '#c8d8a0', '#fff0a0'),
      series.map((_, mode) => choice(theme, mode)),
    ),
    [flyIconScene]: flyingIcon(`${theme}/coin`),
    'slot/popups/freespins/start@.object': start(theme),
  },
});

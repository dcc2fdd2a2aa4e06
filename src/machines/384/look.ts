import {
  button,
  clip,
  column,
  container,
  full,
  type Look as NodeLook,
  on,
  par,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { lightBehind, pickScene } from '../../machine/kit/pick-bonus.look.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, pictureOfIcon } from '../../machine/look/parts.ts';
import { worldStage } from '../../machine/look/world.ts';
import { coreScenes } from '../../machine/presentation.ts';
import { scene } from './larder.ts';
import { scene as stackScene, superStackIcons } from './super-stack.ts';

const placeOf = (mode: number): NodeLook => ({
  x: (mode - 1.5) * 258,
  narrow: { x: (mode - 1.5) * 206, scale: 0.8 },
  upright: { x: ((mode % 2) - 0.5) * 300, y: (Math.floor(mode / 2) - 0.5) * 410 + 120 },
});

/** A shelf with a heap of the symbol, and how many spins it comes for. */
const shelf = (theme: string, mode: number, symbol: string): SourceNode =>
  button(
    `btn_${mode}`,
    {
      size: [244, 400],
      ...placeOf(mode),
      states: {
        open: [
          sound('coins'),
          par(on('light', to({ alpha: 1 }, 240)), on(`drips_${mode}`, to({ y: [-80, 0] }, 500)), to({ scale: 1.1 }, 360, 'spring')),
          wait(1000),
        ],
        left: to({ alpha: 0.35, scale: 0.86 }, 260),
      },
    },
    lightBehind(760, '#ffe08a'),
    sprite(`${theme}/panel`, { size: full }),
    clip({ size: full, margin: 10 }, sprite(`${theme}/drips`, { id: `drips_${mode}`, at: 'top', size: [230, 90] })),
    halo(260, '#fff0b0', { y: -40, alpha: 0.7 }),
    column(
      { id: `item_${mode}`, y: -44, gap: -34, size: ['own', 'own'] },
      [0, 1, 2].map(() => sprite(`symbols/${symbol}`, { size: [122, 112] })),
    ),
    text('', 'shout', { id: 'value', at: 'bottom', y: -44, size: [200, 76], fontSize: 70 }),
    text('machine_free_spins', 'title', { at: 'bottom', y: -18, size: [210, 32], fontSize: 26 }),
  );

/** The pot wobbles as it lands, and its honey slops over. */
const pot = (theme: string): SourceNode =>
  container(
    {
      id: 'icon_1',
      states: {
        twink: [
          par(
            on(
              'pot',
              to({ scaleY: [0.7, 1.08], scaleX: [1.25, 0.95] }, 180),
              to({ scaleX: 1, scaleY: 1, angle: -8 }, 140),
              to({ angle: 6 }, 140),
              to({ angle: 0 }, 140),
            ),
            on('light', to({ alpha: [1, 0] }, 600)),
            burst(90),
          ),
        ],
        win: [
          par(on('pot', to({ scale: 1.24 }, 250, 'spring')), on('light', to({ alpha: [0, 1] }, 250))),
          on('pot', to({ angle: -14 }, 160), to({ angle: 14 }, 220), to({ angle: 0 }, 160)),
          par(on('pot', to({ scale: 1 }, 220)), on('light', to({ alpha: 0 }, 220))),
        ],
      },
    },
    container(
      likeSymbol,
      halo(240, '#ffd24a', { id: 'light', alpha: 0, blend: 'add' }),
      sprite(`symbols/${theme}-scatter`, { id: 'pot' }),
      sparks,
    ),
  );

export const look: Look = (theme, machine) => ({
  scenes: {
    [coreScenes.icons]: container({}, pot(theme)),
    [scene]: pickScene(
      'machine_choose',
      worldStage(theme, '#c89058', '#ffd060'),
      container(
        { id: 'shadow', states: { show: to({ alpha: [0, 0.6] }, 300) }, alpha: 0 },
        sprite('fx/halo', { size: [1500, 900], tint: '#3a1400' }),
      ),
      container(
        { id: 'RT_states' },
        container(
          { id: 'RT_states0' },
          superStackIcons.map((icon, mode) => shelf(theme, mode, pictureOfIcon(machine, icon))),
        ),
      ),
    ),
    [stackScene]: container(
      {
        states: {
          show: [
            sound('scatter-2'),
            par(on('honey', to({ y: [-120, 0] }, 620)), on('frame', to({ alpha: [0, 1] }, 300)), flare(600), burst(220)),
          ],
          end: par(on('honey', to({ y: -120 }, 260, 'in')), on('frame', to({ alpha: 0 }, 260))),
        },
      },
      glowingFrame('#ffc23a', { id: 'frame' }),
      clip({ size: full }, sprite(`${theme}/drips`, { id: 'honey', at: 'top', size: ['100%', 120] })),
      flash('#ffc23a'),
      sparks,
    ),
  },
});

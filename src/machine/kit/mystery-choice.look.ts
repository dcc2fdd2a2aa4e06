import { button, container, forever, looks, on, par, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { festiveStage } from '../look/world.ts';
import type { Settings } from './mystery-choice.ts';
import { left, pickScene, placeInTriangle } from './pick-bonus.look.ts';

/** It bursts open, and what was in it stands there with its free spins. */
const closedSeries = (item: number, { items, picture, series }: Settings): SourceNode =>
  button(
    `item_${item}`,
    {
      size: [270, 330],
      ...placeInTriangle(item, items, 310, 400),
      states: {
        left,
        open: [
          sound('win-3'),
          par(
            on('light', to({ alpha: 1 }, 200)),
            on('closed', par(to({ scale: 1.5 }, 260), to({ alpha: 0 }, 260, 'in'))),
            on('prize', to({ visible: true, scale: [0, 1] }, 380, 'spring')),
          ),
          wait(1500),
        ],
      },
    },
    halo(340, '#ffe46a', { alpha: 0.5 }),
    container({ id: 'light', alpha: 0 }, rays(620, '#fff6b8', { alpha: 1 })),
    container(
      { id: 'closed' },
      sprite('fx/halo', { y: 146, size: [250, 54], tint: '#0a0216', alpha: 0.7, upright: { y: 162, size: [280, 58] } }), // its shadow
      sprite(picture, {
        size: [260, 260],
        upright: { size: [290, 290] },
        states: { float: [wait(item * 240), forever(to({ y: -10 }, 800, 'linear'), to({ y: 8 }, 800, 'linear'))] },
        state: 'float',
      }),
    ),
    container(
      { id: 'prize', hidden: true },
      looks(
        { id: 'found', y: -46 },
        Object.fromEntries(series.map(({ mode, picture }) => [`mode_${mode}`, sprite(picture, { size: [220, 220] })])),
      ),
      text('', 'shout', { id: 'value', y: 70, size: [260, 124], fontSize: 110 }),
      text('machine_free_spins', 'title', { y: 142, size: [260, 40], fontSize: 32 }),
    ),
  );

export const mysteryChoice: KitLook<'mysteryChoice'> = (settings, theme) => ({
  scenes: {
    [settings.scene]: pickScene(
      settings.title,
      festiveStage(theme),
      Array.from({ length: settings.items }, (_, item) => closedSeries(item, settings)),
    ),
  },
});

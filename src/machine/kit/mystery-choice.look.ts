import {
  button,
  container,
  forever,
  type Look,
  looks,
  on,
  par,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { festiveStage } from '../look/world.ts';
import type { Settings } from './mystery-choice.ts';
import { heroesOnRibbon, left, pickScene, placeInTriangle } from './pick-bonus.look.ts';

/** Three of them fill the width of each screen. */
const placeOf = (item: number, items: number): Look => {
  const place = placeInTriangle(item, items, 340, 420);
  const x = place.x ?? 0;
  return items === 3 ? { x: x * 1.16, scale: 1.16, narrow: { x: x * 0.9, scale: 0.93 }, upright: { ...place.upright, scale: 1.1 } } : place;
};

/** It bursts open, and what was in it stands there with its free spins. */
const closedSeries = (item: number, { items, pictures, series }: Settings): SourceNode =>
  button(
    `item_${item}`,
    {
      size: [270, 330],
      ...placeOf(item, items),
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
    halo(420, '#ffe46a', { alpha: 0.5 }),
    container({ id: 'light', alpha: 0 }, rays(620, '#fff6b8', { alpha: 1 })),
    container(
      { id: 'closed' },
      sprite(pictures[item % pictures.length]!, {
        size: [316, 316],
        states: { rock: [wait(item * 240), forever(to({ angle: -3 }, 800, 'linear'), to({ angle: 3 }, 800, 'linear'))] },
        state: 'rock',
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
      heroesOnRibbon(theme),
      Array.from({ length: settings.items }, (_, item) => closedSeries(item, settings)),
    ),
  },
});

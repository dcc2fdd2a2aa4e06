import { container, full, on, par, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { rays } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { columnsOf, pictureOfIcon, spark } from '../look/parts.ts';
import { chargeIds, flameStates } from './charges.ts';

const flare = [sound('scatter-1'), to({ alpha: [0, 1], scale: [0.3, 1] }, 200, 'spring'), wait(220), to({ alpha: 0 }, 160)];

const panel = (reel: number, picture: string): SourceNode =>
  container(
    {
      id: `charges_${reel}`,
      at: 'top',
      y: -32,
      size: [120, 44],
      states: { blow: [sound('win-3'), par(to({ scale: [1.6, 1] }, 600, 'spring'), on('blast', to({ alpha: [1, 0] }, 900)))] },
    },
    container({ id: 'blast', alpha: 0 }, rays(520, '#ffb030', { alpha: 1, blend: 'add' })),
    sprite('ui/meter-purple', { size: full }),
    chargeIds.map((id, i) =>
      sprite(picture, {
        id,
        x: (i - 1) * 32,
        size: [34, 34],
        states: { idle: to({ tint: '#ffffff', scale: 1.15 }, 260, 'spring'), default: to({ tint: '#302850', scale: 0.85 }, 160) },
      }),
    ),
    container(
      { id: 'counter', at: 'bottom', y: 20, size: [28, 28], states: { show: to({ scale: 1 }, 260, 'spring'), default: to({ scale: 0 }) } },
      sprite('ui/round-purple', { size: full }),
      text('', 'label', { id: 'txt_count', y: -1, size: [22, 24], fontSize: 20 }),
    ),
    container(
      { id: 'glow', size: [0, 0], alpha: 0, states: Object.fromEntries(flameStates.map((state) => [state, flare])) },
      spark('#ff8a20'),
    ),
  );

export const charges: KitLook<'charges'> = ({ icon }, _, machine) => ({
  around: { reels: columnsOf(machine, (reel, place) => container(place, panel(reel, `symbols/${pictureOfIcon(machine, icon)}`))) },
});

import { container, forever, full, type Look, on, par, sound, type SourceNode, sprite, text, to } from '../../engine/scenes/source.ts';
import { stage } from '../../framework/look/popups.ts';
import type { KitLook } from '../look/kit.ts';
import { amount, greatMoment, heaps, mainButton, rain } from '../look/popups.ts';

const colours: Readonly<Record<string, string>> = { mini: 'green', minor: 'blue', major: 'purple', grand: 'red' };

const plate = (tier: string, look: Look): SourceNode =>
  container(
    {
      id: `jackpot_${tier}`,
      ...look,
      states: {
        won: [sound('win-3'), par(to({ scale: [1, 1.25] }, 200, 'spring'), on('shine', to({ alpha: [1, 0] }, 900))), to({ scale: 1 }, 300)],
      },
    },
    sprite(`ui/meter-${colours[tier]}`, { size: full }),
    text(tier.toUpperCase(), 'label-small', { at: 'left', x: 13, size: [66, 28], fontSize: 21 }),
    container(
      { margin: [84, 8, 10, 8] },
      sprite('ui/inset', { size: full }),
      text('', 'number', { id: `txt_jackpot_${tier}`, fontSize: 22, size: full, margin: [6, 0, 6, 0] }),
    ),
    sprite('fx/halo', { id: 'shine', size: ['130%', '260%'], alpha: 0, blend: 'add' }),
  );

/** In one row. Upright, the highest one has a row of its own, above the others. */
const plates = (tiers: readonly string[]): SourceNode =>
  container(
    { narrow: { scale: 0.84 } },
    tiers.map((tier, i) =>
      plate(tier, {
        x: (i - (tiers.length - 1) / 2) * 212,
        size: [204, 44],
        upright:
          i < tiers.length - 1
            ? { at: 'bottom', x: (i - (tiers.length - 2) / 2) * 224, y: 12, size: [216, 44] }
            : { at: 'top', x: 0, size: [415, 44], scale: 1.6 },
      }),
    ),
  );

const won = (tier: string): SourceNode =>
  greatMoment(
    stage(
      tier === 'mini' || tier === 'minor' ? 'blue' : 'red',
      rain(5 + 2 * Object.keys(colours).indexOf(tier)),
      heaps(),
      sprite(`symbols/${tier}`, {
        y: -208,
        scale: 2,
        states: { beat: [to({ scale: [0, 1] }, 500, 'spring'), forever(to({ scale: 1.08 }, 420), to({ scale: 1 }, 420))] },
        state: 'beat',
      }),
      text('machine_jackpot', 'shout', { y: -26, size: [680, 170], fontSize: 136 }),
      amount({ y: 126, size: [680, 120], fit: 0.92 }, 92),
      mainButton('btn_backToGame', { at: 'middle', y: 262 }),
    ),
  );

export const jackpots: KitLook<'jackpots'> = ({ tiers, scene }) => ({
  around: { top: plates(Object.keys(tiers)) },
  scenes: Object.fromEntries(Object.keys(tiers).map((tier) => [scene(tier), won(tier)])),
});

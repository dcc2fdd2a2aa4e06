import { container, forever, full, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { type Look, withAnticipatorLayers } from '../../machine/look/parts.ts';
import { backLight, frontLight, gameScene } from './free-spin-game.ts';

const comes = (alpha: number) => ({
  show: [to({ alpha }, 180), forever(to({ alpha: alpha * 0.6 }, 260, 'linear'), to({ alpha }, 260, 'linear'))],
  default: to({ alpha: 0 }, 200),
});

/** The sun burns on a reel that may bring the last scatter: hot sand behind its symbols, and a frame of light before them. */
export const look: Look = () => ({
  around: { inside: withAnticipatorLayers },
  scenes: {
    [backLight]: sprite('fx/halo', { size: ['170%', '120%'], tint: '#ff9a1e', alpha: 0, states: comes(0.95) }),
    [frontLight]: container(
      { alpha: 0, states: comes(1) },
      sprite('ui/reel-light', { size: full }),
      sprite('fx/glint', { at: 'top', y: -20, size: [90, 90], blend: 'add' }),
    ),
    [gameScene]: container(
      {
        states: {
          open: [
            par(
              to({ alpha: [0, 1] }, 160),
              on('parasol', to({ scaleX: [0.08, 1] }, 420, 'spring')),
              on('parasol', to({ y: [260, 0] }, 300)),
            ),
            wait(200),
          ],
          grow: [sound('coin'), on('txt_count', to({ scale: [1.5, 1] }, 260, 'spring'))],
          close: [wait(700), par(on('parasol', to({ scaleX: 0.08 }, 260, 'in')), to({ alpha: 0 }, 320, 'in'))],
        },
      },
      halo(760, '#ffe9a0', { alpha: 0.85 }),
      container(
        { id: 'parasol', size: [360, 360], upright: { scale: 1.15 } },
        rays(760, '#ffffff', { alpha: 0.6 }),
        sprite('646/parasol', { size: full }),
        text('0', 'shout', { id: 'txt_count', y: -36, size: [200, 150], fontSize: 130 }),
        text('machine_free_spins', 'title', { at: 'bottom', y: -62, size: [330, 60], fontSize: 50 }),
      ),
    ),
  },
});

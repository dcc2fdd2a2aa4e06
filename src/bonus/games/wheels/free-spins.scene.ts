import { container, full, looks, scene, sprite, text, to, wait, forever } from '../../../engine/scenes/source.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { wheel } from '../../look/parts.ts';
import { passing, side, spinButton, wheelScene } from './look.ts';

const title = 'wheel_free_spins';
const ponies = 'MultiWheel/Ponies';
const countdown = 'MultiWheel/Countdown';
const sundial = 'MultiWheel/Sundial';

/** Goes up and down on its pole beside the wheel. */
const pony = (x: number, mirrored: boolean, ms: number) =>
  container(
    { x, y: 196, size: [230, 230], scale: 1.1, narrow: { x: x * 0.79, scale: 0.78 }, upright: { x: x * 0.46, y: 420, scale: 0.95 } },
    container(
      { y: -22, size: [196, 196], ...floating(10, ms) },
      container(
        { size: full, ...(mirrored && { states: { turned: to({ scaleX: -1 }) }, state: 'turned' }) },
        sprite(`${ponies}/horse`, { size: full }),
      ),
    ),
    sprite(`${ponies}/stand`, { size: full }),
  );

export default [
  scene(
    `${ponies}/game/scene@.object`,
    wheelScene(
      { assets: ponies, opens: ['wheelMain', 'heading', 'btn_start'], end: { tint: '#ff9ad0', title, ribbon: 'purple' } },
      pony(-470, false, 2600),
      pony(470, true, 3100),
      wheel(
        ponies,
        { sectors: 10, radius: 214, fontSize: 62, room: [110, 70], y: -34, scale: 0.85, upright: { y: -60, scale: 1.08 } },
        sprite(`${ponies}/hub`, { size: [190, 190] }),
      ),
      text('wheel_ponies', 'shout', {
        id: 'heading',
        at: 'top left',
        x: 22,
        y: 4,
        size: [300, 84], // above the bunting
        fontSize: 60,
        wrap: true,
        narrow: { y: 0, size: [236, 76] },
        upright: { at: 'top', x: 0, y: 10, size: [620, 96], scale: 1.2 },
      }),
      text(title, 'title', {
        at: 'top left',
        x: 22,
        y: 84,
        size: [300, 50],
        fontSize: 42,
        narrow: { y: 70, size: [236, 44] },
        upright: { at: 'top', x: 0, y: 128, size: [620, 60], scale: 1.3 },
      }),
      spinButton('btn_start', { at: 'bottom', y: -10, size: [280, 88], upright: { y: -90, scale: 1.15 } }),
    ),
  ),
  scene(
    `${countdown}/game/scene@.object`,
    wheelScene(
      { assets: countdown, opens: ['wheelMain', 'side'], end: { tint: '#6ab8ff', title, ribbon: 'blue' } },
      sprite(`${countdown}/satellite`, {
        at: 'top left',
        x: 220,
        y: 30,
        size: [170, 170],
        narrow: { x: 60 },
        upright: { x: 20, y: 90 },
        states: { drift: forever(to({ x: 60, angle: 16 }, 4000), wait(200), to({ x: 0, angle: 0 }, 4000)) },
        state: 'drift',
      }),
      wheel(
        countdown,
        {
          sectors: 12,
          radius: 222,
          fontSize: 56,
          x: 210,
          y: 22,
          scale: 1,
          narrow: { x: 166, scale: 0.9 },
          upright: { x: 0, y: -130, scale: 1.08 },
          disc: looks(
            { id: 'kind' },
            { regular: sprite(`${countdown}/disc`, { size: full }), super: sprite(`${countdown}/disc-super`, { size: full }) },
          ),
        },
        sprite(`${countdown}/hub`, { size: [190, 190] }),
      ),
      side(
        'wheel_countdown',
        { x: -360, y: 92, narrow: { x: -310, scale: 0.8 }, upright: { x: 0, y: 450 } },
        text(title, 'title', { size: [420, 50], fontSize: 46 }),
        spinButton('btn_start'),
      ),
      passing('external_win', halo(900, '#6ab8ff'), sprite(`${countdown}/hero`, { size: [420, 420] })),
    ),
  ),
  scene(
    `${sundial}/game/scene@.object`,
    wheelScene(
      { assets: sundial, opens: ['wheelMain', 'side'], end: { tint: '#ffe25a', title, ribbon: 'gold' } },
      wheel(
        sundial,
        {
          sectors: 8,
          radius: 190,
          fontSize: 74,
          room: [130, 84],
          x: -220,
          y: 22,
          scale: 1.02,
          narrow: { x: -176, scale: 0.92 },
          upright: { x: 0, y: -60, scale: 1.08 },
        },
        sprite(`${sundial}/hub`, { size: [200, 200] }),
      ),
      side(
        'wheel_sundial',
        { x: 370, y: -60, narrow: { x: 302, scale: 0.76 }, upright: { x: 0, y: 480 } },
        text(title, 'title', { size: [420, 50], fontSize: 46 }),
        spinButton('btn_start'),
      ),
      sprite(`${sundial}/cat`, { at: 'bottom right', x: -20, y: -8, size: [190, 190], upright: { gone: true } }),
      sprite(`${sundial}/snake`, {
        at: 'bottom right',
        x: -220,
        y: -8,
        size: [130, 130],
        upright: { x: -20, y: -20 },
      }),
      passing('external_win', halo(900, '#ffd040'), sprite(`${sundial}/hero`, { size: [440, 440] })),
    ),
  ),
];

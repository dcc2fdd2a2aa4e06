import { container, forever, on, par, repeat, sound, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, small } from '../../machine/look/parts.ts';
import { characterHolder, rewindScene, wildHolder } from './character.ts';

const body = (...steps: Parameters<typeof par>) => on('body', ...steps);
const stands = to({ x: 0, y: 0, angle: 0, scale: 1 }, 160);
const swing = [on('club', to({ alpha: 1, angle: [-80, -100] }, 160), to({ angle: 24 }, 150, 'in'))];
/** A blow may have been cut short. */
const atRest = [to({ visible: true }), on('club', to({ alpha: 0 }))];
const strike = (times: number) => [
  to({ visible: true }),
  repeat(times, swing, par(flare(320), burst(160, 420))),
  on('club', to({ alpha: 0 }, 160)),
  wait(120),
];

export const look: Look = (theme) => ({
  around: {
    left: container(
      {
        id: characterHolder,
        size: [168, 200],
        narrow: small,
        upright: { size: [140, 106] },
        states: {
          default: [body(stands), on('ball', to({ alpha: 0 }))],
          idle_look: body(to({ angle: -6 }, 500), wait(700), to({ angle: 6 }, 700), wait(400), stands),
          idle_shiver: body(repeat(9, to({ x: 4 }, 50), to({ x: -4 }, 50)), stands),
          idle_juggle: [
            on('ball', to({ alpha: 1 }), repeat(3, to({ y: -110, x: 20 }, 380), to({ y: 0, x: -20 }, 380, 'in')), to({ alpha: 0 }, 100)),
          ],
          snowball: [
            body(to({ angle: -20, scaleY: 0.94 }, 260)),
            par(
              body(to({ angle: 22 }, 160, 'in'), stands),
              on(
                'ball',
                to({ alpha: 1 }),
                par(to({ x: [0, 620], y: [-60, 60] }, 520, 'linear'), to({ scale: [0.5, 3.4] }, 520, 'in')),
                to({ alpha: 0, x: 0, y: 0, scale: 1 }),
              ),
            ),
          ],
          win_super: body(repeat(3, to({ y: -46, scaleY: 1.08 }, 180), to({ y: 0, scaleY: 0.9 }, 180, 'in')), stands),
          win_yes: body(repeat(2, to({ angle: 12, y: -12 }, 140), to({ angle: -12, y: 0 }, 140)), stands),
          rewind_wild: body(repeat(2, to({ angle: 360 }, 420, 'linear'), to({ angle: 0 })), stands),
        },
        state: 'default',
      },
      halo(200, '#e0f6ff', { alpha: 0.6 }),
      container(
        { id: 'body', pivot: 'bottom', narrow: { scale: 0.6 }, upright: { scale: 0.56 } },
        sprite(`${theme}/snowman`, { size: [186, 186] }),
      ),
      sprite(`${theme}/snowball`, { id: 'ball', size: [54, 54], alpha: 0, x: 0, y: 0 }),
    ),
    reels: container(
      {
        id: wildHolder,
        size: [156, 138],
        hidden: true,
        states: {
          default: to({ visible: false }),
          idle_glint: [atRest, flare(900)],
          idle_hop: [atRest, on('wild', repeat(2, to({ y: -12 }, 140), to({ y: 0 }, 140, 'in')))],
          fsIdle: [atRest, on('wild', forever(to({ scale: 1.06 }, 700, 'linear'), to({ scale: 1 }, 700, 'linear')))],
          smash: [sound('reel-stop-1'), strike(3)],
          fsSmash: strike(1),
        },
      },
      flash('#c8f4ff'),
      sprite(`symbols/${theme}-wild`, { id: 'wild' }),
      sprite(`${theme}/club`, { id: 'club', x: 40, y: -30, size: [130, 130], pivot: 'bottom left', alpha: 0 }),
      sparks,
    ),
  },
  scenes: {
    // A flurry hides the reel while it turns once more.
    [rewindScene]: container(
      {
        states: {
          cover: [sound('spin', 0.7), on('snow', to({ y: [-460, 0], alpha: [0, 1] }, 380, 'in')), wait(260)],
          open: par(on('snow', to({ y: 460, alpha: 0 }, 380, 'in')), flare(500)),
        },
      },
      flash('#ffffff'),
      container(
        { id: 'snow', alpha: 0 },
        sprite('fx/halo', { size: ['190%', '130%'], tint: '#e4f6ff' }),
        [0, 1, 2, 3, 4, 5].map((i) =>
          sprite(`${theme}/snowball`, { x: i % 2 ? 34 : -34, y: -170 + 68 * i, size: [104, 104], angle: 40 * i }),
        ),
      ),
    ),
  },
});

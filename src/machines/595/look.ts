import { container, forever, full, on, par, repeat, sound, type SourceNode, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { columnsOf, likeSymbol, type Look, onlyWithRoom, small, whileWaiting, withAnticipatorLayers } from '../../machine/look/parts.ts';
import type { Machine } from '../../machine/machine.ts';
import { counter, trigger } from './free-spins-sign.ts';
import { boomerangNode, boomerangScene, frameScene } from './pouches.ts';
import { jumperOn } from './reel-jumpers.ts';

const hop = [to({ y: -26, scaleY: 1.1 }, 150), to({ y: 0, scaleY: 0.88 }, 130, 'in'), to({ scaleY: 1 }, 120)];

/** Somebody jumps up and down on the reel that makes the player wait. */
const waitingReel = (id: number, picture: string, tint: string): SourceNode =>
  container(
    { id: `jumper_${id}`, size: full, alpha: 0, states: whileWaiting },
    sprite('fx/halo', { size: ['160%', '120%'], tint, alpha: 0.45, blend: 'add' }),
    glowingFrame(tint, { margin: -4 }),
    sprite(picture, { at: 'bottom', y: 30, size: [92, 92], states: { hop: forever(hop) }, state: 'hop' }),
  );

const sign = (theme: string): SourceNode =>
  container(
    { size: [168, 150], narrow: small, upright: { size: [236, 112] } },
    sprite(`${theme}/panel`, { size: full }),
    container(
      {
        id: trigger,
        y: -20,
        narrow: { y: -14, scale: 0.72 },
        upright: { x: -62, y: 0, scale: 1 },
        states: { play: [sound('level-up'), par(on('keeper', repeat(3, hop)), flare(900), burst(140, 900))] },
      },
      flash('#ffd08a'),
      sprite(`${theme}/kangaroo`, { id: 'keeper', size: [96, 96] }),
      sparks,
    ),
    text('machine_free_spins', 'caption', {
      at: 'bottom',
      y: -12,
      size: [140, 22],
      fontSize: 19,
      ...onlyWithRoom,
      upright: { at: 'right', x: -16, y: 0, size: [96, 22], scale: 1.2 }, // the counter covers it
    }),
    container(
      {
        id: counter,
        at: 'bottom',
        y: -34,
        size: [136, 42],
        hidden: true,
        narrow: { y: -2, scale: 0.74 },
        upright: { at: 'right', x: -12, y: 0, scale: 1, size: [124, 46] },
        states: {
          show: [to({ visible: true }), to({ scale: [0, 1] }, 320, 'spring')],
          hide: [to({ scale: 0 }, 200, 'in'), to({ visible: false })],
        },
      },
      sprite('ui/meter-red', { size: full }),
      text('', 'amount', { id: 'value', size: full, margin: [10, 2, 10, 4], fontSize: 30 }),
    ),
  );

/** On the upper edge of their reel, for as long as that takes. */
const jumpers = (theme: string, machine: Machine): SourceNode =>
  columnsOf(machine, (reel, place) =>
    container(
      place,
      container(
        {
          id: jumperOn(reel),
          at: 'top',
          y: -30,
          size: [84, 84],
          alpha: 0,
          states: {
            bounce: [
              to({ alpha: 1 }),
              par(to({ y: [-120, 0] }, 240, 'in'), to({ scaleY: [1.2, 0.84] }, 240)),
              to({ scaleY: 1 }, 160, 'spring'),
            ],
            stop: [hop, par(to({ y: -130 }, 260), to({ alpha: 0 }, 260)), to({ y: 0 })],
          },
        },
        sprite(`${theme}/kangaroo`, { size: full }),
      ),
    ),
  );

export const look: Look = (theme, machine) => ({
  around: {
    left: sign(theme),
    inside: withAnticipatorLayers,
    lights: { freeSpins_1: ['#d83c50', '#ff5a20'] },
    reels: [
      jumpers(theme, machine),
      container(
        {
          id: boomerangNode,
          size: [220, 220],
          alpha: 0,
          states: {
            round: [
              sound('spin'),
              to({ alpha: 1 }),
              par(to({ angle: [0, 1080] }, 1000, 'linear'), [
                to({ x: [0, 300], y: [0, -110] }, 250, 'linear'),
                to({ x: -300, y: -90 }, 400, 'linear'),
                to({ x: 0, y: 60 }, 350, 'linear'),
              ]),
              to({ alpha: 0 }, 160),
            ],
          },
        },
        halo(260, '#ffe09a', { alpha: 0.5 }),
        sprite(`symbols/${theme}-boomerang-gold`, { size: [190, 190] }),
      ),
    ],
  },
  scenes: {
    'slot/anticipators/reel.object': container(
      { size: full },
      waitingReel(0, `symbols/${theme}-scatter`, '#ffd08a'),
      waitingReel(1, `symbols/${theme}-joey`, '#ff9a7a'),
    ),
    [frameScene]: container(
      {
        ...likeSymbol,
        states: {
          appear: [sound('scatter-1'), par(to({ scale: [1.4, 1], alpha: [0, 1] }, 320, 'spring'), flare(420))],
          rest: to({ alpha: 1, scale: 1 }),
          open: [sound('scatter-2'), par(repeat(2, to({ scale: 1.25 }, 120), to({ scale: 1 }, 150)), flare(600), burst(110))],
        },
        state: 'rest',
      },
      sprite(`${theme}/frame`, { size: [152, 140] }),
      flash('#ffd08a'),
      sparks,
    ),
    [boomerangScene]: container(
      { states: { whirl: on('wood', to({ angle: [0, 720] }, 420, 'linear')) } },
      rays(240, '#ffe09a', { alpha: 0.6 }),
      sprite(`symbols/${theme}-boomerang-gold`, { id: 'wood', size: [140, 140] }),
    ),
  },
});

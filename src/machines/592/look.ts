import {
  container,
  full,
  looks,
  on,
  par,
  repeat,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flare, flash } from '../../machine/look/light.ts';
import { type Look, likeSymbol, onlyWithRoom } from '../../machine/look/parts.ts';
import { range } from '../../runtime/numbers.ts';
import { animIconNodeAmount, blueIconNodeId, heistCounterTxtNodeId, heistIconGoldNodeId, lootScene, torchScene } from './heist.ts';

/** It lies empty until something falls into it. */
const pocket = (id: string, picture: string, size: number): SourceNode =>
  container(
    {
      id,
      size: [size, size],
      states: {
        default: [on('loot', to({ tint: '#d0dcff', scale: 0.84 }, 160)), on('flash', to({ alpha: 0 }))],
        collect: [sound('coin', 0.7), par(on('loot', to({ tint: '#ffffff' }), to({ scale: [1.7, 1] }, 300, 'spring')), flare(320))],
      },
    },
    sprite('ui/inset', { size: full }),
    flash('#9ad0ff'),
    sprite(picture, { id: 'loot', size: [size - 8, size - 8], tint: '#d0dcff', scale: 0.84 }),
  );

export const look: Look = (theme) => ({
  around: {
    left: container(
      { size: [168, 260], narrow: { size: [108, 220] }, upright: { size: [330, 106] } },
      sprite(`${theme}/panel`, { size: full }),
      container(
        {
          id: 'raccoon',
          at: 'top',
          y: 6,
          size: [120, 104],
          narrow: { scale: 0.72, y: -2 },
          upright: { at: 'left', x: 4, y: 0, scale: 0.88 },
          states: {
            sneak: [
              sound('spin', 0.4),
              on(
                'thief',
                repeat(2, to({ x: 14, y: -8, angle: 7 }, 130), to({ x: -12, y: 0, angle: -7 }, 130)),
                to({ x: 0, y: 0, angle: 0 }, 120),
              ),
            ],
          },
        },
        halo(150, '#9ad0ff', { alpha: 1 }),
        halo(110, '#ffffff', { alpha: 0.7 }),
        sprite(`${theme}/thief`, { id: 'thief', size: [112, 112] }),
      ),
      text('machine_loot', 'caption', {
        y: -2,
        size: [140, 22],
        fontSize: 19,
        ...onlyWithRoom,
        upright: { gone: false, x: -6, y: -30, size: [90, 22] },
      }),
      text('0', 'amount', {
        id: heistCounterTxtNodeId,
        y: 28,
        size: [130, 46],
        fontSize: 42,
        narrow: { y: 6, size: [90, 40] },
        upright: { x: -6, y: 8, size: [90, 44] },
      }),
      row(
        {
          at: 'bottom',
          y: -54,
          gap: 3,
          size: ['own', 34],
          narrow: { scale: 0.66, y: -46 },
          upright: { at: 'top right', x: -12, y: 12, scale: 0.78 },
        },
        range(animIconNodeAmount).map((i) => pocket(blueIconNodeId(i + 1), `${theme}/sapphire`, 34)),
      ),
      container(
        { at: 'bottom', y: -8, size: [60, 44], narrow: { y: -4 }, upright: { at: 'bottom right', x: -46, y: -8 } },
        pocket(heistIconGoldNodeId, `${theme}/gold`, 44),
      ),
    ),
  },
  scenes: {
    // A beam of light finds the symbol, and then something else lies there.
    [torchScene]: container(
      {
        ...likeSymbol,
        states: {
          shine: [
            sound('reel-stop-2', 0.5),
            par(
              on('torch', to({ x: [90, 30], y: [70, 30], alpha: [0, 1] }, 220)),
              on('beam', to({ alpha: [0, 0.9], scale: [0.3, 1.2] }, 240)),
            ),
            wait(110),
          ],
        },
      },
      halo(210, '#fff4b0', { id: 'beam', alpha: 0, blend: 'add' }),
      sprite(`${theme}/torch`, { id: 'torch', size: [80, 80], alpha: 0 }),
    ),
    [lootScene]: container(
      { states: { fly: on('loot', to({ scale: [1, 0.5], angle: [0, 200] }, 560)) } },
      halo(150, '#9ad0ff', { alpha: 0.8, blend: 'add' }),
      looks({ id: 'loot' }, { blue: sprite('symbols/592-sapphire'), gold: sprite('symbols/592-gold') }),
    ),
  },
});

import { container, forever, full, on, par, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { randomWildScene } from '../../machine/kit/wilds.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, showsAndHides, spinsPlaque } from '../../machine/look/parts.ts';
import { mainButton, present, spinsOnLeft } from '../../machine/look/popups.ts';
import {
  catBoxResourceNodeId,
  catResourceNodeId,
  catResourceTextNodeId,
  persistentStateTooltipNodeId,
  wildScene,
  wildsFrame,
} from './cat.ts';

const head = (...steps: Parameters<typeof par>) => on('head', ...steps);
const rest = to({ angle: 0, scale: 1, x: 0, y: 0 }, 160);

export const look: Look = (theme) => {
  const murmur = sound(`${theme}/murmur`, 0.5);
  return {
    around: {
      lights: {
        freeSpins_0: ['#40b8d0', '#10a8c8'],
        freeSpins_1: ['#3898e0', '#1888f0'],
        freeSpins_2: ['#5078f0', '#4060ff'],
        freeSpins_3: ['#8060f0', '#8a40ff'],
      },
      left: container(
        { size: [168, 214], narrow: { size: [108, 170] }, upright: { size: [250, 106] } },
        container(
          {
            id: catResourceNodeId,
            at: 'top',
            size: [160, 140],
            pivot: 'bottom',
            narrow: { scale: 0.7 },
            upright: { at: 'left', x: -8, scale: 0.8 },
            states: {
              default: [head(rest)],
              blink: [
                murmur,
                head(to({ scaleY: 0.94 }, 90), to({ scaleY: 1 }, 120), wait(300), to({ scaleY: 0.94 }, 90), to({ scaleY: 1 }, 120)),
              ],
              yawn: [murmur, head(to({ angle: -9, y: -6, scaleY: 1.1 }, 600), wait(500), rest)],
              sniff: [murmur, head(repeat(3, to({ y: -6, x: 5 }, 130), to({ y: 0, x: 0 }, 130)), rest)],
              purr: [murmur, head(repeat(4, to({ scaleX: 1.05 }, 90), to({ scaleX: 1 }, 90)), rest)],
              lick: [murmur, head(to({ angle: 8, x: 6 }, 160), repeat(2, to({ y: 6 }, 90), to({ y: 0 }, 90)), rest)],
              pukeStart: [
                head(repeat(4, to({ scaleX: 1.1, scaleY: 0.92 }, 90), to({ scaleX: 0.96, scaleY: 1.04 }, 90))),
                sound(`${theme}/meow-1`),
                par(head(to({ angle: -16, scale: 1.16 }, 140), to({ angle: 10, scale: 1.08 }, 200, 'spring')), flare(500)),
              ],
            },
          },
          halo(170, '#fff0c0', { alpha: 0.5 }),
          flash('#ffd27a'),
          sprite(`${theme}/cat`, { id: 'head', size: [138, 138], pivot: 'bottom' }),
        ),
        container(
          {
            id: catBoxResourceNodeId,
            at: 'bottom',
            size: [168, 94],
            narrow: { scale: 0.66, y: 2 },
            upright: { at: 'right', x: 6, scale: 0.86 },
            states: {
              default: on('light', to({ alpha: 0 }, 200)),
              open: [sound('reel-stop-1', 0.5), on('wood', to({ scaleY: 0.88 }, 90), to({ scaleY: 1 }, 260, 'spring'))],
              glow: on('light', to({ alpha: [0, 0.9] }, 160), to({ alpha: 0 }, 520)),
            },
          },
          sprite('fx/halo', { id: 'light', size: [260, 180], tint: '#ffe46a', alpha: 0, blend: 'add' }),
          container(
            { id: 'wood', pivot: 'bottom' },
            sprite(`${theme}/crate`, { size: [168, 98] }),
            text('0', 'shout', { id: catResourceTextNodeId, y: 6, size: [120, 62], fontSize: 54 }),
          ),
        ),
        container(
          {
            id: persistentStateTooltipNodeId,
            at: 'top left',
            y: -50,
            size: [300, 62],
            hidden: true,
            upright: { y: -64 },
            states: {
              default: to({ visible: false }),
              show: [to({ visible: true, alpha: 1 }), to({ scale: [0.5, 1] }, 240, 'spring')],
              hide: [to({ alpha: 0 }, 240), to({ visible: false })],
            },
          },
          sprite(`${theme}/panel`, { size: full }),
          text('machine_box_of_bet', 'body', { size: full, margin: [12, 4, 12, 4], wrap: true, fontSize: 20 }),
        ),
      ),
      reels: [
        spinsPlaque,
        container(
          { id: wildsFrame, size: full, hidden: true, states: { default: to({ visible: false }), show: to({ visible: true }) } },
          glowingFrame('#ffd27a', { margin: -10 }),
        ),
      ],
    },
    scenes: {
      [wildScene]: container(
        { states: { fly: on('wild', to({ scale: [0.5, 1], angle: [0, 360] }, 480)) } },
        halo(170, '#ffd27a', { alpha: 0.9, blend: 'add' }),
        sprite(`symbols/${theme}-wild`, { id: 'wild', size: [120, 120] }),
      ),
      // A net comes down with a wild in it, and is drawn up again.
      [randomWildScene]: container(
        {
          ...likeSymbol,
          states: {
            fall: [
              sound('scatter-1', 0.5),
              par(on('net', to({ y: [-300, 0] }, 380, 'out')), on('catch', to({ y: [-300, 0] }, 380, 'out'))),
              on('catch', to({ scaleX: 1.14, scaleY: 0.9 }, 70), to({ scale: 1 }, 200, 'spring')),
              par(on('net', par(to({ y: -300 }, 360, 'in'), to({ alpha: 0 }, 360, 'in'))), flare(420), burst(100, 420)),
            ],
          },
        },
        flash('#9ae0ff'),
        sprite(`symbols/${theme}-wild`, { id: 'catch', y: -300 }),
        sprite(`${theme}/net`, { id: 'net', y: -300, size: [166, 166] }),
        sparks,
      ),
      'slot/popups/freespins/guaranteedWilds.object': present(
        theme,
        'machine_congratulations',
        mainButton('btn_start'),
        halo(560, '#ffd27a', { y: -50, alpha: 0.9 }),
        container({ id: 'spins', size: full, states: { beside: to({ x: 0 }), alone: to({ x: 150 }) } }, spinsOnLeft({ y: 50 })),
        container(
          { id: 'nets', size: full, states: showsAndHides },
          container(
            { x: 150, y: -46, size: [230, 220] },
            sprite(`${theme}/net`, {
              size: [220, 220],
              states: { swing: forever(to({ angle: 4 }, 900, 'linear'), to({ angle: -4 }, 900, 'linear')) },
              state: 'swing',
            }),
            sprite(`symbols/${theme}-wild`, { y: -10, size: [120, 120] }),
            text('', 'shout', { id: 'upgraded_guaranteed_wilds_txt', at: 'bottom right', x: 4, y: 6, size: [100, 100], fontSize: 96 }),
          ),
          text('machine_wilds_in_nets', 'body', { at: 'bottom', y: -30, size: ['100%', 28], fontSize: 22 }),
        ),
      ),
    },
  };
};

import { clip, container, full, on, par, repeat, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { randomWildScene } from '../../machine/kit/wilds.ts';
import { glowingFrame } from '../../machine/look/light.ts';
import { type Look, small, whileWaiting, withAnticipatorLayers } from '../../machine/look/parts.ts';
import { hint, mainButton, present, total } from '../../machine/look/popups.ts';
import { averageBetText, indicator, showGameCrazeOffPopupPath, showGameCrazeOnPopupPath } from './game-craze.ts';
import { anticipatorFrameTemplate, tailScene } from './machine.ts';
import { waveScene } from './tide.ts';

const paddling = (times: number, ms: number) => repeat(times, to({ angle: -12 }, ms), to({ angle: 12 }, ms));

/** Three turtles swim before the moon, and the words rise from the sea. */
const announcement = (theme: string, words: string, below: string, isOn: boolean): SourceNode =>
  container(
    {
      states: {
        show: [
          sound(isOn ? 'win-3' : 'popup-open'),
          par(
            to({ alpha: [0, 1] }, 200),
            on('words', to({ y: [90, -60], scale: [0.4, 1] }, 480, 'spring')),
            ...[0, 1, 2].map((i) =>
              on(
                `turtle_${i}`,
                par(to({ x: isOn ? [-760, -240 + 240 * i] : [-240 + 240 * i, 900] }, 900, isOn ? 'out' : 'in'), paddling(3, 140)),
              ),
            ),
          ),
          wait(isOn ? 1100 : 500),
        ],
        hide: to({ alpha: 0 }, 240, 'in'),
      },
    },
    sprite('fx/halo', { size: ['160%', '150%'], tint: isOn ? '#0c2c6c' : '#0a1430', alpha: 0.9 }),
    container(
      { fit: 0.94, size: [1000, 560], upright: { size: [700, 620] } },
      rays(1100, '#cfe4ff', { y: -60, alpha: isOn ? 0.6 : 0.25 }),
      halo(520, '#f4f8ff', { y: -60, alpha: 0.8 }),
      text(words, 'shout', { id: 'words', y: -60, size: [900, 190], fontSize: 150, upright: { size: [690, 190] } }),
      text(below, 'title', { y: 66, size: [880, 50], fontSize: 38, upright: { y: 76, size: [640, 96] } }),
      [0, 1, 2].map((i) => sprite(`${theme}/turtle`, { id: `turtle_${i}`, x: -240 + 240 * i, y: 184, size: [190, 190] })),
    ),
  );

const start = (theme: string, title: string, caption: string, sentence: string): SourceNode =>
  present(
    theme,
    title,
    mainButton('btn_start'),
    halo(560, '#8ac8ff', { y: -40, alpha: 0.9 }),
    [-1, 1].map((side) => sprite(`${theme}/turtle`, { x: side * 214, y: -40, size: [190, 190], angle: side * 14 })),
    text('', 'shout', { id: 'txt_freeSpins', y: -70, size: [300, 210], fontSize: 190 }),
    text(caption, 'title', { y: 52, size: [520, 54], fontSize: 44 }),
    hint(sentence),
  );

export const look: Look = (theme) => ({
  around: {
    inside: withAnticipatorLayers,
    lights: { freeSpins_1: ['#6a4ce0', '#9a3cff'] },
    right: container(
      {
        id: indicator,
        size: [168, 92],
        narrow: small,
        hidden: true,
        states: {
          show: [to({ visible: true }), to({ scale: [0, 1] }, 360, 'spring')],
          hide: [to({ scale: 0 }, 200, 'in'), to({ visible: false })],
        },
      },
      sprite(`${theme}/panel`, { size: full }),
      text('machine_average_bet', 'caption', {
        at: 'top',
        y: 14,
        size: [146, 24],
        fontSize: 19,
        wrap: true,
        narrow: { size: [94, 40] },
      }),
      text('', 'amount', {
        id: averageBetText,
        at: 'bottom',
        y: -14,
        size: [142, 42],
        fontSize: 37,
        narrow: { y: -10, size: [92, 38] },
      }),
    ),
  },
  scenes: {
    'slot/anticipators/reel.object': container(
      { size: full },
      container(
        { id: anticipatorFrameTemplate, size: full, alpha: 0, states: whileWaiting },
        sprite('fx/halo', { size: ['170%', '120%'], tint: '#8ad0ff', alpha: 0.5, blend: 'add' }),
        glowingFrame('#bfe8ff', { margin: -4 }),
      ),
    ),
    [tailScene]: container(
      { states: { paddle: par(on('hatchling', paddling(4, 110)), to({ scale: [0.9, 0.55] }, 900)) } },
      sprite('fx/halo', { size: [260, 110], x: -50, tint: '#9adcff', alpha: 0.8, blend: 'add' }),
      container({ id: 'hatchling' }, sprite(`${theme}/turtle`, { size: [130, 130] })),
    ),
    // A turtle swims in from the left and leaves a wild behind.
    [randomWildScene]: container(
      {
        states: {
          fall: [
            sound('scatter-1', 0.6),
            par(on('turtle', to({ x: [-420, 0] }, 420), paddling(2, 90)), on('foam', to({ alpha: [0, 0.9] }, 380))),
            par(
              on('turtle', to({ scale: 0 }, 180, 'in')),
              on('wild', to({ visible: true, scale: [0, 1] }, 320, 'spring')),
              on('foam', to({ alpha: 0 }, 320)),
            ),
          ],
        },
      },
      sprite('fx/halo', { id: 'foam', size: ['180%', '120%'], tint: '#b8ecff', alpha: 0, blend: 'add' }),
      container(
        { id: 'wild', hidden: true, size: full },
        sprite('ui/panel-gold', { size: full, margin: 3 }),
        halo(170, '#fff6b8'),
        sprite(`symbols/${theme}-wild`),
      ),
      sprite(`${theme}/turtle`, { id: 'turtle', x: -420, size: [140, 140] }),
    ),
    [waveScene]: clip(
      {
        states: {
          show: [
            sound('spin'),
            par(on('near', to({ x: [-2400, 2300] }, 1150, 'linear')), on('far', to({ x: [-2600, 2500] }, 1250, 'linear')), [
              wait(400),
              sound('coins', 0.5),
            ]),
          ],
        },
      },
      sprite(`${theme}/wave`, { id: 'far', x: -2600, y: -40, size: [2300, 1500], brightness: 0.7 }),
      sprite(`${theme}/wave`, { id: 'near', x: -2400, y: 60, size: [2200, 1500] }),
    ),
    [showGameCrazeOnPopupPath]: announcement(theme, 'machine_craze_title', 'machine_craze_on', true),
    [showGameCrazeOffPopupPath]: announcement(theme, 'machine_craze_over', 'machine_craze_off', false),
    'slot/popups/freespins/start.object': start(theme, 'machine_congratulations', 'machine_free_spins', 'machine_retrigger_hint'),
    'slot/popups/freespins/startGameCraze.object': start(theme, 'machine_craze_title', 'machine_super_free_spins', 'machine_craze_hint'),
    'slot/popups/freespins/complete.object': total(theme, 'machine_well_done', `${theme}-1`),
  },
});

import {
  button,
  container,
  full,
  type Look,
  looks,
  on,
  par,
  scene,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
} from '../../../engine/scenes/source.ts';
import { halo } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { cellsOf, closedThing, counter, nods, roundStage } from '../look.ts';
import { stalls, things } from './fete.ts';

const assets = 'RoundFete';
const places = cellsOf({
  count: stalls,
  columns: 4,
  apart: [292, 0],
  narrow: { columns: 4, apart: [286, 0] },
  upright: { columns: 2, apart: [320, 372] },
});
const laid = cellsOf({ count: things, columns: 3, apart: [250, 0], upright: { columns: 3, apart: [212, 0] } });

const comesAndGoes: States = {
  show: [to({ visible: true }), par(to({ alpha: [0, 1] }, 200), to({ scale: [0.7, 1] }, 400, 'spring'))],
  gone: [par(to({ alpha: 0 }, 240, 'in'), to({ scale: 1.3 }, 240, 'in')), to({ visible: false })],
};

const stall = (i: number): SourceNode =>
  button(
    `game_${i}`,
    {
      size: [270, 330],
      touchable: false,
      ...places[i]!,
      states: {
        solved: [on('open', to({ brightness: 0.5, saturation: 0.5 })), visible('prize', false), visible('won')],
      },
    },
    container(
      { id: 'open' },
      halo(340, '#fff2b0', { alpha: 0.35 }),
      halo(100, '#0a0216', { y: 96, size: [340, 84], alpha: 0.8 }), // its shadow on the square
      sprite(`${assets}/stall-${i}`, { at: 'top', size: [270, 270] }),
      container({ y: -16, size: [112, 112], states: { idle: nods(i, 7) }, state: 'idle' }, sprite(`${assets}/thing-${i}`, { size: full })),
    ),
    container(
      { id: 'prize', at: 'bottom', y: 10, size: [210, 92] },
      sprite('ui/panel-gold', { size: full }),
      text('round_up_to', 'caption', { at: 'top', y: 11, size: [170, 28], fontSize: 23 }),
      text('', 'label', { id: 'best', y: 12, size: [176, 44], fontSize: 38 }),
    ),
    text('', 'amount', { id: 'won', hidden: true, at: 'bottom', y: -8, size: [250, 66], fontSize: 54 }),
  );

const thing = (i: number): SourceNode =>
  closedThing({
    id: `item_${i}`,
    size: [196, 196],
    ...laid[i]!,
    closed: looks(
      { id: 'thing', size: full },
      Object.fromEntries(range(stalls).map((game) => [`game_${game}`, sprite(`${assets}/thing-${game}`, { size: full })])),
    ),
    idle: nods(i, 5),
    faces: {
      win: { picture: 'ui/coins-3', sound: 'coins' },
      lose: { picture: `${assets}/lose`, sound: `${assets}/lose`, tint: '#a0b8ff', scale: 0.8 },
    },
    fontSize: 56,
    more: {
      closed: [
        visible('closed'),
        ...['face_win', 'face_lose', 'value'].map((id) => visible(id, false)),
        to({ brightness: 1, alpha: 1, scaleX: 1 }),
      ],
    },
  });

const sign = (fontSize: number, look: Look): SourceNode =>
  container(
    look,
    sprite('ui/ribbon-purple', { size: full }),
    text('round_fete', 'shout', { size: full, margin: [90, 4, 90, 14], fontSize }),
  );

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    { assets, opens: ['lobby', 'txt_tickets_box', 'txt_total_box'], hero: `${assets}/bear`, tint: '#ffe07a', ribbon: 'gold' },
    sign(56, { at: 'top', y: 4, size: [620, 96], narrow: { gone: true }, upright: { y: 56, size: [640, 100] } }),
    container(
      { id: 'lobby', y: 14, scale: 1.1, narrow: { y: 30, scale: 1.12 }, upright: { scale: 1.14 }, states: comesAndGoes },
      sign(88, { y: -274, size: [960, 150], gone: true, narrow: { gone: false } }),
      range(stalls).map(stall),
    ),
    container(
      {
        id: 'stall',
        hidden: true,
        y: 0,
        scale: 0.94,
        narrow: { y: -72, scale: 1.03 },
        upright: { y: -100, scale: 1 },
        states: { ...comesAndGoes, show: [sound(`${assets}/opens`), comesAndGoes.show!].flat() },
      },
      sign(66, { y: -318, size: [760, 108], gone: true, narrow: { gone: false } }),
      sprite(`${assets}/wall`, { size: [800, 320], upright: { size: [620, 320] } }),
      looks(
        { id: 'front', y: -150, size: [900, 150], upright: { size: [680, 150] } },
        Object.fromEntries(
          range(stalls).map((game) => [
            `game_${game}`,
            container(
              {},
              halo(100, '#0a0216', { y: 560, size: [1040, 130], alpha: 0.8, narrow: { y: 484 }, upright: { y: 690, size: [820, 130] } }),
              sprite(`${assets}/cloth-${game}`, {
                y: 430,
                size: [800, 260],
                narrow: { y: 394, size: [800, 190] },
                upright: { y: 495, size: [620, 390] },
              }),
              sprite(`${assets}/awning-${game}`, { y: 362, size: [824, 110], upright: { size: [644, 120] } }),
              sprite(`${assets}/awning-${game}`, { size: full }),
            ),
          ]),
        ),
      ),
      sprite(`${assets}/counter`, { y: 140, size: [860, 90], upright: { size: [660, 90] } }),
      container({ y: 38 }, range(things).map(thing)),
    ),
    counter({
      id: 'txt_tickets',
      caption: 'round_tickets',
      icon: `${assets}/ticket`,
      at: 'bottom',
      x: -520,
      y: -24,
      width: 206,
      ground: 'blue',
      narrow: { x: -176, y: -44, scale: 1.3 },
      upright: { x: -176, y: -70 },
    }),
    counter({
      id: 'txt_total',
      caption: 'round_total',
      icon: 'ui/coins-2',
      at: 'bottom',
      x: 524,
      y: -24,
      width: 214,
      narrow: { x: 190, y: -44, scale: 1.3 },
      upright: { x: 188, y: -70 },
    }),
  ),
);

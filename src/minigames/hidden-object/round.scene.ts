import {
  button,
  container,
  fill,
  forever,
  full,
  holder,
  on,
  par,
  repeat,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { mark, roundButton } from '../../framework/look/buttons.ts';
import { purse } from '../../framework/look/controls.ts';
import { backgroundSound, field, halo, rays } from '../../framework/look/parts.ts';
import { pageArriving } from '../../framework/look/popups.ts';
import { card, well } from '../../framework/look/theme.ts';
import { range } from '../../runtime/numbers.ts';
import { paintedSize, rooms, sizeOf, spotsIn, things } from './study.ts';
import { ITEMS_TO_FOUND_VOLUME, study } from './theme.ts';

const folder = 'HO/MainScreen';

const spots = { lying: spotsIn(rooms.lying), upright: spotsIn(rooms.upright) };
/** Every other thing stands a little further back, so that its neighbours hide some of it. */
const backToFront = [...things.keys()].sort((a, b) => (a % 2) - (b % 2));
const thing = (i: number): SourceNode => {
  const name = things[i]!;
  return container(
    {
      id: `item_${i}`,
      at: 'top left',
      ...spots.lying.get(name)!,
      size: [sizeOf(name), sizeOf(name)],
      angle: ((i * 37) % 13) - 6,
      upright: { ...spots.upright.get(name)! },
    },
    sprite(`${folder}/thing-${name}`, { size: full }),
  );
};

const fern = (at: 'bottom left' | 'bottom right', x: number): SourceNode =>
  sprite(`${folder}/fern`, { at, x, y: 66, size: [190, 158], upright: { x: x * 0.9, y: 92 } });
const ivy = (x: number, y: number, upright: { readonly x: number; readonly y: number }): SourceNode =>
  sprite(`${folder}/ivy`, { at: 'top left', x, y, size: [146, 70], upright });

/** They stand where code puts them: a point without size. */
const movable = (id: string, size: number, ...children: SourceNode[]): SourceNode =>
  container({ id, at: 'top left', x: -size / 2, y: -size / 2, size: [size, size] }, ...children);

const room = container(
  { margin: [6, 56, 6, 130], upright: { margin: [6, 122, 6, 250] } },
  container(
    { id: 'room', size: rooms.lying.size, fit: 1, upright: { size: rooms.upright.size, fit: 1 } },
    holder('roomLying', { size: paintedSize('lying'), upright: { gone: true } }, sprite(`${folder}/study-lying`, { size: full })),
    holder(
      'roomUpright',
      { size: paintedSize('upright'), gone: true, upright: { gone: false } },
      sprite(`${folder}/study-upright`, { size: full }),
    ),
    button('touchArea', { size: ['120%', '110%'] }),
    container({ id: 'itemPlaceholder', size: full }, backToFront.map(thing)),
    sprite(`${folder}/moonlight`, { y: 40, size: [340, 420], blend: 'screen', upright: { y: -60 } }),
    ivy(40, 136, { x: 20, y: 276 }),
    ivy(1090, 262, { x: 520, y: 546 }),
    ivy(226, 262, { x: 150, y: 410 }),
    fern('bottom left', -84),
    fern('bottom right', 96),
    movable(
      'highlight',
      190,
      container(
        {
          id: 'highlightState',
          state: 'hidden',
          states: {
            hidden: to({ visible: false }),
            shines: [
              to({ visible: true }),
              par(to({ alpha: [0, 1] }, 160), to({ scale: [1.9, 1] }, 420, 'spring')),
              wait(900),
              to({ alpha: 0 }, 400),
              to({ visible: false }),
            ],
          },
        },
        halo(230, '#fff0a0', { alpha: 0.35 }),
        rays(240, '#fff6c8', { turnMs: 6000, alpha: 0.3 }),
        sprite(`${folder}/ring`, { size: [150, 150] }),
      ),
    ),
    movable(
      'missMark',
      56,
      container(
        {
          id: 'missMarkState',
          state: 'hidden',
          states: {
            hidden: to({ visible: false }),
            shown: [
              to({ visible: true }),
              sound(`${folder}/miss`),
              par(to({ alpha: [1, 0] }, 420, 'in'), to({ scale: [0.6, 1.2] }, 420)),
              to({ visible: false }),
            ],
          },
        },
        mark('close', 56, { tint: '#ff7a6a' }),
      ),
    ),
    movable(
      'hintParticle',
      96,
      container(
        {
          id: 'hintParticleState',
          state: 'hide',
          states: {
            show: [to({ visible: true, alpha: 1 }), sound(`${folder}/hint`), forever(to({ scale: 1.25 }, 90), to({ scale: 0.9 }, 90))],
            hide: [to({ alpha: 0 }, 160), to({ visible: false })],
          },
        },
        halo(150, '#ffe46a'),
        rays(150, '#ffffff', { turnMs: 2000 }),
        sprite('fx/glint', { size: [90, 90] }),
      ),
    ),
  ),
);

const slot = (i: number): SourceNode =>
  container(
    { id: `Slot_${i}`, size: [150, 94], upright: { size: [176, 104] } },
    well({}),
    holder('SlotPlaceholder', { size: full }),
    container(
      {
        id: 'NewIndication',
        acceptTouch: false,
        hidden: true,
        states: {
          show: [to({ visible: true }), par(to({ alpha: [0.9, 0] }, 700, 'in'), to({ scale: [0.8, 1.15] }, 700)), to({ visible: false })],
        },
      },
      halo(190, '#fff6c0'),
    ),
  );

const goal = container(
  {
    id: 'goalItem',
    size: full,
    state: 'empty',
    states: {
      empty: [to({ alpha: 0 }), visible('goalMark', false)],
      wanted: [visible('goalMark', false), par(to({ alpha: [0, 1] }, 160), to({ scale: [0.5, 1] }, 320, 'spring'))],
      found: [
        on('goalMark', to({ visible: true }), to({ scale: [2, 1] }, 260, 'spring')),
        sound(`${folder}/collected`),
        wait(260),
        par(to({ alpha: 0 }, 160), to({ scale: 0.7 }, 160, 'in')),
      ],
    },
  },
  sprite(`${folder}/thing-teapot`, { id: 'goalIcon', at: 'top', y: 3, size: [62, 62], stretch: 'fit' }),
  text('', 'label-small', {
    id: 'goalTxt',
    at: 'bottom',
    y: -3,
    size: ['88%', 27],
    fontSize: 22,
    upright: { size: ['74%', 27], scale: 1.22 },
  }),
  container(
    { id: 'goalMark', at: 'top', y: 4, size: [58, 58], hidden: true },
    sprite('kit/medal-green', { size: full }),
    mark('check', 36),
  ),
);

/** With rests: nothing else moves while the player looks, and a screen that stands still isn't drawn again. */
const glow = forever(to({ alpha: 0.9 }, 700), to({ alpha: 0.3 }, 700), wait(3600));

const hint = container(
  { at: 'right', x: -10, size: [124, 94], upright: { at: 'right', x: -8, size: [126, 150] } },
  container(
    {
      id: 'hintTimeIndication',
      states: { '5secLeft': [to({ visible: true }), repeat(6, to({ alpha: [0, 1] }, 160), to({ alpha: 0 }, 240)), to({ visible: false })] },
      hidden: true,
    },
    halo(230, '#ff6a5a'),
  ),
  button(
    'hintBtn',
    { size: full },
    sprite('ui/button-gold-large', { size: full }),
    container(
      {
        id: 'hintBulb',
        state: 'lit',
        states: {
          lit: [visible('moreHints', false), on('bulb', to({ saturation: 1, brightness: 1 })), on('bulbLight', glow)],
          dark: [visible('moreHints', false), on('bulb', to({ saturation: 0.1, brightness: 0.7 })), on('bulbLight', to({ alpha: 0 }))],
          more: [visible('moreHints'), on('bulb', to({ saturation: 0.4, brightness: 0.9 })), on('bulbLight', to({ alpha: 0 }))],
        },
      },
      halo(120, '#ffffff', { id: 'bulbLight', alpha: 0 }),
      sprite('HO/bulb', { id: 'bulb', y: -4, size: [70, 70] }),
      container(
        { id: 'moreHints', at: 'bottom left', x: 6, y: -10, size: [36, 36], hidden: true },
        sprite('kit/medal-green', { size: full }),
        mark('plus', 22),
      ),
    ),
    container(
      { at: 'top right', x: 8, y: -10, size: [46, 42] },
      sprite('ui/badge-red', { size: full }),
      text('', 'badge', { id: 'hintsTxt', size: full, fontSize: 27 }),
    ),
  ),
  container(
    {
      id: 'bubble',
      at: 'top',
      x: -70,
      y: -84,
      size: [250, 66],
      hidden: true,
      acceptTouch: false,
      states: {
        showBublbe: [
          to({ visible: true }),
          par(to({ alpha: [0, 1] }, 140), to({ scale: [0.6, 1] }, 300, 'spring')),
          wait(2600),
          to({ alpha: 0 }, 200),
          to({ visible: false }),
        ],
      },
    },
    card({ ...study, light: '#fff0c8', dark: '#f0c070' }),
    text('hiddenObject_useHint', 'body-dark', { size: ['92%', '90%'], fontSize: 23 }),
  ),
);

const bar = container(
  { at: 'bottom', size: ['100%', 112], upright: { size: ['100%', 246] } },
  sprite('HO/planks', { size: ['102%', 150], at: 'top', upright: { size: ['104%', 290] } }),
  container(
    { size: [1264, 100], y: 2, fit: 1, upright: { size: [712, 222] } },
    row(
      { id: 'goalSlots', x: -28, size: ['own', 94], gap: 8, upright: { at: 'left', x: 8, size: ['own', 'own'], flow: 'down', columns: 3 } },
      range(ITEMS_TO_FOUND_VOLUME).map(slot),
    ),
    field(
      { at: 'left', x: 8, size: [108, 52], upright: { at: 'right', x: -8, y: 84, size: [126, 44] } },
      text('', 'number', { id: 'foundTxt', size: ['92%', '90%'], fontSize: 30 }),
    ),
    container({ size: full, upright: { y: -26 } }, hint),
  ),
);

const clock = container(
  {
    id: 'timer',
    at: 'top',
    y: 4,
    size: [210, 54],
    upright: { y: 74 },
    states: {
      static: [to({ scale: 1 }), on('timeTxt', to({ tint: '#ffffff' }))],
      '10secLeft': [on('timeTxt', to({ tint: '#ff8a7a' })), to({ scale: [1.28, 1] }, 420)],
    },
  },
  field({ size: full }, text('', 'number', { id: 'timeTxt', size: full, margin: [56, 2, 14, 4], fontSize: 36 })),
  sprite('ui/clock', { at: 'left', x: -8, size: [66, 66] }),
  container({ id: 'timerSounds', size: [0, 0], states: { '10secLeftSound': sound(`${folder}/tick`) } }),
);

const main = container(
  { states: pageArriving('room') },
  fill('#0c1c2c', { size: full }),
  room,
  container(
    { safe: true },
    bar,
    clock,
    roundButton('infoBtn', 'info', { colour: 'blue', at: 'top right', x: -88, y: 4, size: 58 }),
    roundButton('closeBtn', 'close', { colour: 'red', at: 'top right', x: -16, y: 4, size: 58 }),
  ),
  purse,
  backgroundSound(`${folder}/music`),
);

export default [scene(`${folder}/Placeholder/sceneHOMainScreen@.object`, main), scene(`${folder}/sceneGoalItem.object`, goal)];

import {
  button,
  type Child,
  container,
  forever,
  full,
  type Look,
  on,
  par,
  row,
  scene,
  sound,
  type SourceNode,
  type States,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton, roundButton, roundFace } from '../../framework/look/buttons.ts';
import { priceButton } from '../../framework/look/controls.ts';
import { floating, halo, rays } from '../../framework/look/parts.ts';
import { present, stage } from '../../framework/look/popups.ts';
import { type Theme, themes } from '../../framework/look/theme.ts';
import { chooseTitle, confirmation, mapGround, picture, plate, tabletHeight, wholeMap } from '../map.look.ts';
import { info } from './info.look.ts';
import { groups } from './kinds.ts';

type Spot = readonly [x: number, y: number, narrowX: number, narrowY: number, uprightX: number, uprightY: number];
/** Of the buildings, from the middle of the ground: on lying screens, on tablets and on upright screens. */
const spots: readonly Spot[] = [
  [-430, 12, -390, -20, -185, -140],
  [-205, 56, -152, 158, 185, -140],
  [205, 56, 152, 158, -185, 260],
  [430, 12, 390, -20, 185, 260],
] as const;

/** The same for barns, whose animals and wheat need more room. */
const barnSpots: readonly Spot[] = [
  [-425, 0, -404, -40, -170, -150],
  [-165, 60, -136, 146, 170, -150],
  [165, 60, 136, 146, -170, 260],
  [425, 0, 404, -40, 170, 260],
];

const shine = forever(to({ scale: 1.08 }, 420, 'linear'), to({ scale: 1 }, 420, 'linear'));
const glow = (alpha: number) => on('glow', to({ alpha }));
/** While the machine works on what has been chosen. */
const chosen: States = {
  load: [glow(1), sound('scatter-2'), forever(to({ scale: 1.2 }, 300), to({ scale: 1 }, 300))],
  build_anim: [
    glow(1),
    sound('win-2'),
    forever(to({ angle: -4 }, 90, 'linear'), to({ angle: 4 }, 180, 'linear'), to({ angle: 0 }, 90, 'linear'), wait(160)),
  ],
};

/** Whether it can be had: then it carries a plus, and until then nothing shows in its place. */
const isThere = (thing: 0 | 1, plus: 0 | 1) => [on('thing', to({ alpha: thing })), on('plus', to({ alpha: plus }))];
const buildingStates: States = {
  off: [glow(0), isThere(0, 0)],
  on: [glow(0), isThere(1, 0)],
  open: [glow(1), isThere(1, 1), shine],
  load: [isThere(1, 0), chosen['load']!],
  build_anim: [isThere(1, 0), chosen['build_anim']!],
};
const plusAt = (x: number, y: number): SourceNode =>
  roundFace('plus', { id: 'plus', colour: 'green', at: 'bottom right', x, y, size: 56, alpha: 0 });
const plus = plusAt(0, 0);
const buttonStates: States = {
  off: [to({ visible: false }), glow(0)],
  on: [to({ visible: true, saturation: 0.5 }), glow(0)],
  open: [to({ visible: true, saturation: 1 }), glow(1), shine],
  ...chosen,
};
const light = (size: number): SourceNode =>
  container({ id: 'glow', alpha: 0 }, rays(size, '#fff2a0', { alpha: 1 }), halo(size * 0.8, '#ffe46a'));

/** A round button on a building. */
const action = (id: string, icon: string, look: Look, ...more: Child[]): SourceNode =>
  button(
    id,
    { size: [78, 78], states: buttonStates, state: 'off', ...look },
    light(140),
    sprite('ui/round-blue', { size: full }),
    sprite(picture(icon), { id: 'thing', y: -2, size: [54, 54] }),
    more,
  );
const counter: SourceNode = text('', 'label', { id: 'txt_counter', x: 13, y: -5, size: [40, 40], fontSize: 32 });

const place = ([x, y, narrowX, narrowY, upX, upY]: Spot, ...children: Child[]): SourceNode => {
  return container({ x, y, size: [250, 270], narrow: { x: narrowX, y: narrowY, scale: 1.08 }, upright: { x: upX, y: upY } }, children);
};

const boat = (group: number): SourceNode =>
  place(
    spots[group - 1]!,
    button(
      `item_${group}`,
      { size: [190, 190], y: -38, states: buildingStates, state: 'off' },
      light(300),
      sprite(picture(`boat-${group}`), { id: 'thing', size: full, ...floating(5, 2600 + group * 300) }),
      plus,
    ),
    container(
      { size: ['100%', 84], at: 'bottom' },
      action(`count_${group}`, 'contract', { x: -48 }, counter),
      container({ id: `set_sailReady_${group}`, x: 48 }, halo(150, '#7aff8a')),
      action(`set_sail_${group}`, 'sail', { x: 48 }),
    ),
  );

const animals = ['cow', 'pig', 'rabbit', 'goat'];
const barn = (group: number): SourceNode =>
  place(
    barnSpots[group - 1]!,
    container(
      {
        id: `plant_${group}`,
        hidden: true,
        at: 'bottom right',
        x: -10,
        y: -92,
        size: [66, 66],
        states: { collected: [sound('coin'), to({ scale: [0, 1.3] }, 360, 'spring'), to({ scale: 1 }, 260)] },
      },
      sprite(picture('sheaf'), { size: full }),
    ),
    button(
      `item_${group}`,
      { size: [190, 190], y: -54, states: buildingStates, state: 'off' },
      light(300),
      sprite(picture(`barn-${group}`), { id: 'thing', size: full }),
      plus,
    ),
    container(
      { id: `animals_${group}`, y: 32, size: [190, 66] },
      [0, 1, 2].map((i) =>
        container(
          {
            id: `animal_${group}_${i}`,
            x: (i - 1) * 58,
            size: [62, 62],
            state: 'away',
            states: {
              away: to({ visible: false }),
              idle: [to({ visible: true }), forever(wait(300 + i * 420), to({ y: -9 }, 160), to({ y: 0 }, 200, 'in'), wait(900))],
            },
          },
          sprite(picture(animals[group - 1]!), { size: full }),
        ),
      ),
    ),
    container(
      { size: ['100%', 84], at: 'bottom', y: 14 },
      action(`item_${group}_btn`, 'more', { x: -48 }),
      action(`count_${group}`, 'feed', { x: 48 }, counter),
      container(
        { id: `plate_${group}`, hidden: true, at: 'bottom right', x: -24, y: 12, size: [112, 36] },
        sprite('ui/badge-green', { size: full }),
        text('progressMap_feed', 'label', { size: full, margin: 5, fontSize: 22 }),
      ),
    ),
  );

const guard = (icon: string, look: Look): SourceNode =>
  button(
    'item_0',
    {
      size: [130, 130],
      state: 'away',
      states: { away: buildingStates['off']!, open: buildingStates['open']!, here: buildingStates['on']!, load: buildingStates['load']! },
      ...look,
    },
    light(220),
    sprite(picture(icon), { id: 'thing', size: full }),
    plusAt(22, 12), // beside the face
  );

interface Buildings {
  readonly folder: string;
  readonly theme: Theme;
  readonly ground: string;
  readonly words: string;
}
const buildingMap = ({ folder, theme, ground, words }: Buildings, onGround: readonly Child[], ...more: Child[]) =>
  scene(
    `ProgressMapsModule/${folder}/scene@.object`,
    container(
      {},
      stage('blue'),
      container(
        wholeMap,
        container(
          { y: 3, size: [1120, 470], narrow: { y: 0, size: [1120, tabletHeight] }, upright: { y: 0, size: [640, 950] } },
          mapGround(ground),
          onGround,
        ),
        text(words, 'title', { at: 'top', y: 0, size: [420, 60], fontSize: 48, narrow: { y: 20 }, upright: { y: 38, size: [560, 70] } }),
        chooseTitle('progressMap_choose', { y: -222, size: [360, 50], narrow: { y: -306 }, upright: { y: -430, size: [420, 56] } }),
        roundButton('infoBtn', 'info', { at: 'top right', x: -26, y: 18, size: 68, upright: { y: 26 } }),
        captionButton('btn_backToGame', 'progressMap_back', {
          at: 'bottom right',
          x: -50,
          y: -4,
          size: [220, 72],
          upright: { at: 'bottom', x: 0, y: -26 },
        }),
        more,
      ),
      confirmation(theme, 'progressMap_yes', 'progressMap_no'),
    ),
  );

/** Says five different things. */
const voices: States = Object.fromEntries(
  ['scatter-1', 'scatter-2', 'coin', 'spin', 'win-1'].map((name, i) => [
    `sound_${i}`,
    [sound(name), par(to({ angle: [-8, 0] }, 360, 'spring'), to({ scale: [1.12, 1] }, 360))],
  ]),
);

const boats = { folder: 'progressMap_2', theme: themes.ocean, ground: 'bay', words: 'progressMap_boats' };
const barns = { folder: 'progressMap_0', theme: themes.jungle, ground: 'farm', words: 'progressMap_barns' };

export default [
  buildingMap(
    boats,
    [groups.map(boat), guard('guard', { y: -56, narrow: { y: -96, scale: 1.3 }, upright: { y: 0, scale: 1.2 } })],
    container(
      { at: 'top left', x: 60, y: 2, size: [260, 76], upright: { at: 'top', x: 0, y: 114 } },
      plate(boats.theme, 'progressMap_averageBet', '_txt_averageBet', 32),
    ),
    row(
      { at: 'bottom left', x: 60, y: -4, gap: 16, size: ['own', 72], upright: { at: 'bottom', x: 0, y: -118 } },
      container({ size: [230, 72] }, captionButton('randomBtn', 'progressMap_surprise', { colour: 'gold', size: full, states: voices })),
      captionButton('sellBtn', 'progressMap_sellAll', { colour: 'blue', size: [230, 72] }),
    ),
  ),
  buildingMap(barns, [groups.map(barn), guard('dog', { y: -100, narrow: { y: -124, scale: 1.3 }, upright: { y: 84, scale: 1.2 } })]),
  info('progressMap_2', boats.theme, [
    ['boat-1', 'progressMap_boats_1'],
    ['contract', 'progressMap_boats_2'],
    ['guard', 'progressMap_boats_3'],
  ]),
  info('progressMap_0', barns.theme, [
    ['barn-1', 'progressMap_barns_1'],
    ['cow', 'progressMap_barns_2'],
    ['dog', 'progressMap_barns_3'],
  ]),
  scene(
    'ProgressMapsModule/progressMap_2/sceneGuardOffer.object',
    present(
      { size: [560, 520], y: -8, narrow: { y: -30 }, title: 'progressMap_guard', close: 'closeBtn', ground: 'teal' },
      halo(360, '#fff0a0', { y: -60 }),
      sprite(picture('guard'), { y: -70, size: [230, 230] }),
      text('progressMap_guardLine', 'body', { y: 92, size: [460, 80], wrap: true, fontSize: 25 }),
      priceButton('buyBtn', { at: 'bottom', y: -4 }),
    ),
  ),
];

import {
  button,
  clip,
  column,
  container,
  forever,
  full,
  list,
  type Look,
  looks,
  on,
  par,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visibleOnly,
  wait,
} from '../../../engine/scenes/source.ts';
import { arena } from '../../../framework/look/arena.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { crossedOut, tip } from '../../../framework/look/controls.ts';
import { field, floating, halo } from '../../../framework/look/parts.ts';
import { message } from '../../../framework/look/popups.ts';
import { card, golden, type Theme, well } from '../../../framework/look/theme.ts';

const theme: Theme = { light: '#58b848', dark: '#0c4a52', accent: '#e8383c', glow: '#f4ffa8' };

/** A value between its two steps. */
const stepper = (caption: string, place: number, valueId: string, look: Look, ...behind: SourceNode[]): SourceNode =>
  container(
    { size: [340, 96], ...look },
    behind,
    text(caption, 'caption', { at: 'top', size: ['100%', 24], fontSize: 22 }),
    container(
      { at: 'bottom', size: ['100%', 68] },
      field({ size: [200, 56] }, text('', 'number', { id: valueId, size: full, margin: [10, 2, 10, 6], fontSize: 38 })),
      roundButton(`minusBtn${place}`, 'minus', { colour: 'blue', at: 'left', size: 68 }),
      roundButton(`plusBtn${place}`, 'plus', { colour: 'green', at: 'right', size: 68 }),
    ),
  );

const steps = looks(
  { id: 'steps', size: ['100%', 98], upright: { size: ['100%', 206] } },
  {
    none: text('featureChoice_first', 'body', { size: ['90%', 60], wrap: true, fontSize: 26 }),
    single: stepper('featureChoice_freeSpins', 0, 'freeSpinsTxt0', {}),
    double: row(
      { size: ['own', 'own'], gap: 32, fit: 1, upright: { flow: 'down', gap: 12 } },
      stepper('featureChoice_freeSpins', 1, 'freeSpinsTxt1', {}),
      stepper('featureChoice_multiplier', 2, 'multiplierTxt', {}),
    ),
  },
);

const prices = looks(
  { id: 'prices', size: [300, 92], at: 'left', narrow: { size: [250, 92] } },
  {
    none: container({}),
    fullPrice: text('', 'number', { id: 'priceTagTxt', size: [280, 60], fontSize: 42, narrow: { size: [240, 60] } }),
    discount: row(
      { size: ['own', 'own'], gap: 12, fit: 1 },
      container(
        { size: [84, 84], angle: -8 },
        sprite('ui/burst-red', { size: full }),
        text('', 'label-burst', { id: 'discountTxt', size: full, margin: 12, fontSize: 24 }),
      ),
      column(
        { size: [190, 'own'], gap: 2 },
        crossedOut(text('', 'label-small', { id: 'oldPriceTagTxt', fontSize: 22 })),
        text('', 'number', { id: 'newPriceTagTxt', size: [190, 42], fontSize: 36 }),
        text('', 'caption', { id: 'discountTimerTxt', size: [190, 22], fontSize: 22 }),
      ),
    ),
  },
);

const hero = container(
  {
    id: 'mascot',
    upright: { y: -28, scale: 0.9 },
    states: {
      idle: [on('toad', to({ angle: 0 }, 120)), on('toad', to({ scale: 1 }, 120)), on('zzz', to({ alpha: 0 }))],
      bored: [
        on('zzz', par(to({ alpha: [0, 1] }, 300), to({ y: [-50, -90] }, 1400))),
        on('toad', par(to({ angle: -9 }, 500), to({ scale: 0.95 }, 500))),
        wait(700),
        on('toad', par(to({ angle: 0 }, 300, 'spring'), to({ scale: 1 }, 300, 'spring'))),
      ],
      select: [
        sound('win-1'),
        on('toad', par(to({ scale: 1.14 }, 140), to({ y: -46 }, 160))),
        on('toad', par(to({ scale: 1 }, 320, 'spring'), to({ y: -24 }, 240, 'in'))),
      ],
    },
    state: 'idle',
  },
  sprite('FeatureChoice/toadstool', { y: 74, size: [230, 230] }),
  sprite('FeatureChoice/toad', { id: 'toad', y: -24, size: [230, 230] }),
  text('Z z', 'title', { id: 'zzz', x: 116, y: -50, alpha: 0, fontSize: 44 }),
);

const side = container(
  {},
  container(
    {
      id: 'chooseTooltip',
      at: 'top',
      y: -92,
      size: [300, 100],
      state: 'hide',
      states: { show: par(to({ alpha: [0, 1] }, 160), to({ scale: [0.8, 1] }, 240, 'spring')), hide: to({ alpha: 0 }, 160) },
      touchable: false,
      order: 1,
    },
    card({ ...theme, light: '#fffbe0', dark: '#ffe9a8' }, { edge: 'gold' }),
    text('featureChoice_moreClovers', 'caption-dark', { size: full, margin: 12, wrap: true, fontSize: 22 }),
  ),
  column(
    { size: full, gap: 10 },
    captionButton('mascotChooseBtn', 'featureChoice_mascot', { colour: 'gold', size: [260, 72], fontSize: 26 }),
    container(
      { size: [260, 52] },
      sprite('ui/field', { size: full }),
      sprite('FeatureChoice/clover', { at: 'left', x: 8, size: [42, 42] }),
      text('', 'number', { id: 'balanceTxt', size: full, margin: [56, 2, 14, 5], fontSize: 32 }),
    ),
    row(
      { size: ['own', 34], gap: 8 },
      text('featureChoice_averageBet', 'caption', { size: ['own', 26], fontSize: 22 }),
      sprite('ui/coin', { size: [26, 26] }),
      text('', 'label-small', { id: 'averageBetTxt', fontSize: 23 }),
    ),
  ),
);

const main = arena(
  { theme, title: 'featureChoice_title', hero, side, timer: false, info: false },
  column(
    { size: full, gap: 12 },
    list('modesList', { flow: 'right', gap: 12, size: ['100%', 92] }),
    well(
      { size: ['100%', '100%'] },
      // Upright the words lie above what stands right of its middle.
      clip({ size: full, margin: 6 }, container({ id: 'panelBackground', size: full, upright: { at: 'right', size: ['150%', '100%'] } })),
      container(
        {
          at: 'bottom left',
          x: 14,
          y: -14,
          size: ['46%', 86],
          narrow: { size: ['46%', 112] },
          upright: { at: 'top left', y: 14, size: ['95%', 76] },
        },
        sprite('ui/inset', { size: full }),
        text('', 'body', { id: 'panelTxt', size: full, margin: [14, 6, 14, 8], wrap: true, fontSize: 23, align: 'left' }),
      ),
    ),
    container(
      {
        id: 'invitation',
        size: ['100%', 98],
        upright: { size: ['100%', 206] },
        state: 'rest',
        states: {
          rest: on('more', to({ alpha: 0 }, 160)),
          invite: on('more', forever(to({ alpha: 0.5 }, 700, 'linear'), to({ alpha: 0.1 }, 700, 'linear'))),
        },
      },
      halo(300, theme.glow, { id: 'more', alpha: 0 }),
      steps,
    ),
    container(
      { size: ['100%', 92] },
      prices,
      captionButton('goBtn', 'featureChoice_go', { at: 'right', size: [340, 88], fontSize: 44, narrow: { size: [280, 88] } }),
    ),
  ),
);

const modeButton = button(
  'btnFeatureName',
  { size: [250, 84], narrow: { size: [188, 84] }, upright: { size: [200, 84] } },
  looks({ id: 'btnColorMode' }, { default: card({ ...theme, light: theme.dark }), selected: card(golden) }),
  text('', 'label', { id: 'featureModesTitles', size: full, margin: [14, 6, 14, 8], wrap: true, fontSize: 24 }),
  container(
    { id: 'featureModesNewLabel', at: 'top right', x: 4, y: -6, size: [66, 32], hidden: true },
    sprite('ui/badge-red', { size: full }),
    text('featureChoice_new', 'badge', { fontSize: 22 }),
  ),
);

const choose = message(
  { size: [680, 520], title: 'featureChoice_idea', close: 'closeBtn', ground: 'blue' },
  container(
    { at: 'top', y: 8, size: ['100%', 166] },
    well({ size: [560, 166] }, container({ id: 'chosenModePicture', size: full, margin: 6 })),
    container(
      { at: 'bottom', y: -6, size: [548, 42] },
      sprite('ui/field', { size: full }),
      text('', 'label', { id: 'chosenModeTxt', size: [500, 36], fontSize: 28 }),
    ),
  ),
  sprite('FeatureChoice/toad', { at: 'left', x: -126, y: 50, size: [210, 210], upright: { x: -50, size: [160, 160] }, ...floating(6) }),
  row(
    { y: 26, size: ['own', 70], gap: 24 },
    text('', 'amount', { id: 'chosenSpinsTxt', fontSize: 46 }),
    text('', 'title', { id: 'chosenMultiplierTxt', fontSize: 56 }),
  ),
  text('', 'number', { id: 'chosenPriceTxt', y: 86, size: [300, 40], fontSize: 32 }),
  row(
    { at: 'bottom', y: -4, size: ['own', 80], gap: 20 },
    captionButton('anotherBtn', 'featureChoice_another', { colour: 'blue', size: [264, 76], fontSize: 26 }),
    captionButton('takeBtn', 'featureChoice_take', { size: [250, 76] }),
  ),
);

/** Each finger hangs on its second bone, and its tip on the third, which stands out by so many units. */
const finger = (name: string, x: number, y: number, stretch: number, angle = 0): SourceNode =>
  container(
    { id: `${name}02`, x, y, angle, size: [32, 46], pivot: 'bottom' },
    container({ id: `${name}03`, y: -stretch, size: [32, 44], pivot: 'bottom' }, sprite('FeatureChoice/fingertip')),
    sprite('FeatureChoice/finger'),
  );
/** The index finger's tip lies at its origin. */
const hand = container(
  { id: 'hand', size: [0, 0], angle: -24 },
  container(
    { size: [0, 0], scale: 1.15 },
    sprite('FeatureChoice/palm', { x: 25, y: 86 }),
    finger('Right_flick_thumb_bone', -1, 73, 8, -52),
    finger('Right_flick_middle_bone', 21, 67, 11),
    finger('Right_slection_index_bone', 0, 43, 23),
  ),
);

const saying = (state: string, line: string): SourceNode =>
  container(
    { id: state, size: [460, 'own'], hidden: true },
    card(theme, { edge: 'gold' }),
    column({ size: ['100%', 'own'], margin: [20, 18, 20, 22] }, text(line, 'body', { size: ['100%', 'own'], wrap: true, fontSize: 26 })),
  );
const says = (shown: string) => visibleOnly(['line1', 'line3'], shown);
const springs = par(to({ alpha: [0, 1] }, 160), to({ scale: [0.8, 1] }, 260, 'spring'));

const tutorialStep = container(
  {},
  container(
    {
      id: 'firstTimeTooltip',
      at: 'bottom left',
      x: 40,
      y: -30,
      size: [460, 190],
      upright: { at: 'top', x: 0, y: 60 },
      state: 'hide',
      states: {
        hide: to({ alpha: 0 }),
        show1: [says('line1'), springs],
        show3: [says('line3'), springs],
      },
      touchable: false,
    },
    saying('line1', 'featureChoice_tutorial1'),
    saying('line3', 'featureChoice_tutorial3'),
  ),
  container({ touchable: false }, hand),
);

/** Stands beside the button that the hand presses. */
const handTip = tip(theme, { width: 380 }, text('featureChoice_tutorial2', 'body', { size: ['100%', 'own'], wrap: true, fontSize: 26 }));

export default [
  scene('FeatureChoice/Tutorial2/sceneHandTip.object', handTip),
  scene('FeatureChoice/sceneFC@.object', main),
  scene('FeatureChoice/sceneChoose@.object', choose),
  scene('FeatureChoice/sceneButtonsItems.object', modeButton),
  scene('FeatureChoice/Tutorial2/step_2_scene@.object', tutorialStep),
];

import {
  button,
  type Child,
  clip,
  column,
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
  type States,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton, closeButton, mark } from '../../../framework/look/buttons.ts';
import { purse, showingOnly } from '../../../framework/look/controls.ts';
import { coinShower, confetti, risingSparks } from '../../../framework/look/particles.ts';
import { glint, halo, landscape, rays } from '../../../framework/look/parts.ts';
import { onStage, stage } from '../../../framework/look/popups.ts';
import { card, type Theme, themes } from '../../../framework/look/theme.ts';

const main = 'AceMachine/MainScreen';
const velvet: Theme = { light: '#c8204c', dark: '#480428', accent: '#ffbe1c', glow: '#ffd0a0' };

const reel = scene(
  `${main}/Reel/sceneReel.object`,
  container(
    { size: [178, 246] },
    clip({ size: full }, sprite(`${main}/felt`, { size: full }), holder('reelStrip', { size: [154, 154] })),
    sprite('kit/card-line', { size: full }),
  ),
);

// --- what the machine does ----------------------------------------------------------------------------------------

const bulbPlaces = Array.from({ length: 9 }, (_, i) => [-256 + i * 64, 160] as const);
const bulbs = (odd: number): SourceNode =>
  container(
    { id: odd ? 'oddLamps' : 'evenLamps' },
    bulbPlaces.filter((_, i) => i % 2 === odd).map(([x, y]) => sprite('fx/bulb-lit', { x, y, size: [34, 34] })),
  );
const blink = (ms: number) =>
  forever(
    on('evenLamps', to({ alpha: 1 })),
    on('oddLamps', to({ alpha: 0.1 })),
    wait(ms),
    on('evenLamps', to({ alpha: 0.1 })),
    on('oddLamps', to({ alpha: 1 })),
    wait(ms),
  );
const shakes = (far: number, times: number) =>
  on('cabinet', repeat(times, to({ x: far }, 45, 'linear'), to({ x: -far }, 90, 'linear'), to({ x: 0 }, 45, 'linear')));
const wins = (far: number, times: number, ms: number) => [
  par(
    on('winLight', to({ alpha: [1, 0.5], scale: [0.5, 1.2] }, 420)),
    shakes(far, times),
    on('crest', to({ scale: [1.3, 1] }, 420, 'spring')),
  ),
  blink(ms),
];
const events: States = {
  EventModeDefault: [on('winLight', to({ alpha: 0 })), on('cabinet', to({ x: 0 })), blink(900)],
  EventModeSpin: [on('winLight', to({ alpha: 0 })), on('cabinet', to({ x: 0 })), blink(90)],
  EventModeWinSmall: wins(2, 1, 300),
  EventModeWinMedium: wins(4, 2, 220),
  EventModeWinBig: wins(7, 4, 140),
  EventModeWinHuge: wins(10, 7, 90),
};

/** A picture and a number, in one of three widths. */
const winField = (name: 'Short' | 'Long' | 'Max', width: number, letters: number): SourceNode =>
  container(
    {
      id: `win${name}Status`,
      size: [width, 84],
      hidden: true,
      states: {
        Default: to({ visible: false }),
        Play: [to({ visible: true }), par(to({ scale: [0.4, 1] }, 340, 'spring'), to({ alpha: [0, 1] }, 100))],
      },
    },
    container({ at: 'left', x: 10, size: [70, 70] }, holder(`winItemImage${name}`, { size: full })),
    text('', 'amount', { id: `numPrizeValue${name}`, size: full, margin: [84, 4, 20, 8], fontSize: letters }),
  );

const sideButton = (id: string, caption: string, icon: Child): SourceNode =>
  button(
    id,
    { size: [132, 118] },
    card(velvet, { edge: 'gold' }),
    container({ at: 'top', y: 8, size: [66, 66] }, icon),
    text(caption, 'label-small', { at: 'bottom', y: -8, size: [120, 32], fontSize: 22 }),
  );

const cabinet = container(
  { id: 'actionEventsCon', size: [760, 620], states: events },
  halo(1100, '#ffb43c', { id: 'winLight', alpha: 0, blend: 'add' }),
  container(
    { id: 'cabinet' },
    sprite(`${main}/cabinet`, { size: full }),
    row({ id: 'reels', y: -3, size: ['own', 246], gap: 6 }),
    sprite('kit/card-edge', { y: -3, size: [548, 166], alpha: 0.85 }),
    sprite(`${main}/crest`, { id: 'crest', at: 'top', y: -34, size: [230, 192] }),
    bulbs(0),
    bulbs(1),
    container(
      {
        id: 'winPanel',
        at: 'bottom',
        y: -26,
        size: [540, 88],
        states: {
          Off: [visible('winFields', false), visible('winRests')],
          Play: [visible('winFields'), visible('winRests', false)],
        },
      },
      sprite('ui/field', { size: full }),
      row(
        { id: 'winRests', size: ['own', '100%'], gap: 34, alpha: 0.45 },
        [0, 1, 2, 3, 4].map(() => sprite('AceMachine/Widget/MSP/ace', { size: [66, 66] })),
      ),
      container({ id: 'winFields', hidden: true }, winField('Short', 240, 58), winField('Long', 390, 54), winField('Max', 530, 50)),
    ),
  ),
);

const lever = button(
  'leverBtn',
  { x: 320, y: -30, size: [110, 320], upright: { x: 292, y: -250, scale: 0.8 } },
  sprite(`${main}/mount`, { x: -22, y: 122, size: [110, 70] }),
  container(
    {
      id: 'lever',
      pivot: 'bottom',
      states: {
        rest: to({ scaleY: 1, angle: 0 }, 460, 'spring'),
        pulled: [sound(`${main}/stop`), par(to({ scaleY: 0.42 }, 160, 'in'), to({ angle: 12 }, 160, 'in'))],
      },
    },
    sprite(`${main}/lever`, { size: [90, 300] }),
  ),
);

const spinButton = container(
  { x: 500, y: 240, size: [230, 190], upright: { x: 0, y: 318, size: [360, 230] } },
  button(
    'spinBtn',
    { at: 'bottom', size: [222, 116], upright: { size: [340, 130] } },
    container(
      {
        id: 'spinBtnStates',
        states: showingOnly({ rest: ['spinRest'], disable: ['spinDisabled'], stop: ['spinStop'] }),
        state: 'rest',
      },
      container(
        { id: 'spinRest', states: { breathes: forever(to({ scale: 1.03 }, 1200), to({ scale: 1 }, 1200)) }, state: 'breathes' },
        sprite('ui/button-green-large', { size: full }),
        text('aceMachine_spin', 'button', { size: full, margin: [16, 6, 16, 40], fontSize: 52 }),
        text('aceMachine_hold', 'label-small', { at: 'bottom', y: -14, size: ['92%', 30], fontSize: 24 }),
      ),
      container(
        { id: 'spinDisabled', hidden: true },
        sprite('ui/button-green-large', { size: full, saturation: 0.2, brightness: 0.75 }),
        text('aceMachine_spin', 'button', { size: full, margin: [16, 10, 16, 24], fontSize: 54, alpha: 0.7 }),
      ),
      container(
        { id: 'spinStop', hidden: true },
        sprite('ui/button-red-large', { size: full }),
        text('aceMachine_stop', 'button-red', { size: full, margin: [16, 10, 16, 24], fontSize: 54 }),
      ),
    ),
  ),
  container(
    { at: 'top', size: [200, 58], upright: { size: [260, 70] } },
    sprite('ui/field', { size: full }),
    sprite('AceMachine/Widget/MSP/ace', { at: 'left', x: 4, size: [58, 58] }),
    text('', 'number', { id: 'spinsTxt', size: full, margin: [60, 2, 14, 6], fontSize: 36 }),
  ),
);

const screen = scene(
  `${main}/sceneAceMachine.object`,
  container(
    {
      states: {
        show: [sound('popup-open'), par(to({ alpha: [0, 1] }, 200), on('machinePlace', to({ y: [-500, 0] }, 620, 'spring')))],
        hide: [sound('popup-close'), to({ alpha: 0 }, 200, 'in')],
      },
    },
    landscape(`${main}/hall`),
    fill('#1c0420', { alpha: 0.3 }),
    rays(1800, '#ffc880', { alpha: 0.4 }),
    risingSparks({ tint: '#ffd890' }),
    container(
      { size: [1270, 716], fit: 1, upright: { size: [712, 1330] } },
      container(
        { id: 'machinePlace' },
        // On high screens it would hang above the floor: it stands on its lower half, which upright has the button.
        sprite(`${main}/foot`, {
          x: -18,
          y: 312,
          size: [600, 420],
          gone: true,
          narrow: { gone: false, x: -30, y: 242 },
          upright: { gone: false },
        }),
        container({ x: -30, y: 16, size: [760, 620], scale: 0.98, upright: { x: -18, y: -130, scale: 0.88 } }, cabinet),
        lever,
      ),
      column(
        { at: 'left', x: 20, y: 40, size: ['own', 'own'], gap: 20, upright: { at: 'bottom', flow: 'right', x: 0, y: -2, gap: 40 } },
        sideButton('aceChallengeBtn', 'aceMachine_aces', sprite('GlimCards/Card/ace', { size: full })),
        sideButton('infoBtn', 'aceMachine_info', mark('info', 62)),
      ),
      spinButton,
      holder('winAnimationHolder'),
    ),
    purse,
    closeButton('closeBtn', { x: -20, y: 20, safe: true }),
  ),
);

const winAnimation = scene(
  `${main}/WinAnimation/sceneWinAnimation.object`,
  container(
    {
      id: 'winCoins',
      states: showingOnly({
        off: [],
        SMALL: ['fewCoins'],
        MEDIUM: ['fewCoins', 'moreCoins'],
        BIG: ['moreCoins', 'manyCoins'],
        HUGE: ['moreCoins', 'manyCoins', 'party'],
      }),
      state: 'off',
    },
    container({ id: 'fewCoins', hidden: true }, coinShower(2)),
    container({ id: 'moreCoins', hidden: true }, coinShower(4)),
    container({ id: 'manyCoins', hidden: true }, coinShower(9)),
    container({ id: 'party', hidden: true }, confetti()),
  ),
);

// --- what a visit has won -----------------------------------------------------------------------------------------

const winning = scene(
  'AceMachine/Popups/WinningScreen/sceneWinningScreen@.object',
  container(
    { states: onStage('wonTitleTxt', 'wonBox') },
    stage('red', confetti()),
    container(
      { size: [1060, 680], fit: 0.96, upright: { size: [690, 1120] } },
      text('', 'shout', { id: 'wonTitleTxt', at: 'top', y: 10, size: [900, 120], fontSize: 78, upright: { size: [680, 120] } }),
      container(
        { id: 'wonBox', y: -6, size: ['100%', 330], upright: { size: ['100%', 620] } },
        rays(900, '#ffe9a0', { alpha: 0.4 }),
        container({ size: ['own', 'own'], scale: 2, fit: 0.49 }, row({ id: 'wonPrizes', gap: 22, size: ['own', 'own'] })),
      ),
      text('', 'label-small', {
        id: 'wonHintTxt',
        at: 'bottom',
        y: -112,
        size: [900, 64],
        wrap: true,
        fontSize: 25,
        upright: { size: [600, 76] },
      }),
      captionButton('okBtn', 'aceMachine_great', { at: 'bottom', y: -6, size: [310, 92] }),
    ),
  ),
);
const prize = scene(
  'AceMachine/Popups/WinningScreen/scenePrizeItem.object',
  container(
    { size: [176, 212] },
    card(themes.house, { edge: 'gold' }),
    halo(190, '#ffffff', { y: -20, alpha: 0.5 }),
    holder('prizeIcon', { at: 'top', y: 16, size: [124, 124] }),
    text('', 'label', { id: 'prizeAmountTxt', at: 'bottom', y: -14, size: [144, 50], fontSize: 36 }),
  ),
);

const icon = scene(
  'AceMachine/Widget/MSP/sceneIcon.object',
  container(
    { size: [92, 92] },
    container(
      { id: 'IconSizeFitter', size: full },
      halo(120, '#ffd84a', { alpha: 0.6 }),
      sprite('AceMachine/Widget/MSP/icon', { size: full, stretch: 'fit' }),
      sprite('AceMachine/Widget/MSP/ace', { at: 'bottom right', x: 4, y: 4, size: [44, 44], angle: 10 }),
      glint(34, { at: 'top right' }, 3000),
    ),
  ),
);

export default [reel, screen, winAnimation, winning, prize, icon];

import {
  button,
  column,
  container,
  fill,
  forever,
  full,
  holder,
  looks,
  on,
  par,
  repeat,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  type Step,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton, mark, roundButton } from '../../framework/look/buttons.ts';
import { priceButton, purseInside } from '../../framework/look/controls.ts';
import { backgroundSound, field, floating, glint, halo, landscape, progressBar } from '../../framework/look/parts.ts';
import { pageArriving } from '../../framework/look/popups.ts';
import { card, golden, well } from '../../framework/look/theme.ts';
import { night } from './theme.ts';

const folder = 'MiniGame/Elevator';

/** Below the line on which doors and tower stand. */
const below = 162;
const belowUpright = 314;
const hall = (name: string): SourceNode =>
  container(
    {},
    landscape(`${folder}/hall-${name}`),
    [-1, 1].map((side) =>
      sprite(`${folder}/lamp-${name}`, { at: 'top', x: side * 440, y: -12, narrow: { gone: true }, upright: { x: side * 180, y: 16 } }),
    ),
    container(
      { safe: true, margin: [0, 0, 0, below], upright: { margin: [0, 0, 0, belowUpright] } },
      sprite(`${folder}/floor-${name}`, { at: 'bottom', y: 400 }),
    ),
  );

/** The gate's halves meet in the middle. They are wider than half of any screen. */
const away = 900;
const slide = (from: number, until: number, ms: number): Step =>
  par(on('gateLeft', to({ x: [-from, -until] }, ms, 'in')), on('gateRight', to({ x: [from, until] }, ms, 'in')));
const gate = container(
  {
    id: 'gate',
    states: {
      open: slide(away, away, 0),
      opens: [sound(`${folder}/ding`), wait(120), sound(`${folder}/gate`), slide(0, away, 460)],
      closes: [sound(`${folder}/gate`), slide(away, 0, 420)],
      rides: [
        sound(`${folder}/ride`),
        on('passing', to({ visible: true }), repeat(3, to({ y: [-620, 620] }, 380, 'linear')), to({ visible: false })),
      ],
    },
    state: 'closes',
  },
  container(
    { at: 'left', size: ['50%', '100%'] },
    sprite(`${folder}/gate-left`, { id: 'gateLeft', at: 'right', size: [800, 1600], stretch: 'pan' }),
  ),
  container(
    { at: 'right', size: ['50%', '100%'] },
    sprite(`${folder}/gate-right`, { id: 'gateRight', at: 'left', size: [800, 1600], stretch: 'pan' }),
  ),
  sprite('fx/halo', { id: 'passing', size: ['140%', 420], tint: '#ffe0a0', blend: 'add', alpha: 0.7, hidden: true }),
);

/** The whole building beside the doors, its top floor first. */
const tower = container(
  {
    at: 'bottom left',
    x: 18,
    y: 10,
    margin: [0, 0, 0, below],
    size: [88, 'own'],
    fit: 0.8,
    upright: { x: 12, margin: [0, 0, 0, belowUpright], scale: 0.66 }, // below the next storey
  },
  column({ size: ['own', 'own'] }, sprite(`${folder}/roof`), column({ id: 'floors', size: ['own', 'own'] })),
);

/** What waits behind the doors of this floor, and what has been found. */
const prizes = row({ id: 'floorPrizes', at: 'top', y: 112, size: ['own', 62], gap: 8, upright: { y: 226 } });

const grab = container(
  {
    id: 'grabAndGo',
    at: 'right',
    x: -6,
    size: [290, 80],
    states: {
      locked: [visible('grabAndGoBtn', false), visible('grabLock')],
      waitForPick: [on('grabAndGoBtn', to({ visible: true, saturation: 1, brightness: 1 })), visible('grabLock', false)],
      picking: on('grabAndGoBtn', to({ saturation: 0.3, brightness: 0.8 }, 160)),
    },
    state: 'locked',
    upright: { at: 'bottom', x: 0, y: -12, size: [420, 80] },
  },
  captionButton('grabAndGoBtn', 'elevator_grab', { size: full, hidden: true }),
  field(
    { id: 'grabLock', size: ['100%', 66] },
    row(
      { gap: 8, margin: [14, 0, 14, 4], fit: 1 },
      sprite('ui/lock', { size: [40, 40] }),
      text('', 'label-small', { id: 'grabFromTxt', fontSize: 23 }),
    ),
  ),
);

/** The rewards so far, and the way out with them. */
const purseBar = container(
  { at: 'bottom', size: [1060, 98], fit: 1, upright: { y: -20, size: [690, 200] } },
  card(night, { edge: 'gold' }),
  container(
    { at: 'left', x: 18, size: [730, '100%'], upright: { at: 'top', x: 0, y: 6, size: ['94%', 98] } },
    text('elevator_yours', 'label-small', { at: 'top left', x: 4, y: 10, fontSize: 22, align: 'left', upright: { at: 'top', x: 0 } }),
    row({ id: 'rewards', at: 'bottom left', y: -5, size: ['own', 56], gap: 18, fit: 1, upright: { at: 'bottom', x: 0 } }),
  ),
  grab,
);

const panel = container(
  {
    id: 'extraPickPanel',
    at: 'bottom',
    y: -16,
    size: [720, 210],
    hidden: true,
    states: {
      appear: [sound('popup-open'), to({ visible: true }), par(to({ y: [240, 0] }, 320, 'spring'), to({ alpha: [0, 1] }, 160))],
      disappear: [par(to({ y: 240 }, 200, 'in'), to({ alpha: 0 }, 200, 'in')), to({ visible: false })],
    },
    upright: { size: [690, 258] },
  },
  card({ ...golden, light: '#c8641c', dark: '#5c1c10' }, { edge: 'gold' }),
  halo(300, '#ffe46a', { at: 'left', x: -70, y: -40, alpha: 0.7 }),
  container(
    { at: 'bottom left', x: 20, y: -16, size: [124, 216], ...floating(4) },
    sprite(`${folder}/door-GOLD`, { at: 'bottom', size: ['78%', '85%'] }),
    sprite(`${folder}/frame-GOLD`, { size: full }),
  ),
  text('elevator_onMoreTitle', 'title', { at: 'top right', x: -24, y: 14, size: ['74%', 56], fontSize: 42 }),
  text('elevator_onMoreLine', 'label', { at: 'top right', x: -24, y: 70, size: ['74%', 30], fontSize: 23, upright: { y: 82 } }),
  row(
    { at: 'bottom', x: 68, y: -16, gap: 18, fit: 0.74 },
    captionButton('noThanksBtn', 'elevator_noThanks', { colour: 'red', size: [190, 72] }),
    captionButton('watchAdBtn', 'elevator_watchAd', { colour: 'blue', size: [220, 72] }),
    priceButton('keepPlayingBtn', { size: [200, 72] }),
  ),
);

const main = container(
  {
    states: pageArriving(),
  },
  looks({ id: 'hall' }, { REGULAR: hall('REGULAR'), GOLD: hall('GOLD'), SHINY: hall('SHINY') }),
  container(
    { safe: true },
    prizes,
    container(
      { margin: [118, 184, 118, below], narrow: { margin: [112, 184, 6, below] }, upright: { margin: [112, 300, 20, belowUpright] } },
      row({
        id: 'doors',
        at: 'bottom',
        gap: 14,
        size: ['own', 'own'],
        fit: 1,
        upright: { flow: 'down', gap: 46, scale: 1.4, fit: 0.714 },
      }),
    ),
  ),
  gate,
  container(
    { safe: true },
    container(
      {
        id: 'levelIndication',
        at: 'top',
        y: 6,
        size: [260, 100],
        states: { regular: visible('levelCrown', false), vip: visible('levelCrown') },
        upright: { y: 116 },
      },
      sprite(`${folder}/dial`, { size: full }),
      sprite('ui/icon-crown', { id: 'levelCrown', at: 'top', y: 8, size: [34, 34], tint: '#ffd84a', hidden: true }),
      text('', 'number', { id: 'levelTxt', size: ['70%', 56], y: 12, fontSize: 44 }),
    ),
    tower,
    container(
      { at: 'bottom', y: -112, size: [620, 44], upright: { y: -221, size: [680, 46] } },
      sprite('fx/halo', { size: ['100%', '190%'], tint: '#200a18', alpha: 0.9 }), // the carpet's lines run behind the words
      text('', 'title', { id: 'hintTxt', size: full, fontSize: 30 }),
    ),
    purseBar,
    holder('challengeProgressPlaceholder', {
      at: 'top right',
      x: -172,
      y: 14,
      size: [170, 62],
      narrow: { x: -20, y: 92 },
      upright: { at: 'top left', x: 0, y: 8, scale: 0.88 },
    }),
    purseInside,
    roundButton('infoBtn', 'info', { colour: 'blue', at: 'top right', x: -94, y: 14, size: 62 }),
    roundButton('closeBtn', 'close', { colour: 'red', at: 'top right', x: -18, y: 14, size: 62 }),
  ),
  fill('#0a0220', {
    id: 'fade',
    size: full,
    alpha: 0,
    acceptTouch: false,
    states: { on: to({ alpha: 0.6 }, 240), off: to({ alpha: 0 }, 200) },
  }),
  container({ safe: true }, panel),
  backgroundSound(`${folder}/music`),
);

const leafClosed = on('leaf', to({ scaleX: 1, skewY: 0, alpha: 1, angle: 0 }));
const leafOpen = on('leaf', to({ scaleX: 0.14, skewY: -5 }));
/** The leaf swings open; what is in the room comes towards the player. */
const swing = (ms: number): Step => on('leaf', to({ angle: 0 }), par(to({ scaleX: 0.14 }, ms, 'out'), to({ skewY: -5 }, ms)));
const lookOf = (name: string) => [
  on('leaf', to({ picture: `${folder}/door-${name}` })),
  on('frame', to({ picture: `${folder}/frame-${name}` })),
];
const flash = (id: string) =>
  on(
    id,
    to({ visible: true }),
    par(to({ alpha: [0, 1] }, 120), to({ scaleX: [0.2, 1.3] }, 320)),
    to({ alpha: 0 }, 240),
    to({ visible: false }),
  );
const beam = (id: string, angle: number) =>
  sprite('fx/halo', { id, size: [420, 90], angle, tint: '#fff6c0', blend: 'add', hidden: true, acceptTouch: false });

const door = container(
  {
    id: 'doorKind',
    size: [178, 310],
    states: { REGULAR: lookOf('REGULAR'), GOLD: lookOf('GOLD'), SHINY: lookOf('SHINY'), PAID: lookOf('PAID') },
  },
  container(
    {
      id: 'door',
      states: {
        closed: on('doorLight', forever(to({ alpha: 0.3 }, 900), to({ alpha: 0 }, 900), wait(1200))),
        still: [
          leafClosed,
          visible('prize', false),
          visible('bombIcon', false),
          visible('doorLock', false),
          on('doorLight', to({ alpha: 0 }, 160)),
        ],
        locked: [leafClosed, visible('prize', false), visible('bombIcon', false), visible('doorLock'), on('leaf', to({ brightness: 0.6 }))],
        anticipated: on('leaf', forever(to({ angle: -1.6 }, 50), to({ angle: 1.6 }, 50))),
        opening: [
          sound(`${folder}/door`),
          par(
            swing(460),
            on('doorLight', to({ alpha: [0, 0.9] }, 300), to({ alpha: 0.35 }, 600)),
            on('prize', wait(160), to({ visible: true }), to({ scale: [0.2, 1.15] }, 380, 'spring'), to({ scale: 1 }, 160)),
          ),
          wait(350),
        ],
        latest: [leafOpen, visible('prize'), on('doorLight', to({ alpha: 0.35 }))],
        opened: [leafOpen, visible('prize'), visible('bombIcon', false), visible('doorLock', false)],
        bomb: [
          swing(260),
          on('bombIcon', to({ visible: true }), repeat(3, to({ scale: 1.12 }, 110), to({ scale: 0.95 }, 110))),
          sound(`${folder}/bomb`),
          par(
            on('bombIcon', to({ picture: `${folder}/burst` }), to({ scale: [0.6, 1.5] }, 220, 'spring'), to({ scale: 1 }, 260)),
            on('doorLight', to({ alpha: [1, 0] }, 500)),
            on('frame', repeat(4, to({ angle: 2 }, 40), to({ angle: -2 }, 40)), to({ angle: 0 }, 40)),
          ),
          wait(500),
        ],
        burst: [
          leafOpen,
          visible('prize', false),
          on('bombIcon', to({ visible: true, picture: `${folder}/burst` })),
          visible('doorLock', false),
        ],
        missed: [
          visible('doorLock', false),
          visible('prize'),
          par(swing(260), on('room', to({ brightness: 0.55 }, 260)), on('prize', to({ scale: 0.8, brightness: 0.75 }))),
        ],
        missedBomb: [
          visible('doorLock', false),
          visible('bombIcon'),
          par(swing(260), on('room', to({ brightness: 0.55 }, 260)), on('bombIcon', to({ scale: 0.8, brightness: 0.75 }))),
        ],
      },
      state: 'still',
    },
    halo(460, '#fff0b0', { id: 'doorLight', alpha: 0 }),
    button(
      'doorBtn',
      { size: full },
      holder('room', { at: 'bottom', size: [138, 262] }),
      container(
        { id: 'prize', hidden: true, y: 30 },
        halo(190, '#ffffff', { alpha: 0.7 }),
        holder('prizeHolder', { y: -12, size: [104, 104] }),
        text('', 'amount', { id: 'prizeTxt', y: 66, size: [132, 40], fontSize: 30 }),
      ),
      sprite(`${folder}/bomb`, { id: 'bombIcon', y: 40, size: [126, 126], hidden: true }),
      sprite(`${folder}/door-REGULAR`, { id: 'leaf', at: 'bottom', size: [138, 262], pivot: 'left' }),
      sprite('ui/lock', { id: 'doorLock', y: 40, size: [74, 74], hidden: true }),
      sprite(`${folder}/frame-REGULAR`, { id: 'frame', size: full }),
      text('', 'label', { id: 'doorTxt', at: 'top', y: -4, size: [60, 38], fontSize: 27 }),
    ),
    container(
      {
        id: 'flash',
        acceptTouch: false,
        states: [
          { horizontalFlash_Show: flash('horizontalFlash') },
          { verticalFlash_Show: flash('verticalFlash') },
          { diagonalFlash_Show: flash('diagonalFlash') },
        ],
      },
      beam('horizontalFlash', 0),
      beam('verticalFlash', 90),
      beam('diagonalFlash', -45),
    ),
  ),
);

const lampLit = (brightness: number, isHere: boolean): Step => [on('storeys', to({ brightness }, 200)), visible('cabin', isHere)];
const storey = container(
  {
    id: 'floor',
    size: [80, 36],
    states: Object.fromEntries(
      ['REGULAR', 'GOLD', 'SHINY'].map((name) => [name, on('storeys', to({ picture: `${folder}/storey-${name}` }))]),
    ),
  },
  container(
    { id: 'floorLamp', states: { ahead: lampLit(0.45, false), here: lampLit(1, true), passed: lampLit(0.85, false) }, state: 'ahead' },
    sprite(`${folder}/storey-REGULAR`, { id: 'storeys', size: full }),
    container(
      { id: 'cabin', hidden: true },
      halo(110, '#fff0a0', { alpha: 0.9 }),
      sprite(`${folder}/lift`, { size: [46, 46] }),
      glint(40, { x: 18, y: -14 }, 2200),
    ),
  ),
);

const prize = container(
  {
    id: 'floorPrize',
    size: [108, 62],
    states: { hidden: visible('foundMark', false), found: [visible('foundMark'), to({ scale: [1.25, 1] }, 300, 'spring')] },
    state: 'hidden',
  },
  card(night),
  holder('floorPrizeIcon', { at: 'left', x: 5, size: [40, 40] }),
  text('', 'label-small', { id: 'floorPrizeTxt', at: 'right', x: -8, size: [52, 34], fontSize: 21 }),
  container(
    { id: 'foundMark', at: 'top right', x: 8, y: -8, size: [30, 30], hidden: true },
    sprite('kit/medal-green', { size: full }),
    mark('check', 20),
  ),
);

const summaryItem = container(
  {
    id: 'summaryItem',
    size: ['own', 60],
    states: { still: to({ scale: 1 }), new: [to({ scale: 1.3 }, 140), to({ scale: 1 }, 260, 'spring')] },
    state: 'still',
  },
  row({ size: ['own', 60], gap: 6 }, holder('summaryIcon', { size: [56, 56] }), text('', 'amount', { id: 'summaryTxt', fontSize: 32 })),
);

const act = button(
  'actBtn',
  { size: [170, 62] },
  well({}),
  sprite(`${folder}/lift`, { at: 'left', x: 4, size: [48, 48] }),
  progressBar('actBar', {
    at: 'right',
    x: -8,
    size: [106, 30],
    colour: 'gold',
    caption: text('', 'label-small', { id: 'actTxt', size: full, fontSize: 22 }),
  }),
);

export default [
  scene(`${folder}/sceneElevator.PickingScreen.object`, main),
  scene(
    `${folder}/sceneDoorPair.object`,
    container(
      { size: ['own', 'own'] },
      sprite(`${folder}/beam`, { at: 'bottom', y: 44, size: ['600%', 44], gone: true, upright: { gone: false } }),
      row({ id: 'doorPair', size: ['own', 'own'], gap: 14, upright: { gap: 90 } }),
    ),
  ),
  scene(`${folder}/sceneDoor.object`, door),
  scene(`${folder}/sceneFloor.object`, storey),
  scene(`${folder}/sceneFloorPrize.object`, prize),
  scene(`${folder}/sceneSummaryItem.object`, summaryItem),
  scene(`${folder}/sceneActProgress.object`, act),
];

import {
  button,
  type Child,
  container,
  forever,
  full,
  holder,
  type Look,
  looks,
  on,
  par,
  progress,
  raise,
  row,
  scene,
  sound,
  type SourceNode,
  speaker,
  sprite,
  type States,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../framework/look/buttons.ts';
import { floating, halo, rays, withIcon } from '../../framework/look/parts.ts';
import { card } from '../../framework/look/theme.ts';
import { bucketTypes } from './api.ts';
import { backgrounds, room, scale, socketPlaces, wood } from './theme.ts';

const pachinko = (name: string, look: Look = {}) => sprite(`Pachinko/${name}`, look);
const showing = (states: Readonly<Record<string, SourceNode | undefined>>): Record<string, SourceNode> =>
  Object.fromEntries(Object.entries(states).map(([state, node]) => [state, node ?? container({})]));

// --- the cabinet --------------------------------------------------------------------------------------------------

const boardLooks = ['RegularBoard', 'RegularBoardV2', 'DeluxeBoard', 'DeluxeBoardV2'] as const;
const half = (side: 'left' | 'right') =>
  looks(
    { id: `${side}Board`, size: [310, 620], x: side === 'left' ? -155 : 155, y: 32 },
    Object.fromEntries(boardLooks.map((look) => [look, pachinko(`${side}-${look}`, { size: full })])),
  );

/** Lamps that run up the sides when a ball pays. */
const runs = (tint: string): States[string] =>
  par(
    ...[0, 1, 2, 3, 4, 5, 6, 7].map((i) =>
      on(`lamp${i}`, to({ tint }), wait((7 - i) * 45), to({ alpha: 1 }, 60), wait(260), to({ alpha: 0 }, 240)),
    ),
  );
const boardLines = container(
  {
    id: 'boardLines',
    size: [600, 600],
    y: 32,
    states: { WinGreenLines: runs('#7affb0'), WinRedLines: runs('#ff7a5a'), WinYellowLinesV2: runs('#ffd84a') },
  },
  [0, 1, 2, 3, 4, 5, 6, 7].map((i) =>
    container(
      { id: `lamp${i}`, at: 'top', y: 24 + i * 70, size: [600, 60], alpha: 0 },
      sprite('fx/halo', { at: 'left', x: -34, size: [90, 90], blend: 'add' }),
      sprite('fx/halo', { at: 'right', x: 34, size: [90, 90], blend: 'add' }),
    ),
  ),
);

/** Where a ball is put in. It waits for a finger when it is open. */
const socket = (place: number, i: number): SourceNode =>
  button(
    `socket_${i}`,
    {
      at: 'middle',
      x: place * scale,
      size: [104, 78],
      state: 'closed',
      states: {
        closed: par(to({ alpha: 0.7 }, 160), on('arrow', to({ alpha: 0 }, 120))),
        open: [par(to({ alpha: 1 }, 160), on('arrow', to({ alpha: 1 }, 160))), forever(on('arrow', to({ y: 10 }, 360), to({ y: 0 }, 360)))],
        chosen: [
          sound('Pachinko/socket'),
          on('arrow', to({ alpha: 0 }, 80)),
          on('basket', to({ scale: [1, 1.18] }, 130), to({ scale: 1 }, 160, 'spring')),
        ],
      },
    },
    looks(
      { id: 'basket', at: 'top', y: 4, size: [78, 52] },
      showing({ regularBasket: pachinko('basket'), deluxeBasket: pachinko('basket-deluxe'), deluxeBasketV2: pachinko('basket-hot') }),
    ),
    pachinko('arrow', { id: 'arrow', at: 'bottom', y: 12, size: [40, 34], alpha: 0 }),
  );

const sockets = container(
  { id: 'sockets', size: [560, 78], y: -238 },
  looks(
    { id: 'boardsSocket', size: [596, 84] },
    showing({
      ShowSocketsBoards: pachinko('beam', { size: full }),
      ShowDeluxeSocketsBoards: pachinko('beam-deluxe', { size: full }),
      ShowDeluxeSocketsBoardsV2: pachinko('beam-hot', { size: full }),
    }),
  ),
  looks(
    { id: 'socketsSections', size: [560, 70] },
    showing({
      SocketSections: undefined,
      DeluxeSocketSections: row(
        { gap: 92 },
        [0, 1, 2, 3, 4, 5].map(() => pachinko('post', { size: [20, 66] })),
      ),
      DeluxeSocketSectionsV2: row(
        { gap: 92 },
        [0, 1, 2, 3, 4, 5].map(() => pachinko('post-hot', { size: [20, 66] })),
      ),
    }),
  ),
  socketPlaces.map(socket),
);

const zoom = (size: number): States[string] => to({ scale: size }, 360);
const cabinet = container(
  { id: 'aside' },
  container(
    {
      id: 'pachinko',
      size: [640, 700],
      scale: 0.95, // the roof reaches over the box
      y: 14,
      narrow: { at: 'bottom', scale: 1.02, y: -14 }, // below the title
      upright: { at: 'bottom', scale: 0.97, y: -150 }, // the roof's lanterns hang beside it
      state: 'IdlePachinko',
      states: {
        IdlePachinko: zoom(1),
        DeluxeZoomInPachinko: zoom(1.03),
        DeluxeZoomOutPachinko: zoom(1),
        DeluxeZoomInPachinkoV2: zoom(1.03),
        DeluxeZoomOutPachinkoV2: zoom(1),
        shakes: [to({ x: -7 }, 40), to({ x: 6 }, 60), to({ x: -4 }, 60), to({ x: 0 }, 60)],
      },
    },
    half('left'),
    half('right'),
    container(
      {
        id: 'panelPlace',
        at: 'bottom',
        y: 6,
        size: [640, 66],
        pivot: 'bottom',
        states: { down: to({ scaleY: 1 }, 260), up: to({ scaleY: 1.24 }, 260), upBlazeBolts: to({ scaleY: 1.33 }, 260) },
      },
      looks(
        { id: 'bottomPanel', size: full },
        showing({ RegularPanel: pachinko('base', { size: full }), DeluxePanel: pachinko('base-deluxe', { size: full }) }),
      ),
    ),
    container(
      { id: 'field', size: [560, 560], y: 32 },
      holder('pins', { size: [0, 0] }),
      container(
        {
          id: 'bucketsPlace',
          at: 'bottom',
          y: 18,
          size: [560, 78],
          states: { down: to({ y: 0 }, 260), up: to({ y: -16 }, 260), upBlazeBolts: to({ y: -22 }, 260) },
        },
        row({ id: 'buckets', size: full }),
      ),
      holder('rewardPins', { size: [0, 0] }),
      holder('balls', { size: [0, 0] }),
    ),
    boardLines,
    looks(
      { id: 'topPanel', at: 'top', y: -34, size: [700, 132] },
      showing({ RegularPanel: pachinko('roof', { size: full }), DeluxePanel: pachinko('roof-deluxe', { size: full }) }),
    ),
    sockets,
  ),
);

// --- beside it ----------------------------------------------------------------------------------------------------

const letters = [...'PACHINKO'];
const logo = (picture: string) =>
  row(
    { size: ['own', 62], gap: -3 },
    letters.map((letter, i) =>
      container(
        { size: [38, 56], ...floating(4, 2600, i / 8) },
        pachinko(picture, { size: full }),
        text(letter, 'label', { size: full, margin: [0, 0, 0, 4], fontSize: 33 }),
      ),
    ),
  );

/** A wooden tablet, as people hang them up with their wishes. */
const tablet = (id: string, look: Look, ...children: Child[]) =>
  container({ id, ...look }, pachinko('tablet', { size: full }), container({ margin: [18, 42, 18, 14] }, children));

const ballCount = (side: 'left' | 'right', colour: 'red' | 'green') =>
  container(
    { size: ['46%', 64] },
    looks(
      { id: `${side}BallNumberBg`, size: full },
      showing({ BallNumberBg: sprite('ui/field', { size: full }), DeluxeBallNumberBg: pachinko('field-deluxe', { size: full }) }),
    ),
    looks({ id: `${side}BallBg`, at: 'left', x: 6, size: [52, 52] }, showing({ BallBg: undefined, DeluxeBallBg: halo(80, '#ffe27a') })),
    pachinko(`ball-${colour}`, { at: 'left', x: 10, size: [44, 44] }),
    text('', 'number', { id: `${side}BallTxt`, size: full, margin: [56, 4, 10, 6], fontSize: 34 }),
  );

/** Where the tablets end on an upright screen. On each screen the lanterns behind them hang free, or not at all. */
const aboveRoof = -890;

const sides = container(
  { id: 'sides', states: { shown: to({ alpha: 1 }, 200), hidden: to({ alpha: 0 }, 200) } },
  looks(
    {
      id: 'logoDidorovo',
      at: 'top left',
      x: 4,
      y: 76,
      size: [310, 66],
      scale: 0.86,
      narrow: { at: 'top', x: 0, y: 34, scale: 2 },
      upright: { at: 'top', x: 0, y: 92, scale: 1.8 },
    },
    showing({ RegularLogo: logo('letter'), DeluxeLogo: logo('letter-deluxe'), EmptyLogo: undefined }),
  ),
  tablet(
    'rewardGame',
    {
      at: 'left',
      x: 6,
      y: -116,
      size: [292, 174],
      narrow: { y: 16 },
      upright: { at: 'bottom left', x: 8, y: aboveRoof, size: [344, 164] },
      state: 'ShowReward',
      states: {
        ShowReward: visible('rewardGlow', false),
        ShowDeluxeReward: visible('rewardGlow'),
        grows: on('rewardRow', to({ scale: 1.14 }, 90), to({ scale: 1 }, 200, 'spring')),
      },
    },
    halo(300, '#ffd84a', { id: 'rewardGlow', hidden: true, alpha: 0.5 }),
    text('pachinko_won', 'caption', { at: 'top', size: ['100%', 28], fontSize: 22 }),
    container(
      { id: 'rewardRow', at: 'bottom', size: ['100%', 58] },
      withIcon('ui/coin', 46, text('', 'amount', { id: 'rewardTxt', size: ['own', 54], fontSize: 40 }), { fit: 1 }),
    ),
  ),
  tablet(
    'ballsLeft',
    {
      at: 'right',
      x: -6,
      y: -116,
      size: [292, 174],
      narrow: { y: 16 },
      upright: { at: 'bottom right', x: -8, y: aboveRoof, size: [344, 164] },
      state: 'ShowBallsLeft',
      states: { ShowBallsLeft: to({ brightness: 1 }, 200), ShowDeluxeBallsLeft: to({ brightness: 1.12 }, 200) },
    },
    text('pachinko_balls', 'caption', { at: 'top', size: ['100%', 28], fontSize: 22 }),
    row({ at: 'middle', y: 12, size: ['100%', 64], gap: 12, upright: { y: 16 } }, ballCount('left', 'red'), ballCount('right', 'green')),
    container(
      { at: 'bottom', y: 4, size: ['96%', 16], upright: { gone: true } },
      sprite('ui/progress-track', { size: full }),
      progress('leftovers', 'ui/progress-gold', { size: full, margin: 2, value: 1 }),
    ),
  ),
  looks(
    { id: 'prasUI', at: 'bottom left', x: 62, y: -16, size: [180, 84], upright: { at: 'bottom left', x: 10, y: -24 } },
    showing({
      None: undefined,
      Pras: withIcon('ui/icon-crown', 60, text('VIP', 'label', { fontSize: 34 })),
      InnerCirclePras: withIcon('ui/icon-crown', 60, text('pachinko_inner_circle', 'label', { size: [110, 56], wrap: true, fontSize: 24 })),
    }),
  ),
  holder('gemsHolder', { at: 'top right', x: -92, y: 28, size: [156, 48], upright: { at: 'top left', x: 30, y: 22 } }),
  roundButton('infoBtn', 'info', { colour: 'blue', at: 'top right', x: -8, y: 16, size: 72, upright: { y: 8 } }),
  container(
    {
      id: 'booster',
      at: 'right',
      x: -14,
      y: 158,
      size: [270, 310],
      narrow: { y: 262 },
      upright: { at: 'bottom', x: 0, y: 0, size: [620, 116] },
      state: 'none',
      states: {
        none: to({ visible: false }),
        tryMe: [to({ visible: true }), visible('tryMe'), visible('active', false)],
        active: [to({ visible: true }), visible('tryMe', false), visible('active')],
      },
    },
    card(wood, { at: 'bottom', y: 4, size: ['100%', 210], upright: { y: 0, size: full } }),
    pachinko('net-sign', { at: 'top', size: [150, 108], upright: { at: 'left', x: 8 }, ...floating(5) }),
    text('pachinko_booster', 'label', { y: -24, size: [250, 36], fontSize: 25, upright: { x: -34, y: -26, size: [216, 36] } }),
    text('pachinko_booster_line', 'caption', {
      y: 25,
      size: [250, 58],
      wrap: true,
      fontSize: 22,
      upright: { x: -34, y: 18, size: [216, 54] },
    }),
    container(
      { id: 'tryMe', at: 'bottom', y: -12, size: [220, 70], upright: { at: 'right', x: -10, y: 0 } },
      captionButton('boosterBtn', '', { colour: 'gold', size: full, textId: 'boosterTxt' }),
    ),
    text('pachinko_booster_active', 'label', {
      id: 'active',
      at: 'bottom',
      y: -14,
      size: [240, 44],
      tint: '#ffe27a',
      upright: { at: 'right', x: -10, y: 0, size: [200, 44] },
    }),
  ),
);

const welcomes = (line: string, tint: string) =>
  container(
    {},
    rays(760, tint, { alpha: 0.7 }),
    halo(620, tint),
    container({ size: [620, 130], y: -40, scale: 1.7 }, logo(tint === '#ff8a3a' ? 'letter-hot' : 'letter')),
    text(line, 'title', { y: 66, size: [600, 70], fontSize: 48 }),
  );
const welcome = looks(
  {
    id: 'welcomeGameLogo',
    size: [640, 360],
    alpha: 0,
    fit: 1,
    states: {
      shown: par(to({ alpha: [0, 1] }, 140), to({ scale: [0.5, 1] }, 420, 'spring')),
      gone: [to({ alpha: 0, scale: 1.2 }, 260, 'in'), to({ visible: false })],
    },
  },
  showing({ WelcomeLogo: welcomes('pachinko_welcome', '#ffd890'), HeatWelcomeLogo: welcomes('pachinko_welcome_heat', '#ff8a3a') }),
);

const heard = ['Pachinko/music', 'Pachinko/music-hot'] as const;
const plays = (index: number): States[string] => heard.map((_, i) => on(`music${i}`, to({ playing: i === index })));

const game = scene(
  'Pachinko/scenePachinkoGame@.object',
  container(
    { states: { show: to({ alpha: [0, 1] }, 260), hide: to({ alpha: 0 }, 220, 'in') } },
    container(
      {
        id: 'bgGame',
        state: 'BgTransitionOut',
        states: { BgTransitionIn: to({ brightness: 0 }, 260, 'in'), BgTransitionOut: to({ brightness: 1 }, 320) },
      },
      holder('bgHolder'),
    ),
    container(room, sides, cabinet, welcome, captionButton('skipBtn', 'pachinko_skip', { colour: 'blue', y: 214, size: [170, 72] })),
    container(
      { id: 'bgSounds', size: [0, 0], states: { ShowBgSound: plays(0), ShowBgSoundV2: plays(1) } },
      heard.map((media, i) => speaker(`music${i}`, media, { loop: true, category: 'music' })),
    ),
  ),
);

const grounds = backgrounds.map((name) =>
  scene(
    `Pachinko/Bg${name}/scenePachinkoBg${name}.object`,
    container({ id: 'bg' }, container({ size: [1600, 1600], fit: 'cover' }, sprite(`PachinkoGameBg${name}/ground`, { size: full }))),
  ),
);

// --- what stands on the board -------------------------------------------------------------------------------------

const pin = scene(
  'Pachinko/scenePin.object',
  container(
    {
      id: 'pin',
      size: [14, 14],
      state: 'default',
      states: [
        {
          default: [visible('head'), visible('golden', false)],
          golden: [visible('head', false), visible('golden'), on('golden', to({ brightness: 1, saturation: 1 }))],
          disabled: [visible('head', false), visible('golden'), on('golden', to({ brightness: 0.55, saturation: 0 }, 300))],
          wins: on('golden', to({ scale: 1.5, angle: 90 }, 180), to({ scale: 1, angle: 0 }, 320, 'spring')),
        },
        { regular: on('head', to({ tint: '#ffffff' })), deluxe: on('head', to({ tint: '#ffd84a' }, 300)) },
      ],
    },
    pachinko('pin', { id: 'head', size: [16, 16] }),
    container(
      { id: 'golden', size: [54, 54] },
      pachinko('peg', { size: full }),
      text('', 'label-small', { id: 'pinTxt', size: [44, 24], fontSize: 22 }),
    ),
  ),
);

const bucket = scene(
  'Pachinko/sceneBucket.object',
  container(
    {
      id: 'bucket',
      size: full,
      margin: [1, 0, 1, 0],
      states: {
        idle: to({ y: 0 }, 100),
        wins: [
          sound('Pachinko/cup'),
          par(
            to({ y: [7, 0] }, 300, 'spring'),
            on('bucketLight', to({ alpha: 1 }, 60), wait(420), to({ alpha: 0 }, 360)),
            on('bucketTxt', to({ scale: [1.5, 1] }, 420, 'spring')),
            on('bucketWinTxt', to({ alpha: [0, 1], scale: [0.6, 1] }, 160), to({ y: [0, -64] }, 620), to({ alpha: 0 }, 200)),
          ),
        ],
      },
    },
    looks(
      { id: 'bucketColor' },
      Object.fromEntries([...bucketTypes].reverse().map((type) => [type, pachinko(`cup-${type}`, { size: full })])),
    ),
    sprite('fx/halo', { id: 'bucketLight', size: ['170%', '190%'], alpha: 0, blend: 'add', tint: '#ffe9a0' }),
    text('', 'label', { id: 'bucketTxt', size: full, margin: [8, 22, 8, 8], fontSize: 24 }),
    text('', 'amount', { id: 'bucketWinTxt', at: 'top', size: [150, 46], alpha: 0, fontSize: 36 }),
    container(
      {
        id: 'shield',
        at: 'top',
        y: -13,
        size: ['112%', 26],
        state: 'none',
        states: {
          none: to({ visible: false }),
          ready: [to({ visible: true }), to({ scaleY: [0, 1] }, 300, 'spring')],
          hit: [
            to({ visible: true }),
            sound('Pachinko/net'),
            par(to({ y: 11 }, 70, 'in'), on('netLight', to({ alpha: 0.7 }, 70, 'in'))),
            par(to({ y: 0 }, 320, 'spring'), on('netLight', to({ alpha: 0 }, 320))),
          ],
        },
      },
      pachinko('net', { size: full }),
      // Many balls hit the nets at once: a second picture that fades costs less than a brightness that changes.
      pachinko('net', { id: 'netLight', size: full, alpha: 0, blend: 'add' }),
    ),
  ),
);

const ballLooks = { EmptyJackpotBalls: to({ alpha: 0.4 }, 200) };
const numbers = (id: string) => ({
  id,
  states: {
    StaticTxtNumbers: to({ visible: true }),
    EmptyTxtNumbers: to({ visible: false }),
    CalculateNumbers: [to({ visible: true }), raise('StartedCalculateNumbers'), to({ scale: [1.7, 1] }, 320, 'spring')],
  },
});
const shaking: States[string] = [
  sound('Pachinko/drum'),
  to({ angle: 12, scale: 1.16 }, 60),
  to({ angle: -10 }, 80),
  to({ angle: 7 }, 80),
  to({ angle: 0, scale: 1 }, 220, 'spring'),
  raise('AnimationShakingFinished'),
];

const bigPin = scene(
  'Pachinko/sceneBigSKUsPin.object',
  container(
    { id: 'bigSKUsPin', size: [92, 92] },
    halo(190, '#ffcf70', { alpha: 0.5 }),
    holder('lamps'),
    button(
      'bigSKUsJackpot',
      { size: full },
      container(
        { id: 'jackpotBalls', size: full, states: { ...ballLooks, StaticJackpotBalls: to({ alpha: 1 }), shakes: shaking } },
        pachinko('drum', { size: full }),
      ),
      container(
        numbers('jackpotsNumberText'),
        text('', 'title', { id: 'txtJackpotsNumber', size: full, margin: [8, 8, 8, 12], fontSize: 42 }),
      ),
    ),
    container(
      {
        id: 'jackpotsTooltip',
        at: 'bottom',
        y: 78,
        size: [300, 84],
        alpha: 0,
        states: { StaticJackpotTooltip: to({ alpha: 1 }, 140), EmptyJackpotTooltip: to({ alpha: 0 }, 140) },
      },
      sprite('ui/field', { size: full }),
      text('pachinko_jackpot_tip', 'caption', { size: full, margin: [16, 6, 16, 8], wrap: true, fontSize: 22 }),
    ),
  ),
);
const lamp = scene(
  'Pachinko/sceneLamp.object',
  container(
    {
      id: 'lamp',
      size: [124, 124],
      state: 'off',
      states: {
        off: on('bulb', to({ tint: '#b07a3a' }, 200)),
        on: on('bulb', to({ tint: '#fff0a0' }, 120), to({ scale: [1.6, 1] }, 260, 'spring')),
      },
    },
    sprite('fx/bulb-lit', { id: 'bulb', at: 'top', size: [22, 22] }),
  ),
);

const skusPin = scene(
  'Pachinko/sceneSKUsPin.object',
  container(
    { id: 'SKUsPin', size: [58, 66] },
    halo(110, '#ffb070', { alpha: 0.45 }),
    pachinko('lantern', { size: full }),
    container(
      {
        id: 'jackpotBalls',
        size: [32, 32],
        y: -11,
        states: { ...ballLooks, JackpotBalls_1: to({ alpha: 1 }), JackpotBalls_Many: to({ alpha: 1 }), shakes: shaking },
      },
      holder('skuIcon', { size: full }),
    ),
    container(
      numbers('jackpotsNumberText'),
      text('', 'label-small', { id: 'txtJackpotsNumber', at: 'bottom', y: -9, size: [50, 26], fontSize: 22 }),
      text('', 'label-small', { id: 'txtBallsStatic', at: 'bottom', y: 20, size: [110, 24], fontSize: 22 }),
    ),
  ),
);

export default [game, ...grounds, pin, bucket, bigPin, lamp, skusPin];

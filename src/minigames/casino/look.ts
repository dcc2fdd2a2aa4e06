/** What all tables show: the hall, the dealer, places for chips, and the numbers of the game. */

import {
  button,
  type Child,
  container,
  fill,
  forever,
  frames,
  full,
  holder,
  type Look,
  on,
  par,
  row,
  sound,
  type SourceNode,
  sprite,
  type States,
  type Step,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../framework/look/buttons.ts';
import { purseInside } from '../../framework/look/controls.ts';
import { confetti } from '../../framework/look/particles.ts';
import { halo, progressBar, rays, withIcon } from '../../framework/look/parts.ts';

/** Covers the screen. Purse and buttons lie right in it, all else in `table`. */
export const hall = (id: string, states: States, ...children: Child[]): SourceNode =>
  container(
    {
      states: {
        show: [sound('popup-open'), to({ alpha: [0, 1] }, 220)],
        hide: to({ alpha: 0 }, 180, 'in'),
      },
    },
    container({ size: [1600, 1600], fit: 'cover' }, sprite('Casino/hall', { size: full })),
    container(
      {
        id,
        size: [1240, 700],
        fit: 1,
        safe: 'bars',
        states,
        narrow: { size: [1240, '129%'], fit: 0.97 }, // as high as a tablet, once it is as wide
        upright: { size: [700, 1240] }, // below the curtain's bows
      },
      children,
    ),
  );

/** Where the dealer stands, and what lies before them on `felt`. It stays together in the middle of higher screens. */
export const table = (...children: Child[]): SourceNode => container({ size: [1240, 700], upright: { size: [700, 1240] } }, children);

/** In the hall's box, which is smaller on a tablet: the balance must not shrink once more there. */
export const tablePurse: SourceNode = { ...purseInside, narrow: { x: 14 } };

export const felt = (colour: 'green' | 'violet' | 'blue', look: Look): SourceNode => sprite(`Casino/felt-${colour}`, look);
/** The table below its felt, down to the floor: seen on screens that are higher than the game. */
export const tableFront: Child = [
  sprite('Casino/front', { at: 'bottom', y: 260, upright: { gone: true } }),
  sprite('Casino/front-upright', { at: 'bottom', y: 260, gone: true, upright: { gone: false } }),
];

// --- the dealer -------------------------------------------------------------------------------------------------

const breathes = forever(
  par(on('head', to({ y: -4 }, 1300, 'out')), on('body', to({ scaleY: 1.02 }, 1300, 'out'))),
  par(on('head', to({ y: 0 }, 1300, 'out')), on('body', to({ scaleY: 1 }, 1300, 'out'))),
);
const arms = { calm: par(on('left', to({ angle: 0, y: 0 }, 200)), on('right', to({ angle: 0, y: 0 }, 200))) };
const nods = on('head', to({ angle: -5 }, 140), to({ angle: 4 }, 180), to({ angle: -3 }, 160), to({ angle: 0 }, 160));

/** How she moves. Each ends in breathing, for which nobody waits. */
export const gestures = {
  speaks: [sound('Casino/voice-tells'), par(arms.calm, nods), breathes],
  asks: [sound('Casino/voice-asks'), par(arms.calm, on('head', to({ angle: 9 }, 260), wait(300), to({ angle: 0 }, 240))), breathes],
  nods: [nods, breathes],
  cheers: [
    sound('Casino/voice-cheers'),
    par(
      nods,
      on('left', to({ angle: 62 }, 240), wait(420), to({ angle: 0 }, 260)),
      on('right', to({ angle: -62 }, 240), wait(420), to({ angle: 0 }, 260)),
    ),
    breathes,
  ],
  gives: [
    sound('Casino/voice-cheers'),
    par(
      on('right', to({ y: 14 }, 200), sound('Casino/chip'), to({ y: 0 }, 260)),
      on('left', wait(120), to({ y: 14 }, 200), sound('Casino/chip'), to({ y: 0 }, 260)),
      nods,
    ),
    breathes,
  ],
  waves: [
    sound('Casino/voice-tells'),
    on(
      'right',
      to({ angle: -118 }, 260),
      to({ angle: -96 }, 150),
      to({ angle: -120 }, 150),
      to({ angle: -96 }, 150),
      to({ angle: 0 }, 280),
    ),
    breathes,
  ],
  idle_1: [on('head', to({ angle: -8 }, 500), wait(700), to({ angle: 0 }, 500)), breathes],
  idle_2: [
    par(
      on('tail', to({ angle: 14 }, 400), to({ angle: -6 }, 500), to({ angle: 0 }, 400)),
      on('head', to({ angle: 6 }, 500), wait(500), to({ angle: 0 }, 400)),
    ),
    breathes,
  ],
} satisfies Record<string, Step>;

export const dealer = (look: Look, states: States = {}): SourceNode =>
  container(
    { id: 'character', size: [320, 350], state: 'static', states: { static: breathes, ...gestures, ...states }, ...look },
    sprite('Casino/dealer-tail', { id: 'tail', at: 'bottom right', x: 4, y: 0, size: [96, 148], pivot: 'bottom left' }),
    sprite('Casino/dealer-body', { id: 'body', at: 'bottom', size: [250, 196], pivot: 'bottom' }),
    sprite('Casino/dealer-head', { id: 'head', at: 'top', y: 2, size: [206, 206], pivot: 'bottom' }),
    sprite('Casino/dealer-arm', { id: 'left', at: 'bottom left', x: 28, y: 14, size: [78, 98], pivot: 'top' }),
    sprite('Casino/dealer-arm', { id: 'right', at: 'bottom right', x: -28, y: 14, size: [78, 98], scale: 1, pivot: 'top' }),
  );

export const speech = (look: Look): SourceNode =>
  container(
    {
      id: 'speech',
      size: [330, 104],
      alpha: 0,
      pivot: 'left',
      states: { show: par(to({ scale: [0.7, 1] }, 260, 'spring'), to({ alpha: 1 }, 100)), hide: to({ alpha: 0 }, 160) },
      ...look,
    },
    sprite('Casino/bubble', { size: full }),
    text('', 'caption-dark', { id: 'speechTxt', size: full, margin: [44, 8, 20, 14], wrap: true, fontSize: 23 }),
  );

// --- chips ------------------------------------------------------------------------------------------------------

export type PlaceColour = 'red' | 'black' | 'green' | 'plain' | 'violet';

/** A place with its chips. `chip` and `countTxt` are told by the board. */
export const chipPlace = (id: string, colour: PlaceColour, look: Look, ...words: Child[]): SourceNode =>
  button(
    `place_${id}`,
    {
      size: full,
      state: 'plain',
      states: {
        plain: par(to({ alpha: 1 }, 160), on('lit', to({ alpha: 0 }))),
        dim: par(to({ alpha: 0.42 }, 200), on('lit', to({ alpha: 0 }))),
        win: [to({ alpha: 1 }), forever(on('lit', to({ alpha: 1 }, 240), to({ alpha: 0.35 }, 240)))],
      },
      ...look,
    },
    sprite(`Casino/place-${colour}`, { size: full }),
    words,
    sprite('Casino/lit', { id: 'lit', size: full, alpha: 0 }),
    container(
      {
        id: 'chip',
        at: 'top right',
        x: -1,
        y: -9, // beside the number
        size: [30, 30],
        alpha: 0,
        states: {
          empty: to({ alpha: 0 }, 180),
          put: [sound('Casino/chip'), par(to({ alpha: 1 }, 60), to({ y: [-46, 0], scale: [1.5, 1] }, 260, 'in'))],
          win: [to({ alpha: 1 }), par(to({ scale: [1, 1.35] }, 220), to({ angle: [0, 360] }, 420)), to({ scale: 1 }, 200, 'spring')],
          lose: par(to({ alpha: 0, y: [0, -60] }, 420, 'in')),
        },
      },
      sprite('Casino/chip-red', { size: full }),
      text('', 'label-small', { id: 'countTxt', size: full, fontSize: 19 }),
    ),
  );

const line = (caption: string, id: string, y: number) =>
  container(
    { at: 'top', y, size: ['100%', 38] },
    text(caption, 'caption', { at: 'left', size: ['50%', 34], align: 'left', fontSize: 22 }),
    text('', 'amount', { id, at: 'right', size: ['49%', 36], align: 'right', fontSize: 26 }),
  );

/** What a chip is worth, and what has been won. */
export const stats = (look: Look): SourceNode =>
  container(
    { size: [250, 184], ...look },
    sprite('ui/inset', { size: full }),
    container(
      { margin: [16, 12, 16, 12] },
      line('casino_average_bet', 'averageBetTxt', 0),
      line('casino_multiplier', 'multiplierTxt', 40),
      line('casino_chip_value', 'chipValueTxt', 80),
      container(
        { id: 'coinChange', state: 'default', states: { default: to({ alpha: 0.7 }, 200), win: to({ alpha: 1 }, 200) } },
        line('casino_won', 'winValueTxt', 120),
      ),
    ),
  );

/** The player's chips: a tap takes them into the hand, and then the table's places are open. */
export const chipStack = (look: Look): SourceNode =>
  container(
    { size: [276, 110], ...look },
    button(
      'btnChips',
      {
        at: 'left',
        size: [150, 103],
        states: {
          up: forever(to({ scale: 1.08 }, 420), to({ scale: 1 }, 420)),
          taken: [sound('Casino/chip'), to({ scale: [1.16, 1] }, 260, 'spring')],
          dis: to({ scale: 1 }, 120),
        },
      },
      halo(170, '#ffe27a', { alpha: 0.5 }),
      sprite('Casino/chips', { size: [150, 103] }),
    ),
    container(
      { id: 'barEnd', at: 'right', size: [112, 90], states: { anim: [sound('Casino/win'), to({ scale: [1.3, 1] }, 420, 'spring')] } },
      text('', 'title', { id: 'chipsLeftTxt', at: 'top', size: ['100%', 56], fontSize: 46 }),
      progressBar('progress', { at: 'bottom', size: [108, 24], colour: 'gold' }),
    ),
  );

// --- what lies over the table -----------------------------------------------------------------------------------

const dialogStates = (heard: string): States => ({
  show: [to({ visible: true }), sound(heard), par(to({ alpha: [0, 1] }, 140), to({ scale: [0.7, 1] }, 320, 'spring'))],
  hide: [par(to({ alpha: 0 }, 140), to({ scale: 0.86 }, 140, 'in')), to({ visible: false })],
});
export const dialog = (id: string, look: Look, heard: string, ...children: Child[]): SourceNode =>
  container({ id, hidden: true, states: dialogStates(heard), ...look }, children);

/** Darkens the table behind a dialog, through which fingers would lay chips. */
const dimmed = fill('#0a0220', { size: [3200, 3200], alpha: 0.6, acceptTouch: true });

const welcome = (title: string, line: string): SourceNode =>
  dialog(
    'welcomeDialog',
    { size: [620, 300], scale: 1.25, upright: { size: [600, 330], scale: 1 }, acceptTouch: true },
    'popup-open',
    dimmed,
    sprite('ui/popup-purple', { size: full }),
    text(title, 'title', { at: 'top', y: 34, size: ['86%', 62], fontSize: 50 }),
    text(line, 'body', { y: -4, size: ['82%', 96], wrap: true, fontSize: 25 }),
    sprite('Casino/chips', { at: 'bottom left', x: -34, y: 22, size: [163, 112] }),
    sprite('Casino/chips', { at: 'bottom right', x: 34, y: 22, size: [163, 112] }),
    captionButton('btnWelcome', 'casino_play', { at: 'bottom', y: 26, size: [260, 88] }),
  );

const rules = (title: string, key: string): SourceNode =>
  dialog(
    'infoDialog',
    { size: [760, 430], upright: { size: [640, 560] } },
    'popup-open',
    dimmed,
    sprite('ui/popup-blue', { size: full }),
    text(title, 'title', { at: 'top', y: 28, size: ['80%', 56], fontSize: 44 }),
    text(key, 'body', { size: full, margin: [48, 96, 48, 44], wrap: true, fontSize: 24 }),
    roundButton('btnCloseInfo', 'close', { colour: 'red', at: 'top right', x: 14, y: -14, size: 62 }),
  );

const result = dialog(
  'resultDialog',
  { acceptTouch: true },
  'Casino/ends',
  sprite('fx/stage-red', { size: ['140%', '140%'] }),
  rays(1300, '#ffe08a', { alpha: 0.7, upright: { y: -100, scale: 1.8 } }),
  halo(760, '#fff3b0', { upright: { y: -100, scale: 1.5 } }),
  confetti(),
  container(
    { size: [640, 470], narrow: { scale: 1.25 }, upright: { size: [720, 1140] } },
    text('casino_result', 'title', { at: 'top', y: 8, size: [640, 84], fontSize: 66, upright: { y: 20, scale: 1.5, size: [450, 84] } }),
    sprite('Casino/chips', { y: -64, size: [226, 155], upright: { y: -130, scale: 2.5 } }),
    withIcon('ui/coin', 72, text('', 'amount', { id: 'resultTxt', size: ['own', 84], fontSize: 72 }), {
      y: 82,
      upright: { y: 210, scale: 1.5 },
    }),
    captionButton('btnCollect', 'kit_collect', { at: 'bottom', size: [300, 96], upright: { y: -40, scale: 1.4 } }),
  ),
);

/** What a table tells below the win of a round, and the height that it takes. */
interface MoreOfWin {
  readonly height: number;
  readonly lines: Child;
}
const roundWin = ({ height, lines }: MoreOfWin): SourceNode =>
  dialog(
    'winDialog',
    { size: [460, 170 + height] },
    'Casino/win',
    rays(520, '#ffe08a', { alpha: 0.6 }),
    sprite('ui/present-teal', { size: full }),
    text('casino_you_win_title', 'label', { at: 'top', y: 16, size: ['90%', 36], fontSize: 28 }),
    withIcon('ui/coin', 54, text('', 'amount', { id: 'roundWinTxt', size: ['own', 62], fontSize: 52 }), { at: 'top', y: 64 }),
    lines,
  );

/** Buttons, dialogs and the node in which the game that follows shows itself. */
export const tableTop = ({
  title,
  line,
  rules: key,
  won = { height: 0, lines: [] },
}: {
  title: string;
  line: string;
  rules: string;
  won?: MoreOfWin;
}): Child => [
  welcome(title, line), // the way back stays bright
  tablePurse,
  row(
    { at: 'top right', x: -6, y: 6, size: ['own', 62], gap: 12 },
    roundButton('btnInfo', 'info', { colour: 'blue', size: 58 }),
    roundButton('btnBack', 'close', { colour: 'red', size: 58 }),
  ),
  roundWin(won),
  result,
  rules(title, key),
  holder('FeatureTopMostHolder'),
];

/** Steps that dim what does not matter now. */
export const playButtons = (look: Look): SourceNode =>
  row(
    { size: ['own', 92], gap: 14, ...look },
    roundButton('btnClear', 'arrow-left', { colour: 'purple', size: 62 }),
    container(
      { size: [230, 88], states: { up: to({ alpha: 1 }, 120), dis: to({ alpha: 0.6 }, 120) } },
      captionButton('btnReveal', 'casino_reveal', { size: full }),
    ),
  );

export const dieFrames = (id: string, size: number, look: Look): SourceNode => {
  const pictures = [
    ...Array.from({ length: 6 }, (_, i) => `Casino/tumbling-${i}`),
    ...Array.from({ length: 6 }, (_, i) => `Casino/die-${i + 1}`),
  ];
  const tumble = par(
    [to({ frame: [0, 6] }, 260, 'linear'), to({ frame: [0, 6] }, 280, 'linear'), to({ frame: [0, 6] }, 340, 'linear')],
    to({ angle: [0, 420] }, 880, 'linear'),
  );
  const faces = Object.fromEntries(Array.from({ length: 6 }, (_, i) => [`face${i + 1}`, on('picture', to({ angle: 0, frame: 6 + i }))]));
  return container(
    {
      id,
      size: [size, size],
      states: {
        anim: par(on('picture', tumble), [
          to({ y: -54 }, 210),
          to({ y: 0 }, 210, 'in'),
          to({ y: -30 }, 150),
          to({ y: 0 }, 150, 'in'),
          to({ y: -10 }, 80),
          to({ y: 0 }, 80, 'in'),
        ]),
        ...faces,
      },
      ...look,
    },
    frames(pictures, { id: 'picture', size: full }),
  );
};

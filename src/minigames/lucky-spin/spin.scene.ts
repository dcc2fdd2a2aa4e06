/*
 * Lays out a three-reel spin game as a tree of nodes, once for each entry of `wrappings`, and one
 * small extra scene with a wheel. `spin` puts the whole screen together from `machine`, `payRow`
 * and `indication`; `machine` in turn holds three `reel`s of five icons each. Movement, sound and
 * visibility sit in named states, which reach their targets by id through `on` and `visible`, so
 * an id and the steps that use it have to change together. The tag chooses pictures and sounds by
 * path, while `theme` and `coin` bring the rest of the look. `narrow` and `upright` override place
 * and size for other screen shapes.
 */
import {
  button,
  clip,
  column,
  container,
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
  speaker,
  sprite,
  type Step,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton, mark } from '../../framework/look/buttons.ts';
import { purseOf } from '../../framework/look/controls.ts';
import { confetti } from '../../framework/look/particles.ts';
import { floating, glint, halo, landscape, rays } from '../../framework/look/parts.ts';
import { card, type Theme, well } from '../../framework/look/theme.ts';
import { range } from '../../runtime/numbers.ts';
import { cell, wrappings } from './look.ts';
import { iconState, multipliersOrder, type SceneTag } from './model.ts';

/**
 * Five cells make an endless strip: one on the line, two below it and two above. `restOf` splits
 * them at 3, so this count can't change alone. With 7, position 3 would rest at -4 cells, beyond
 * the upper edge of -3.5, and its time on the way down would come out longer than the whole turn.
 */
const positions = 5;
/**
 * Time of one full turn, in which each cell travels five cell heights, so 72 ms for each. A lower
 * number spins faster; `below` is a share of it and follows by itself.
 */
const loopMs = 360;
/** Units below the line at which each position rests: the first one on it, the last two above. */
const restOf = (position: number): number => (position < 3 ? position : position - positions) * cell;
/**
 * Half the height of the strip, 2.5 cells. A cell that has sunk this far below the line comes in
 * again as far above it, half a cell beyond the outermost resting places at 2 and -2.
 */
const edge = (positions / 2) * cell;
/** Once round the reel: down and out, and in again from above. At the end all are where they have begun. */
const once = par(
  ...range(positions).map((position) => {
    // In cells, positions 0 to 4 rest at 0, 1, 2, -2 and -1. The `y` values in the steps below are
    // offsets from this place, not from the line, which is why `rest` is taken off both ends of
    // the way.
    const rest = restOf(position);
    // The part of the turn spent before the jump to the top, in proportion to the way left to the
    // lower edge. Position 0 has 2.5 of 5 cells to go and gets 180 ms; position 2 has half a cell
    // and gets 36 ms; position 3 has 4.5 cells and gets 324 ms.
    const below = ((edge - rest) / (2 * edge)) * loopMs;
    // Both legs run at the same speed, since each gets time by its length: position 2 sinks half a
    // cell in 36 ms, then comes down 4.5 cells in 324 ms. They must stay linear, as the cells jump
    // at different moments and easing would pull them apart or let them overlap.
    return on(`IconCont${position}`, to({ y: [0, edge - rest] }, below, 'linear'), to({ y: [-edge - rest, 0] }, loopMs - below, 'linear'));
  }),
);
/**
 * Gives the five cells of a reel the same steps at the same time. It suits moves with one offset
 * for the whole strip, as in `still` and `stop`; `once` can't use it, because there each cell has
 * its own way and timing.
 */
const allCells = (...steps: Step[]): Step => par(...range(positions).map((position) => on(`IconCont${position}`, ...steps)));

/**
 * One cell of the strip. The states `icon0` to `icon6` swap the picture and leave the place alone,
 * so an icon can be changed while the cell moves. Position 0 alone gets `iconJp`, because it is
 * the one that rests on the line; the glow comes before the picture so that it lies behind it. Its
 * five beats of 260 and 160 ms last 2.1 seconds, after which it hides itself and can be started
 * again.
 */
const iconAt = (tag: SceneTag, position: number): SourceNode =>
  container(
    {
      id: `IconCont${position}`,
      y: restOf(position),
      size: [cell, cell],
      states: Object.fromEntries(range(7).map((i) => [`icon${i}`, on('iconSprite', to({ picture: `${tag}/icon-${i}` }))])),
    },
    position === 0 &&
      container(
        {
          id: 'iconJp',
          hidden: true,
          states: {
            start_anim_jp: [
              to({ visible: true }),
              sound(`${tag}/jackpot`),
              repeat(5, to({ scale: [0.7, 1.5] }, 260), to({ scale: 0.8 }, 160)),
              to({ visible: false }),
            ],
          },
        },
        halo(210, '#fff6a8'),
        rays(230, '#ffffff', { turnMs: 2400 }),
      ),
    holder('iconPicture', { size: [116, 116] }, sprite(`${tag}/icon-0`, { id: 'iconSprite', size: full })),
    container(
      { id: 'wildMark', at: 'bottom', y: -2, size: [108, 36], hidden: true },
      sprite('ui/badge-red', { size: full }),
      text('luckySpin_wild', 'badge', { size: ['90%', '90%'], fontSize: 25 }),
    ),
  );

/**
 * `loop` and `loop2` are the same single turn, and neither repeats by itself. A turn ends at
 * offset 0, so another turn or `stop` can follow without a visible jump. `stop` sets out from
 * offset 0 as well: entered in the middle of a turn, it would snap the icons to their places
 * before they dip by 22 units and spring back.
 */
const reel = (tag: SceneTag, i: number): SourceNode =>
  container(
    {
      id: `reel${i}`,
      size: [cell, 318],
      states: {
        still: allCells(to({ y: 0 })),
        loop: once,
        loop2: once,
        stop: [sound(`${tag}/stop`), allCells(to({ y: [0, 22] }, 70), to({ y: 0 }, 220, 'spring'))],
      },
    },
    range(positions).map((position) => iconAt(tag, position)),
  );

/**
 * The window is three cells and two gaps of 12 wide, which leaves 24 of the extra 48 units for the
 * sides. `swipeArea` repeats the place and size of the clip, so the two must be changed together;
 * it comes later and lies over the reels, and `playLine` takes no touches. In `default` the line
 * goes back to a faint 0.35 after the endless pulse of `win`. The bow is set straight first in the
 * lantern's `win`, since `spin` may leave it tilted by up to 4 degrees.
 */
const machine = (tag: SceneTag, theme: Theme): SourceNode =>
  container(
    { id: 'machineBox', size: [680, 560], y: 2, narrow: { x: -36, y: -58, scale: 1.06 }, upright: { y: -286 } },
    halo(1000, theme.glow, { alpha: 0.6 }),
    holder('machineImage', { at: 'bottom', y: 8, size: [680, 484] }, sprite(`${tag}/present`, { size: full })),
    clip(
      { at: 'bottom', y: -36, size: [3 * cell + 48, 328] }, // all of the window: icons go on behind its frame
      row(
        { size: ['own', '100%'], gap: 12 },
        range(3).map((i) => reel(tag, i)),
      ),
      container(
        {
          id: 'playLine',
          size: ['100%', cell],
          acceptTouch: false,
          states: {
            default: [on('line', to({ alpha: 0.35 })), visible('lineLight', false)],
            win: [sound(`${tag}/win`), visible('lineLight'), on('line', forever(to({ alpha: 1 }, 160), to({ alpha: 0.4 }, 160)))],
          },
        },
        container({ id: 'lineLight', hidden: true }, sprite('fx/halo', { size: ['130%', 190], tint: '#fff0a0', blend: 'add', alpha: 0.5 })),
        sprite('kit/card-edge', { id: 'line', size: ['100%', '100%'], alpha: 0.35 }),
      ),
      sprite('fx/halo', { at: 'top', y: -70, size: ['120%', 120], tint: theme.dark, alpha: 0.9 }),
      sprite('fx/halo', { at: 'bottom', y: 70, size: ['120%', 120], tint: theme.dark, alpha: 0.9 }),
    ),
    button('swipeArea', { at: 'bottom', y: -36, size: [3 * cell + 48, 328] }),
    container(
      {
        id: 'lantern',
        at: 'top',
        y: -4,
        size: [320, 184],
        states: {
          idle: on('bow', forever(to({ scale: 1.04 }, 700), to({ scale: 1 }, 700))),
          spin: on('bow', forever(to({ angle: 4 }, 70), to({ angle: -4 }, 70))),
          win: [on('bow', to({ angle: 0 }), to({ scale: [1.35, 1] }, 420, 'spring')), visible('winConfetti')],
        },
      },
      sprite(`${tag}/bow`, { id: 'bow', size: full }),
      mark('crown', 62, { id: 'lanternInnerCircle', y: 6, tint: '#fff0a0', hidden: true }),
      glint(60, { x: 90, y: -40 }, 2100),
      container({ id: 'winConfetti', size: [0, 0], hidden: true }, confetti({})),
    ),
  );

/**
 * `id` says which icon is shown, `i` is only the place in `multipliersOrder`, so `payTxt2` belongs
 * to the third entry there and not to icon 2. `slice(4)` cuts the word `icon` off the state's name
 * and keeps the number for the picture. The row is full: three icons of 42 reach from 8 to 134,
 * and the text of 94 from there to 228, with 8 left at the right.
 */
const payRow = (tag: SceneTag, id: number, i: number): SourceNode =>
  container(
    { size: [236, 56] },
    row(
      { id: `payIcons${i}`, at: 'left', x: 8, size: ['own', 50], gap: 0 },
      range(3).map((reel) => holder(`payIcon${reel}`, { size: [42, 42] }, sprite(`${tag}/icon-${iconState(id).slice(4)}`, { size: full }))),
    ),
    text('', 'number', { id: `payTxt${i}`, at: 'right', x: -8, size: [94, 46], fontSize: 28, align: 'right' }),
  );

/**
 * `name` is the start of the ids inside, and `inFront` relies on the same `SpinIndication` ending.
 * `waits` takes back what `multiplier` has changed, so the panel can serve again. In `multiplier`
 * the caption moves up by 22 to make room for the amount, which pops in for 420 ms; the wait after
 * it keeps the state going for another 500 ms, so that the result can be read before anything that
 * waits for its end. The amount starts empty and needs its text before then.
 */
const indication = (name: 'first' | 'second', caption: string, theme: Theme): SourceNode =>
  container(
    {
      id: `${name}SpinIndication`,
      size: [216, 92],
      states: {
        waits: [visible(`${name}Win`, false), on(`${name}Caption`, to({ y: 0 })), to({ alpha: 0.95 })],
        multiplier: [
          to({ alpha: 1 }),
          on(`${name}Caption`, to({ y: -22 })),
          visible(`${name}Win`),
          on(`${name}Win`, to({ scale: [2, 1] }, 420, 'spring')),
          wait(500),
        ],
      },
    },
    card(theme, { edge: 'gold' }),
    text(caption, 'label-small', { id: `${name}Caption`, size: ['94%', 40], fontSize: 32 }),
    container(
      { id: `${name}Win`, hidden: true },
      text('', 'amount', { id: `${name}MultiplierTxt`, y: 20, size: ['90%', 46], fontSize: 38 }),
    ),
  );

/** The spin that has just been played stands out. */
const inFront = (top: string, other: string): Step =>
  par(on(`${top}SpinIndication`, to({ scale: 1.06 }, 200)), on(`${other}SpinIndication`, to({ scale: 0.96 }, 200)));

/**
 * Later children lie over earlier ones: the result comes last and covers the machine, the buttons
 * and the purse. The looping sound has its own `on` and `off` in `reelSound`; `hide` merely fades
 * the screen and doesn't stop it. `b12` with the spin button and `b1` with the offers share the
 * right side and both start hidden, so one should go before the other comes. In the result, nine
 * coins fill the window of the machine as a 3 by 3 grid: number 5 has column 1 and row 0, so it
 * sits at x 142, y 0.
 */
const spin = (tag: SceneTag, { theme, coin }: (typeof wrappings)[SceneTag]): SourceNode =>
  container(
    {
      states: {
        show: [sound('popup-open'), par(to({ alpha: [0, 1] }, 180), on('machineBox', to({ scale: [0.4, 1] }, 520, 'spring')))],
        hide: to({ alpha: 0 }, 180, 'in'),
      },
    },
    holder('backgroundImage', {}, landscape(`${tag}/party`)),
    rays(1700, theme.glow, { alpha: 0.3 }),
    container(
      {
        id: 'reelSound',
        size: [0, 0],
        states: { on: on('spinSound', to({ playing: true })), off: on('spinSound', to({ playing: false })) },
      },
      speaker('spinSound', `${tag}/spin`, { loop: true }),
    ),
    container(
      { safe: true },
      container(
        { size: [1260, 700], fit: 1, narrow: { size: [1260, 930] }, upright: { size: [712, 1430] } },
        machine(tag, theme),
        holder(
          'titleImage',
          { at: 'top', y: 0, size: [640, 66], narrow: { y: 14, scale: 1.1 }, upright: { y: 22 } },
          text('', 'title', { id: 'titleTxt', size: full, fontSize: 50 }),
        ),
        column(
          {
            id: 'payTable',
            at: 'left',
            x: 4,
            size: ['own', 'own'],
            gap: 2,
            margin: [8, 8, 8, 8],
            narrow: { at: 'bottom', x: 0, y: -44, columns: 3, gap: 6, scale: 1.2 },
            upright: { at: 'bottom', x: 0, y: -300, columns: 2, gap: 6, scale: 1.36 },
          },
          multipliersOrder.map((id, i) => container({ size: [244, 58] }, well({}), payRow(tag, id, i))),
        ),
        column(
          {
            id: 'spinInfoDrawOrder',
            at: 'right',
            x: -31, // above the middle of the buttons
            y: -160,
            size: ['own', 'own'],
            gap: 14,
            upright: { at: 'bottom', x: 0, y: -584, flow: 'right', gap: 20, scale: 1.2 },
            states: { firstTop: inFront('first', 'second'), secondTop: inFront('second', 'first') },
          },
          holder('spinResultPanelImage', { size: [0, 0] }),
          indication('first', 'luckySpin_first', theme),
          indication('second', 'luckySpin_second', theme),
        ),
        container(
          {
            id: 'b12',
            at: 'right',
            x: -10,
            y: 130,
            size: [212, 212],
            hidden: true,
            upright: { at: 'bottom', x: 0, y: -56, size: [220, 220] },
            states: { on: [to({ visible: true }), to({ scale: [0.5, 1] }, 380, 'spring')], off: to({ visible: false }) },
          },
          halo(290, theme.glow),
          button(
            'spinBtn',
            { size: full },
            holder('spinButtonImage', {}, sprite(`${tag}/knob`, { size: full })),
            text('luckySpin_spin', 'button', { size: ['74%', '40%'], fontSize: 50 }),
          ),
          container(
            {
              id: 'handStates',
              at: 'bottom right',
              x: 6,
              y: 18,
              size: [84, 96],
              hidden: true,
              states: { impulse: [to({ visible: true }), forever(to({ y: -14 }, 320), to({ y: 0 }, 320))], off: to({ visible: false }) },
            },
            button('handBtn', { size: full }, sprite('kit/pointer', { size: full, stretch: 'fit' })),
          ),
        ),
        container(
          {
            id: 'b1',
            at: 'right',
            x: -4,
            y: 150,
            size: [270, 240],
            hidden: true,
            narrow: { x: 10, scale: 0.86 },
            upright: { at: 'bottom', x: 0, y: -52, size: [700, 250] },
            states: {
              show: [to({ visible: true }), to({ scale: [0.6, 1] }, 360, 'spring')],
              hide: [par(to({ scale: 1.3 }, 300), to({ alpha: 0 }, 300)), to({ visible: false })],
            },
          },
          container(
            {
              id: 'buyLook',
              states: {
                BUY: [visible('sure', false), visible('nextTimeBtn', false)],
                ARE_YOU_SURE: [visible('sure'), visible('nextTimeBtn'), on('sure', to({ scale: [1.6, 1] }, 320, 'spring'))],
              },
            },
            holder('buyImage', { at: 'top', y: -120, size: [120, 90], upright: { gone: true } }),
            text('luckySpin_sure', 'title', {
              id: 'sure',
              at: 'top',
              y: -48,
              size: ['100%', 44],
              fontSize: 36,
              hidden: true,
              upright: { y: 2 },
            }),
            column(
              { size: ['own', 'own'], gap: 8, upright: { y: 24, gap: 12 } },
              captionButton('buyBtn', '', { textId: 'buyTxt', size: [262, 84], fontSize: 31, upright: { scale: 1.3 } }),
              column(
                { size: ['own', 'own'], gap: 8, upright: { flow: 'right', scale: 1.2 } },
                captionButton('bucksBtn', 'luckySpin_bucks', { textId: 'bucksTxt', colour: 'blue', size: [230, 60], fontSize: 25 }),
                captionButton('nextTimeBtn', 'luckySpin_nextTime', { colour: 'red', size: [190, 56], fontSize: 24, hidden: true }),
              ),
            ),
          ),
        ),
        holder('extraBenefitsBox', {
          at: 'bottom left',
          x: 54,
          y: -50,
          size: [230, 70],
          narrow: { at: 'left', x: 0, y: 0, size: [220, 70] },
          upright: { at: 'top', x: 0, y: 92, size: [420, 62] },
        }),
        holder('lbrHolder', { at: 'bottom left', x: 4, y: -4, size: [44, 44], narrow: { at: 'bottom right', x: -4 } }),
        holder('troubleshootHolder', { at: 'top left', x: 4, y: 64, size: [44, 44] }),
        holder('disclaimerHolderTwoLine', { at: 'bottom', size: ['60%', 34] }),
      ),
      button(
        'closeBtn',
        { at: 'top right', x: -18, y: 14, size: [60, 60] },
        sprite('fx/halo', { size: [130, 130], tint: theme.dark }), // presents lie behind it
        sprite('ui/round-red', { size: full }),
        mark('close', 32),
      ),
    ),
    purseOf(coin),
    container(
      {
        id: 'spinResult',
        states: {
          hidden: to({ visible: false }),
          shown: [
            to({ visible: true }),
            sound(`${tag}/win`),
            par(to({ alpha: [0, 1] }, 200), on('resultBox', to({ scale: [0.5, 1] }, 460, 'spring'))),
          ],
        },
      },
      holder('rewardBackgroundImage', {}, sprite('fx/stage-red', { size: full, tint: theme.light })),
      rays(1900, theme.glow, { alpha: 0.6, upright: { y: -200, scale: 1.3 } }),
      confetti({ at: 'top', y: 200 }),
      container(
        { id: 'resultBox', size: [700, 680], fit: 0.98, upright: { size: [700, 1200] } },
        container(
          { at: 'top', size: [680, 560], scale: 0.5, upright: { scale: 1 } },
          holder(
            'rewardHeaderImage',
            floating(8),
            sprite(`${tag}/present`, { at: 'bottom', size: [680, 484] }),
            clip(
              { y: 71, size: [3 * cell + 56, 326] },
              range(9).map((i) => sprite(coin, { x: ((i % 3) - 1) * 142, y: (Math.floor(i / 3) - 1) * 146, size: [134, 134] })),
            ),
            sprite(`${tag}/bow`, { at: 'top', size: [320, 184] }),
          ),
        ),
        text('luckySpin_won', 'shout', {
          at: 'top',
          y: 286,
          size: [680, 96],
          fontSize: 80,
          upright: { y: 590, size: [560, 96], scale: 1.25 },
        }),
        row(
          { at: 'top', y: 384, size: ['own', 110], gap: 16, fit: 1, upright: { y: 740, scale: 1.2 } },
          sprite(coin, { size: [96, 96] }),
          text('', 'amount', { id: 'totalWinTxt', size: ['own', 110], fontSize: 90 }),
        ),
        row({ id: 'additionalRewards', at: 'top', y: 494, size: ['own', 80], gap: 12, hidden: true, upright: { y: 900, scale: 1.3 } }),
        captionButton('collectBtn', 'luckySpin_collect', { at: 'bottom', size: [300, 92], upright: { y: -20, scale: 1.4 } }),
      ),
    ),
  );

/**
 * A new entry in `wrappings` gets its scene here without further code, but its tag also needs the
 * pictures and sounds that are named by path above, such as `present`, `bow`, `knob`, `party`, the
 * seven icons and the `spin`, `stop`, `win` and `jackpot` sounds. The cast is needed because
 * `Object.keys` gives plain strings. The wheel scene stands apart from the wrappings and exists
 * once.
 */
export default [
  ...(Object.keys(wrappings) as SceneTag[]).map((tag) => scene(`${tag}/scene@_new.object`, spin(tag, wrappings[tag]))),
  scene(
    'LuckySpinIndication/sceneIndication.object',
    container({ id: 'luckySpinIndication' }, sprite('ui/wheel', { size: full, stretch: 'fit' })),
  ),
];

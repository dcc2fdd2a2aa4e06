/*
 * Describes the look of the doors game as plain data: the board, its windows and jackpot bar, the
 * popups and the small widget. Constants build the larger parts, helpers such as won and frame
 * give popups a common shape, and the list at the end registers the results under their scene
 * paths. Code elsewhere reaches into these trees by node id and starts animations by state name,
 * so both are a contract with files such as board.ts and carriages.ts. The blocks `narrow` and
 * `upright` replace single values of a node for other screen shapes.
 */
import {
  button,
  type Child,
  column,
  container,
  fill,
  forever,
  full,
  holder,
  on,
  par,
  progress,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
  tiles,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { page, themedFrame } from '../../../framework/look/arena.ts';
import { captionButton, closeButton, roundButton } from '../../../framework/look/buttons.ts';
import { priceButton, timerChip } from '../../../framework/look/controls.ts';
import { badge, floating, halo, landscape, progressBar } from '../../../framework/look/parts.ts';
import { arriving, pageArriving } from '../../../framework/look/popups.ts';
import { card, golden } from '../../../framework/look/theme.ts';
import { boardPlace, noteScene, tokenCounter, winScene } from '../kit/look/api.ts';
import { cabinsInRow, cabinSize, doorSize, night } from './theme.ts';

/** A door that slides aside; whoever travels there sits in the light behind it. */
const window = button(
  'window',
  {
    size: doorSize,
    state: 'closed',
    states: {
      closed: [on('door', to({ scaleX: 1, visible: true })), visible('behindHolder', false)],
      open: [on('door', to({ scaleX: 0.13, visible: true })), on('behindHolder', to({ visible: true, scale: 1, y: 8 }))],
      opens: [
        on('door', to({ x: 4 }, 50), to({ x: -4 }, 60), to({ x: 4 }, 60), to({ x: 0 }, 50)),
        visible('behindHolder'),
        par(
          on('door', to({ scaleX: 0.13 }, 320, 'in')),
          on('behindHolder', par(to({ scale: [0.3, 1.1] }, 380), to({ y: [40, 8] }, 380)), to({ scale: 1 }, 220, 'spring')),
        ),
      ],
    },
  },
  sprite('DoorsGame/room', { size: full, margin: 5 }),
  holder('behindHolder', { size: [96, 96], y: 8, hidden: true }),
  container({ margin: 5 }, sprite('DoorsGame/door', { id: 'door', at: 'left', size: full, pivot: 'left' })),
);

/**
 * Both wagons lie in the same place and the second starts hidden; carriages.ts swaps them. The red
 * picture is what the skin holder has from the start, before the board's own skin is bound to it.
 * carriages.ts reads the size of the window holder to scale and place the doors, so a change of
 * cabinSize moves them all.
 */
const wagon = (i: number): SourceNode =>
  container(
    { id: `wagon${i}`, size: [700, 440], hidden: i > 0 },
    holder(`cabinSkin${i}`, {}, sprite('DoorsGame/wagon-red', { size: full })),
    container({ id: `windowHolder${i}`, size: cabinSize, at: 'top', y: 44 }),
  );

/**
 * The tunnel is listed last and so covers the wagons. The state 'tunnel' brings it from 1900 to 0
 * in 520 ms and rests for 260; 'light' carries it on to -1900 and hides it. Being 1800 wide, it is
 * clear of the wagon at both ends of its way. The two must be played in this order, with the doors
 * closing in between.
 */
const train = container(
  {
    id: 'train',
    size: [700, 440],
    y: 60,
    x: 6,
    scale: 0.95,
    narrow: { scale: 0.8, x: 4, y: 50 },
    upright: { scale: 0.94, x: 0, y: 44 },
    states: {
      tunnel: on('tunnel', to({ visible: true }), to({ x: [1900, 0] }, 520, 'in'), wait(260)),
      light: on('tunnel', to({ x: -1900 }, 420, 'out'), to({ visible: false })),
    },
  },
  tiles('DoorsGame/rails', { at: 'bottom', y: 14, size: [3000, 46] }),
  [0, 1].map(wagon),
  tiles('DoorsGame/tunnel', { id: 'tunnel', size: [1800, 520], hidden: true }),
);

/** The whole train in small. */
const smallTrain = row(
  {
    id: 'progressCabins',
    at: 'top',
    x: -4,
    y: 6,
    size: ['own', 66],
    gap: 2,
    narrow: { scale: 0.8, x: 0, y: 4 },
    upright: { x: 0, y: 106, scale: 0.98 },
  },
  sprite('DoorsGame/engine', { size: [66, 66] }),
  Array.from({ length: cabinsInRow }, (_, i) =>
    container(
      {
        id: `progressCabin${i}`,
        size: [52, 60],
        state: 'ahead',
        states: {
          done: [on('cabin', to({ alpha: 1 })), visible('lit'), on('lit', to({ scale: 1, y: 0 }))],
          now: [visible('lit'), on('lit', forever(to({ scale: 1.18, y: -4 }, 420), to({ scale: 1.04, y: 0 }, 420)))],
          ahead: [visible('lit', false), on('cabin', to({ alpha: 0.75 }))],
        },
      },
      sprite('DoorsGame/cabin-blue', { id: 'cabin', size: [56, 56] }),
      sprite(i === cabinsInRow - 1 ? 'DoorsGame/cabin-gold' : 'DoorsGame/cabin-red', { id: 'lit', size: [56, 56], hidden: true }),
      text('', 'label-small', { id: `progressCabinTxt${i}`, size: [50, 30], fontSize: 22 }),
    ),
  ),
);

/**
 * The outer container holds the place on the screen, so the mole's own y can start from 0 as the
 * ground. Its pivot at the bottom keeps the feet still while it stretches. 'punches' plays once,
 * 380 ms in all, and returns to angle 0 and scale 1. 'cheers' hops without end until another state
 * is set, and 'waits' therefore begins by putting y and angle back.
 */
const hero = container(
  // The counter of tickets hides its lower end, also while it jumps for joy.
  { at: 'bottom left', x: -6, y: -62, size: [230, 230], narrow: { scale: 0.82, x: -20, y: -56 }, upright: { x: 0, y: -66 } },
  container(
    {
      id: 'mole',
      size: full,
      pivot: 'bottom',
      state: 'waits',
      states: {
        waits: [to({ y: 0, angle: 0 }), forever(to({ scaleY: 1.025 }, 800), to({ scaleY: 0.985 }, 800))],
        punches: [to({ angle: 9, scaleY: 0.93 }, 90), to({ angle: -3, scaleY: 1.04 }, 130), to({ angle: 0, scaleY: 1 }, 160)],
        cheers: forever(
          to({ y: -30, angle: -5 }, 170, 'out'),
          to({ y: 0 }, 170, 'in'),
          to({ y: -30, angle: 5 }, 170, 'out'),
          to({ y: 0 }, 170, 'in'),
        ),
      },
    },
    sprite('DoorsGame/mole', { size: full }),
  ),
);

/**
 * Two buttons with different jobs: a tap on the counter gives just a tip in board.ts, while the
 * plus leads to the offer.
 */
const tickets = container(
  { at: 'bottom left', x: 4, y: -6, size: [226, 86], narrow: { size: [186, 84], x: 0 }, upright: { x: 4, y: -4, size: [230, 92] } },
  tokenCounter('ticketsBtn', golden, 'DoorsGame/ticket', { size: full }),
  roundButton('purchaseBtn', 'plus', { colour: 'green', at: 'top right', x: 12, y: -14, size: 52 }),
);

/**
 * An empty, hidden place that board.ts hands to the bar together with the pin. The pin marks the
 * middle of jawWheel: 8 + 136 / 2 = 76 from the top, or 16 + 204 / 2 = 118 from the left when
 * upright. Whoever moves or resizes that wheel must adjust these numbers.
 */
const jackpotBar = container(
  {
    id: 'jawBarHolder',
    at: 'right',
    x: 2,
    y: -66,
    size: [222, 292],
    narrow: { size: [208, 292], x: 4 },
    upright: { at: 'top', x: 0, y: 186, size: [650, 230] },
    hidden: true,
  },
  container({ id: 'flyPinCenter', at: 'top', y: 76, size: [4, 4], upright: { at: 'left', x: 118, y: 0 } }),
);

/**
 * Has the same widths as jawBarHolder, 222 and 208 when narrow, so the two form one column. The
 * lock's holder comes before the charm, because its card is taller than the holder and must lie
 * beneath the button.
 */
const tools = container(
  { at: 'bottom right', x: 2, y: -6, size: [222, 184], narrow: { size: [208, 184], x: 4 }, upright: { x: -8, y: -4, size: [396, 96] } },
  holder('pickALockHolder', { at: 'bottom', size: ['100%', 86], upright: { at: 'right', size: [270, 92] } }),
  button(
    'boosterBtn',
    { at: 'top left', x: 16, y: 12, size: [80, 80], upright: { at: 'left', x: 10, y: 0 } },
    halo(130, '#a8ff8a', { alpha: 0.5 }),
    sprite('DoorsGame/charm', { size: full, ...floating(5, 1700) }),
  ),
);

/** Over the train, but not over what leads out of the game. */
const fade = button(
  'fadeNode',
  { size: [3000, 3000], order: 255, hidden: true, states: { show: to({ alpha: [0, 1] }, 300) }, state: 'show' },
  fill('#000000', { size: full, alpha: 0.5 }),
  sprite('fx/halo', { y: 40, size: [960, 480], tint: '#0a0220' }),
  column(
    { gap: 2, y: 40, size: ['own', 'own'], upright: { y: 40 } },
    sprite('DoorsGame/ticket', { size: [96, 96], ...floating(8) }),
    text('doors_outOfTickets', 'title', { id: 'outOfTicketsTxt', size: [560, 76], fontSize: 60 }),
    text('doors_tapForMore', 'body', { size: [560, 40], fontSize: 28 }),
  ),
);

/**
 * Later children lie above earlier ones, except where `order` says otherwise. The fade has 255 and
 * the last container 256, so timer, tickets, info and close stay bright and can be tapped while
 * the train is dark. The header's picture, bound by board.ts, lies under the card and the title.
 * The names given to pageArriving must be ids in this tree.
 */
const board = page(
  night,
  { states: pageArriving('titleTxt', 'progressCabins', 'mole') },
  landscape('DoorsGame/alps'),
  container(
    boardPlace(606, 1190),
    train,
    hero,
    holder('headerHolder', { at: 'top left', size: [232, 120], upright: { size: [390, 90] } }),
    // Without it the moon would shine between the words.
    card(night, { at: 'top left', x: -6, y: -4, size: [238, 180], narrow: { x: -8, size: [196, 176] }, upright: { gone: true } }),
    text('doors_title', 'title', {
      id: 'titleTxt',
      at: 'top left',
      x: 0,
      y: 2,
      size: [222, 116],
      wrap: true,
      fontSize: 42,
      narrow: { size: [180, 110], x: 0 },
      upright: { size: [310, 92], x: 8 },
    }),
    jackpotBar,
    tools,
    smallTrain,
    fade,
    container(
      { order: 256 },
      timerChip({
        at: 'top left',
        x: 2,
        y: 126,
        scale: 0.9,
        narrow: { scale: 0.78, x: 2 },
        upright: { at: 'top right', x: -140, y: 16 },
      }),
      tickets,
      roundButton('infoBtn', 'info', { colour: 'blue', at: 'top right', x: -70, y: 8, size: 54, upright: { y: 12 } }),
      roundButton('closeBtn', 'close', { colour: 'red', at: 'top right', x: 0, y: 8, size: 54, upright: { y: 12 } }),
    ),
  ),
);

/**
 * Jackpot and multiplier share one place, and the bar's state decides which of them is seen. The
 * wheel has states of its own: 'turns' takes 16 seconds a round, and 'wins' spins it to 720
 * degrees in 900 ms while it swells to 1.2, then lets it spring back to 1. Since 720 is a target
 * and not a distance, the wheel ends upright wherever it was.
 */
const jawBar = card(
  night,
  {
    edge: 'gold',
    states: [
      {
        jackpot: [visible('jackpotSide'), visible('multiplierSide', false), on('jackpotSide', to({ scale: [0.8, 1] }, 220, 'spring'))],
        multiplier: [
          visible('jackpotSide', false),
          visible('multiplierSide'),
          on('multiplierSide', to({ scale: [0.8, 1] }, 220, 'spring')),
        ],
      },
    ],
    id: 'jawBar',
    state: 'jackpot',
  },
  container(
    {
      id: 'jawWheel',
      at: 'top',
      y: 8,
      size: [136, 136],
      upright: { at: 'left', x: 16, y: 0, size: [204, 204] },
      state: 'turns',
      states: {
        turns: forever(to({ angle: [0, 360] }, 16_000, 'linear')),
        wins: [par(to({ angle: 720 }, 900), to({ scale: 1.2 }, 450)), to({ scale: 1 }, 260, 'spring')],
      },
    },
    halo(190, night.glow, { alpha: 0.6 }),
    sprite('DoorsGame/wheel', { size: full }),
  ),
  text('doors_nextWheel', 'label-small', {
    at: 'top',
    y: 146,
    size: ['84%', 28],
    fontSize: 23,
    upright: { at: 'top right', x: -20, y: 22, size: [390, 32] },
  }),
  container(
    { at: 'top', y: 174, size: ['84%', 72], upright: { at: 'right', x: -5, y: 2, size: [300, 60], scale: 1.4 } },
    amountSide('jackpotSide', 'doors_upTo', 'jackpotTxt'),
    amountSide('multiplierSide', 'doors_multiplied', 'multiplierTxt', true),
  ),
  progressBar('wheelProgress', {
    at: 'bottom',
    y: -12,
    size: ['88%', 28],
    colour: 'gold',
    upright: { at: 'bottom right', x: -20, y: -22, size: [390, 34] },
    caption: text('', 'label-small', { id: 'wheelTxt', size: full, fontSize: 22 }),
  }),
);
/**
 * Has to stay a function declaration: jawBar above calls it while the module loads, when a const
 * down here would not be ready yet. The amount starts empty and is filled through its id.
 */
function amountSide(id: string, caption: string, amount: string, hidden = false): SourceNode {
  return column(
    { id, size: full, hidden },
    text(caption, 'label-small', { size: ['100%', 24], fontSize: 22, tint: '#ffe0a0' }),
    text('', 'amount', { id: amount, size: ['100%', 44], fontSize: 36 }),
  );
}

/**
 * Pops up from a fifth of its size as soon as it is built, as 'show' is its first state. The
 * caption is empty until somebody sets it.
 */
const flyAnim = container(
  { id: 'flyAnim', size: [110, 110], state: 'show', states: { show: to({ scale: [0.2, 1] }, 260, 'spring') } },
  halo(200, '#fff08a'),
  sprite('ui/burst-red', { size: full }),
  text('', 'title', { id: 'captionTxt', size: full, margin: 16, fontSize: 44 }),
);

/**
 * The card is 184 high, as high as the whole tools corner, while the holder for the lock measures
 * 86. It therefore reaches 98 above the holder, up behind the charm.
 */
const pickALock = container(
  {},
  // One box holds the charm and what comes with it.
  card(night, { edge: 'gold', at: 'bottom', size: ['100%', 184], upright: { at: 'right', x: 4, size: [404, 100] } }),
  row(
    { at: 'top right', x: -20, y: -66, gap: 2, size: ['own', 46], upright: { at: 'left', x: 0, y: 0 } },
    holder('benefitHolder', { size: [46, 46] }),
    text('', 'label', { id: 'benefitTxt', fontSize: 28 }),
  ),
  priceButton('buyBtn', { size: [180, 72], at: 'bottom', y: -12, narrow: { size: [158, 72] }, upright: { at: 'right', x: -10, y: 0 } }),
);

/**
 * The common shape of the four win popups. The night theme is spread first, so the two reds after
 * it win. Place and fit are set on the container, and winScene gets neutral values for them.
 * Extras come last and lie on top.
 */
const won = (title: string, picture: string, ...more: Child[]): SourceNode =>
  container(
    { size: [600, 430], fit: 0.92, y: 40 },
    winScene({ ...night, light: '#c8283c', dark: '#4c0828' }, title, sprite(picture, { size: [200, 200] }), { y: 0, fit: 1 }),
    more,
  );
/**
 * The two captions of the upgrade popup stand at -76 and 76, so their centres are 152 apart;
 * centred words wider than that would touch.
 */
const below = (id: string, words: string, x: number) => text(words, 'label-small', { id, x, y: 112, size: [200, 30], fontSize: 22 });

/**
 * The common shape of popups with one action. The hero rises 120 above the upper edge of the
 * frame. `arriving` looks for the ids hero, headerTxt and descriptionTxt, so title and line should
 * be made with the two helpers below, which set them.
 */
const frame = (title: Child, line: Child, hero: SourceNode, action: SourceNode): SourceNode =>
  container(
    { size: [600, 430], fit: 0.92, y: 50, states: arriving('hero', 'headerTxt', 'descriptionTxt') },
    themedFrame(night),
    container({ id: 'hero', at: 'top', y: -120, size: [230, 230] }, hero),
    title,
    line,
    action,
    closeButton(),
  );
const header = (words: string) => text(words, 'title', { id: 'headerTxt', y: -46, size: ['88%', 64], fontSize: 48 });
const description = (words: string) => text(words, 'body', { id: 'descriptionTxt', y: 36, size: ['80%', 84], wrap: true, fontSize: 28 });

/**
 * Its purchaseBtn shares the id with the plus on the board. That does no harm, as they belong to
 * separate scenes.
 */
const inactiveGame = frame(
  header('doors_inactiveTitle'),
  description('doors_inactiveLine'),
  sprite('DoorsGame/mole', { size: full }),
  captionButton('purchaseBtn', 'doors_buyTickets', { at: 'bottom', y: -26, size: [280, 84] }),
);
/**
 * The wheel turns linearly from 0 to 360, so the jump back to 0 at the end of a round is not seen.
 */
const premium = frame(
  header('doors_premium'),
  description('doors_premiumLine'),
  sprite('DoorsGame/wheel', { size: full, states: { turn: forever(to({ angle: [0, 360] }, 9000, 'linear')) }, state: 'turn' }),
  priceButton('buyBtn', { at: 'bottom', y: -26, size: [280, 84] }),
);

/**
 * The mole's state 'hidden' is its place of rest at y -2 and does not make it invisible. 'peeks'
 * lets it drop to 60, wait, spring up to -14, shake its head and settle at -2 again, about a
 * second in all. On 'on' a ticket falls from -70 to 40 while it shrinks, then vanishes; alpha and
 * visibility are set anew at the start, so it can be played again. The badge stays hidden until
 * code shows it.
 */
const widget = container(
  { size: [116, 132] },
  button(
    'widgetBtn',
    { size: full },
    container(
      { at: 'top', y: 2, size: [100, 96] },
      sprite('kit/disc', { size: [96, 96], tint: night.dark }),
      sprite('kit/disc-light', { size: [96, 96], tint: night.light }),
      container(
        {
          id: 'mole',
          size: [84, 84],
          y: -2,
          pivot: 'bottom',
          state: 'hidden',
          states: {
            hidden: to({ y: -2 }),
            peeks: [
              to({ y: 60 }, 160, 'in'),
              wait(200),
              to({ y: -14 }, 280, 'spring'),
              to({ angle: 10 }, 120),
              to({ angle: -10 }, 160),
              to({ angle: 0, y: -2 }, 160),
            ],
          },
        },
        sprite('DoorsGame/OnDemand/mole', { size: full }),
      ),
      sprite('kit/ring', { size: [96, 96] }),
      sprite('DoorsGame/OnDemand/ticket', {
        id: 'itemCollect',
        hidden: true,
        states: {
          off: to({ visible: false }),
          on: [
            to({ visible: true, alpha: 1 }),
            par(to({ y: [-70, 40] }, 420, 'in'), to({ scale: [1.2, 0.5] }, 420)),
            to({ visible: false }),
          ],
        },
      }),
    ),
    container(
      { at: 'top', y: 76, size: [108, 28] },
      sprite('ui/progress-track', { size: full }),
      progress('progressBar', 'ui/progress-gold', { size: full, margin: 3 }),
      text('', 'label-small', { id: 'progressTxt', size: full, fontSize: 22 }),
    ),
    text('', 'label-small', { id: 'timerTxt', at: 'bottom', y: -3, size: [112, 26], fontSize: 22 }),
    badge('ticketsBadge', '1', { at: 'top right', x: 0, y: 0, hidden: true }),
  ),
);

/**
 * Views find a scene by this exact path, including the @ that two of them carry; board.ts and
 * carriages.ts name the first three. The reward scene is nothing but a holder, since its content
 * is put in at run time.
 */
export default [
  scene('DoorsGame/GameBoardVer2/sceneGameBoard@.object', board),
  scene('DoorsGame/GameBoardVer2/sceneWindow.object', window),
  scene('DoorsGame/GameBoardVer2/sceneSkuReward.object', holder('skuIconHolder')),
  scene('DoorsGame/GameBoardVer2/scenePickALock.object', pickALock),
  scene('DoorsGame/JawBar/sceneJawBar.object', jawBar),
  scene('DoorsGame/JawBar/sceneFlyAnim.object', flyAnim),
  scene('DoorsGame/Popups/sceneRewards.object', won('doors_found', 'DoorsGame/mole')),
  scene(
    'DoorsGame/Popups/sceneGrandWin.object',
    won('doors_grand', 'DoorsGame/mole', holder('additionalRewardIcon', { at: 'top right', x: 40, y: -60, size: [130, 130] })),
  ),
  scene(
    'DoorsGame/Popups/sceneMilestoneUpgrade.object',
    won('doors_upgrade', 'DoorsGame/upgrade', below('leftBottomTxt', 'doors_before', -76), below('rightBottomTxt', 'doors_now', 76)),
  ),
  scene(
    'DoorsGame/Popups/sceneLuckyCharm.object',
    won('doors_charmFound', 'DoorsGame/charm', text('doors_charmLine', 'body', { y: 16, size: [480, 120], wrap: true, fontSize: 42 })),
  ),
  scene('DoorsGame/Popups/sceneInactiveGame.object', inactiveGame),
  scene('DoorsGame/Popups/scenePremiumWheel.object', premium),
  scene('DoorsGame/Popups/sceneSeasonOver.object', noteScene(night, 'doors_over', sprite('DoorsGame/mole', { size: [230, 230] }))),
  scene('DoorsGame/OnDemand/Widget/sceneDoorsGameOnDemandWidget@.object', widget),
];

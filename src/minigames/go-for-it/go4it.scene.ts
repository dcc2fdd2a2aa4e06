/*
 * Describes the game's card, main page, popups and lobby notice as trees of nodes, and exports
 * them as scenes under fixed paths. Code finds the nodes by scene path and id, fills the empty
 * texts and holders, and switches the named states, so paths, ids and state names have to agree
 * with the views that use them. Small builders such as `deck`, `prize` and `withCaptain` make the
 * parts that recur. Base values describe the usual layout; `narrow` and `upright` replace single
 * values on other shapes of screen.
 */
import {
  button,
  column,
  container,
  forever,
  full,
  fullAt,
  holder,
  on,
  par,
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
} from '../../engine/scenes/source.ts';
import { themedFrame } from '../../framework/look/arena.ts';
import { captionButton, roundButton } from '../../framework/look/buttons.ts';
import { purseInside } from '../../framework/look/controls.ts';
import { backgroundSound, cover, floating, glint, halo, rays } from '../../framework/look/parts.ts';
import { arriving, pageArriving } from '../../framework/look/popups.ts';
import { notice } from '../../framework/look/toast.ts';
import { range } from '../../runtime/numbers.ts';
import { tavern } from './theme.ts';

/**
 * The hand looks up its places under `Go4It/MainScreen/sceneGo4It.object`, so a change of these
 * prefixes has to be made there, too.
 */
const [screens, popups] = ['Go4It/MainScreen', 'Go4It/Popups'];
/**
 * In step with the 130 by 182 of the drawn cards; other proportions would distort the pictures.
 */
const cardSize = [130, 182] as const;

// --- cards --------------------------------------------------------------------------------------------------------

const seen = (isFront: boolean) => [visible('cardFront', isFront), visible('cardBack', !isFront)];
/**
 * To turn, the body shrinks to no width in 110 ms, swaps its faces while nothing can be seen, and
 * springs open in 220 ms. Only `cardBody` is scaled, because the hand sets position, angle and
 * scale on the root and both must work at once. The pivot is the top left corner, which is the
 * point the arc's geometry computes.
 */
const card = container(
  {
    id: 'go4ItCard',
    at: 'top left',
    pivot: 'top left',
    size: cardSize,
    states: {
      back: seen(false),
      front: seen(true),
      turns: [
        seen(false),
        sound('Go4It/turn'),
        on('cardBody', to({ scaleX: [1, 0] }, 110, 'in')),
        seen(true),
        on('cardBody', to({ scaleX: [0, 1] }, 220, 'spring')),
      ],
    },
    state: 'back',
  },
  container(
    { id: 'cardBody' },
    holder('cardFront', { size: full }, sprite('Go4It/blank', { size: full })),
    holder('cardBack', { size: full }, sprite('Go4It/back', { size: full })),
  ),
);

/** Code lays the places on an arc. */
const handPlace = (i: number): SourceNode =>
  container(
    { id: `handCardHolder_${i}`, at: 'left', y: 112, pivot: 'top left', size: cardSize, order: i, narrow: { y: 108 }, upright: { y: 250 } },
    sprite('Go4It/place', { size: full }),
    button(`handCardHolder_${i}btnTouchZone`, { size: full }, holder(`handCardHolder_${i}cardHolder`, { size: full })),
  );

// --- the table ----------------------------------------------------------------------------------------------------

const deckSize = [150, 202] as const;
/**
 * The number starts empty and is written by code through `amountId`, which must differ between the
 * decks because both lie in the same scene.
 */
const deck = (picture: string, amountId: string): SourceNode[] => [
  sprite(picture, { size: full }),
  container(
    { at: 'bottom', x: -6, y: -14, size: [78, 46] },
    sprite('ui/field', { size: full }),
    text('', 'number', { id: amountId, size: full, fontSize: 32 }),
  ),
];

/**
 * The states move the inner `jokers` node and leave the place of the deck itself alone. The pulse
 * of `ready` never ends by itself and may be cut off anywhere between 1 and 1.08, so the other two
 * states bring the scale back to 1.
 */
const jokerStates: States = {
  waits: on('jokers', to({ saturation: 1, scale: 1 }, 200)),
  ready: on('jokers', to({ saturation: 1 }), forever(to({ scale: 1.08 }, 320), to({ scale: 1 }, 320))),
  empty: on('jokers', to({ saturation: 0.1, brightness: 0.6, scale: 1 }, 200)),
};

/**
 * The two decks of 150 and the card of 130 leave 45 units on either side of the card in a width of
 * 520, and 30 in the narrow 490. `liveCardCon` is more than a frame: the hand measures its left
 * and right top corners to start a flying card at the same place and size, then sets it to `Hide`
 * so that the card isn't seen twice. Of the two decks only the left one is a button.
 */
const middle = container(
  { at: 'top', y: 90, size: [520, 202], narrow: { x: 28, y: 98, size: [490, 202] }, upright: { y: 510, size: [540, 202], scale: 1.2 } },
  button('deckBtn', { at: 'left', size: deckSize }, deck('Go4It/deck', 'deckTxt')),
  container(
    { size: cardSize },
    halo(330, '#fff0b0', { alpha: 0.6 }),
    sprite('Go4It/place', { size: full }),
    container(
      {
        id: 'liveCardCon',
        size: full,
        pivot: 'top left',
        states: { Show: to({ visible: true }), Hide: to({ visible: false }) },
        state: 'Hide',
      },
      holder('liveCard', { size: full }),
    ),
  ),
  container(
    { id: 'jokerDeck', at: 'right', size: deckSize, states: jokerStates, state: 'waits' },
    container({ id: 'jokers', size: full }, deck('Go4It/jokers', 'jokerDeckTxt')),
  ),
);

/**
 * One line of the list of sets. `made` leaves the paper golden, slightly enlarged at 1.04 and with
 * an endless glow, so `far` has to undo all three. The glow runs inside `par` beside the scaling,
 * and nothing may be put after that step, as it never finishes. Texts and prizes start empty and
 * are filled in by code.
 */
const setRow = container(
  {
    id: 'setRow',
    size: [254, 74],
    states: {
      far: [on('setPaper', to({ tint: '#ffffff' }, 160)), on('setGlow', to({ alpha: 0 }, 160)), to({ scale: 1 }, 160)],
      made: [
        sound('Go4It/set'),
        on('setPaper', to({ tint: '#ffd23c' })),
        par(to({ scale: [1.15, 1.04] }, 320, 'spring'), on('setGlow', forever(to({ alpha: 0.9 }, 420), to({ alpha: 0.4 }, 420)))),
      ],
    },
    upright: { size: [324, 114] },
  },
  sprite('fx/halo', { id: 'setGlow', size: ['116%', '170%'], tint: '#ffe070', alpha: 0 }),
  sprite('Go4It/parchment', { id: 'setPaper', size: full }),
  text('', 'caption-dark', {
    id: 'setTxt',
    at: 'top left',
    x: 16,
    y: 9,
    size: [164, 30],
    fontSize: 25,
    align: 'left',
    upright: { x: 18, y: 11, scale: 1.4 },
  }),
  holder('setPrize', { at: 'bottom left', x: 12, y: -4, size: [42, 38], upright: { x: 16, y: -8, size: [54, 50] } }),
  text('', 'caption-dark', {
    id: 'setPrizeTxt',
    at: 'bottom left',
    x: 58,
    y: -7,
    size: [88, 30],
    fontSize: 26,
    align: 'left',
    upright: { x: 76, y: -14, scale: 1.5 },
  }),
  row({ id: 'setMore', at: 'bottom left', x: 150, y: -6, size: ['own', 34], gap: 4, upright: { x: 206, y: -14, scale: 1.15 } }),
  text('', 'amount', { id: 'setCountTxt', at: 'top right', x: -12, y: 3, size: [58, 38], fontSize: 30 }),
);

/**
 * At 34 units it is exactly as high as the `setMore` row of a set.
 */
const setPrize = holder('setPrizeIcon', { size: [38, 34] });

/**
 * Children are listed from back to front: harbour, table, then the controls inside the safe area.
 * The `middle` wrapper carries the id that `pageArriving` is given, so the arrival has a node of
 * its own beside the one that holds the layout. `sets` is empty here and gets its rows from code,
 * in two columns when upright. The five places must match `slots` in the hand, which looks up each
 * by its number. Compass and map exist twice, and at most one of each pair is shown.
 */
const main = container(
  { states: pageArriving('middle') },
  holder('backgroundImage', { size: full }, sprite('ui/harbour', { size: full, stretch: 'pan', upright: { gone: true } })),
  container(
    { at: 'top', y: 44, size: [1500, 1000], upright: { y: 330, size: [2100, 1400] } },
    holder('tableImage', { size: full }, sprite('Go4It/table', { size: full })),
  ),
  container(
    { safe: true },
    column(
      {
        at: 'left',
        x: 14,
        y: -26,
        size: ['own', 'own'],
        gap: 8,
        upright: { at: 'top', x: 0, y: 86 },
        narrow: { at: 'top left', x: 0, y: 100, scale: 0.8 },
      },
      column({ id: 'sets', size: ['own', 'own'], gap: 10, upright: { columns: 2, gap: 14 } }),
      text('', 'label-small', { id: 'setsMadeTxt', size: [254, 30], fontSize: 22, upright: { scale: 1.3 } }),
    ),
    container({ id: 'middle' }, middle),
    // On other screens they lie at the side of the table.
    sprite('Go4It/compass', { at: 'bottom left', x: 0, y: -98, size: [134, 134], angle: -14, gone: true, upright: { gone: false } }),
    sprite('Go4It/compass', { at: 'right', x: 10, y: -90, size: [150, 150], angle: -14, gone: true, narrow: { gone: false } }),
    sprite('Go4It/map', { at: 'bottom right', x: 6, y: 6, size: [130, 130], angle: 10, gone: true, narrow: { gone: false } }),
    sprite('Go4It/map', { at: 'bottom right', x: 0, y: -98, size: [134, 134], angle: 10, gone: true, upright: { gone: false } }),
    text('', 'title', {
      id: 'hintTxt',
      y: -30,
      size: [620, 36],
      fontSize: 28,
      narrow: { y: -12 },
      upright: { y: 80, size: [530, 40], scale: 1.3 },
    }),
    container({ id: 'hand', upright: fullAt(1.16) }, range(5).map(handPlace)),
    captionButton('grabBtn', 'go4it_grab', {
      textId: 'grabTxt',
      at: 'bottom',
      y: -14,
      size: [330, 92],
      narrow: { y: 0, size: [330, 84] },
      upright: { y: -110, size: [340, 110] },
    }),
    purseInside,
    roundButton('closeBtn', 'close', { colour: 'red', at: 'top right', x: -18, y: 10, size: 62 }),
  ),
  backgroundSound('Go4It/music'),
);

// --- popups -------------------------------------------------------------------------------------------------------

const withCaptain = (size: readonly [number, number], ...content: SourceNode[]): SourceNode =>
  container(
    { size, fit: 0.92, y: 36, upright: { size: [640, size[1] + 30] }, states: arriving('hero', 'content') },
    themedFrame(tavern, rays(900, tavern.glow, { alpha: 0.3 })),
    container(
      { id: 'hero', at: 'top', y: -112, size: [230, 230] },
      halo(360, tavern.glow),
      sprite('Go4It/captain', { size: full, ...floating(7, 2600) }),
    ),
    container({ id: 'content', margin: [34, 118, 34, 28] }, content),
  );

/**
 * The buttons need 250 + 24 + 310 = 584 units. The usual box offers 740 - 68 = 672, but the
 * upright one only 640 - 68 = 572, so there the row depends on its `fit`. This `grabBtn` shares
 * its id with the one on the main page; only the scene's name tells them apart.
 */
const deckIsEmpty = withCaptain(
  [740, 430],
  text('go4it_emptyTitle', 'title', { at: 'top', size: ['96%', 62], fontSize: 48 }),
  text('', 'label', { id: 'bodyTxt', at: 'top', y: 72, size: ['92%', 104], wrap: true, fontSize: 26 }),
  row(
    { at: 'bottom', gap: 24, fit: 1 },
    captionButton('grabBtn', 'go4it_grab', { colour: 'blue', textId: 'grabTxt', size: [250, 88] }),
    captionButton('goBtn', 'go4it_dare', { size: [310, 88] }),
  ),
);

/**
 * All texts are fixed, so code has nothing to fill in; `okBtn` is the one way on, and the page
 * ends after it.
 */
const gameOver = withCaptain(
  [660, 390],
  text('go4it_overTitle', 'title', { at: 'top', size: ['96%', 62], fontSize: 48 }),
  text('go4it_over', 'label', { at: 'top', y: 70, size: ['90%', 80], wrap: true, fontSize: 26 }),
  captionButton('okBtn', 'popups_btnName_Ok', { at: 'bottom', size: [250, 86] }),
);

/**
 * Switches without any transition; the movement comes from the popup's own `show` state.
 */
const switched: States = { On: to({ visible: true }), Off: to({ visible: false }) };
/**
 * Three things hide a prize at first: the column is hidden, and picture and amount are both `Off`.
 * All have to be switched before it is seen in full. The ids are built from `name`, so `coins`
 * gives `coinsStatus`, `coinsAmount` and `coinsTxt`, while the column takes its id from `object`.
 */
const prize = (object: string, name: string, picture: string): SourceNode =>
  column(
    { id: object, size: [210, 210], hidden: true },
    container(
      { id: `${name}Status`, size: [170, 146], states: switched, state: 'Off' },
      halo(230, '#ffe070'),
      sprite(picture, { size: [150, 130], stretch: 'fit' }),
    ),
    container(
      { id: `${name}Amount`, size: ['100%', 56], states: switched, state: 'Off' },
      text('', 'amount', { id: `${name}Txt`, size: full, fontSize: 42 }),
    ),
  );
/**
 * Hidden on two levels like the prizes, so a sign between prizes that aren't shown can stay away.
 * Two are enough for the three fixed prizes; those in `otherPrizes` are set apart by the gap of
 * their row.
 */
const plus = (i: 1 | 2): SourceNode =>
  container(
    { id: `prizePlusObject${i}`, size: [50, 210], hidden: true, upright: { size: [26, 210] } },
    container({ id: `plusStatus${i}`, size: full, states: switched, state: 'Off' }, text('+', 'title', { size: full, fontSize: 64 })),
  );

/** Without a box: the set shines over the table. */
const prizeCollection = container(
  {
    states: {
      show: [
        sound('Go4It/set'),
        par(
          to({ alpha: [0, 1] }, 180),
          on('setTxt', to({ scale: [2, 1] }, 380, 'spring')),
          on('prizes', wait(120), to({ scale: [0.4, 1] }, 420, 'spring')),
        ),
      ],
      hide: to({ alpha: 0 }, 180, 'in'),
    },
  },
  cover(tavern.dark),
  rays(1500, '#ffd070', { alpha: 0.5, upright: { scale: 2 } }),
  halo(900, '#ff9a3c', { alpha: 0.7, upright: { scale: 1.5 } }),
  container(
    { y: -232, size: [250, 250], upright: { y: -400, scale: 1.75 } },
    range(5).map((i) =>
      sprite('Go4It/back', {
        x: (i - 2) * 74,
        y: Math.abs(i - 2) ** 2 * 9 - 10,
        size: cardSize,
        angle: (i - 2) * 15,
        upright: { x: (i - 2) * 52 },
      }),
    ),
    sprite('Go4It/captain', { size: full, ...floating(5, 2600) }),
  ),
  text('', 'shout', { id: 'setTxt', y: -116, size: [900, 120], fontSize: 88, upright: { y: -170, size: [560, 120], scale: 1.25 } }),
  row(
    { id: 'prizes', y: 54, size: ['own', 214], fit: 0.96, upright: { y: 70 } },
    prize('prizeCoinsObject', 'coins', 'ui/coins-4'),
    plus(1),
    prize('prizeGemsObject', 'gems', 'ui/gem'),
    plus(2),
    prize('prizeCardsObject', 'cards', 'ui/cards'),
    row({ id: 'otherPrizes', size: ['own', 210], gap: 16 }),
  ),
  glint(90, { x: 210, y: -170, upright: { x: 250, y: -230 } }, 2000),
  row(
    { y: 242, gap: 28, upright: { y: 390, scale: 1.3, flow: 'down', gap: 22 } },
    captionButton('goOnBtn', 'go4it_goOn', { colour: 'blue', size: [270, 90] }),
    captionButton('collectBtn', 'go4it_grab', { size: [330, 100] }),
  ),
);

/**
 * The last part of each path together with `#` and an id names a node, as in
 * `sceneGo4It.object#grabBtn`. That is why ids may repeat between scenes but not within one.
 */
export default [
  scene(`${screens}/sceneGo4It.object`, main),
  scene(`${screens}/sceneGo4ItCard.object`, card),
  scene(`${screens}/sceneGo4ItSet.object`, setRow),
  scene(`${screens}/sceneGo4ItSetPrize.object`, setPrize),
  scene(`${popups}/sceneGo4ItDeckIsEmptyPopup.object`, deckIsEmpty),
  scene(`${popups}/sceneGo4ItGameOverPopup.object`, gameOver),
  scene(`${popups}/sceneGo4ItPrizeCollectionPopup.object`, prizeCollection),
  scene('Go4It/Lobby/sceneGo4ItIndication.object', notice(tavern, sprite('Go4It/captain', { size: full }))),
];

/*
 * Lays out what players see of the lift, of the room it leads to and of the small windows around
 * them, as scenes built once when the module loads and handed over in the default list. Parts
 * carry ids and named states, and the browser test finds its buttons, people and arrows by them,
 * so renaming one breaks those look-ups. Holders mark the places for names, machines and the team
 * game, which are not filled here. Points on the floor go through `at`, so cabinets, stools and
 * palms follow the same grid as the seats of the floor model.
 */
import {
  area,
  button,
  type Child,
  clip,
  column,
  container,
  fill,
  forever,
  full,
  fullAt,
  holder,
  on,
  par,
  progress,
  row,
  scene,
  sound,
  sprite,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { showingOnly } from '../../../framework/look/controls.ts';
import { asTyped, floating, glint, halo, landscape, rays } from '../../../framework/look/parts.ts';
import { message, present } from '../../../framework/look/popups.ts';
import { card, golden, type Theme } from '../../../framework/look/theme.ts';
import { notice } from '../../../framework/look/toast.ts';
import { seats } from './model/floor.ts';
import { characterCount, machineIndications } from './model/records.ts';
import { fountainFoot, personSize, pointOf, worldSize } from './plan.ts';

/**
 * The notice takes this theme as it is. The cards of the character selection take it too, but each
 * with a `light` of its own.
 */
const teal: Theme = { light: '#18b0b8', dark: '#0c3c6c', accent: '#ff5a6a', glow: '#fff0c0' };
const [width, height] = worldSize;
const game = 'SocialLiftModule/FloorFeature/game';

/**
 * Only dusk is shown at first. The room and the lift both take this list, so the ids skyday,
 * skydusk and skynight occur in both scenes, and a look-up has to start from the right one.
 */
const skies: Child[] = ['day', 'dusk', 'night'].map((name) =>
  container({ id: `sky${name}`, hidden: name !== 'dusk' }, landscape(`SocialLiftModule/${name}`)),
);

// --- the room ---

/** Things stand with their feet at a point of the world. */
const thing = (picture: string, [x, y]: readonly [number, number], [footX, footY]: readonly [number, number], order: number): Child =>
  sprite(`SocialLiftModule/${picture}`, { at: 'top left', x: x - footX, y: y - footY, order });
/**
 * Takes a column and a row of the floor, and gives the point in the world as the pair that `thing`
 * expects. Fractions are welcome: a palm stands at column 9.5 and row 0.6, between whole cells.
 */
const at = (column: number, row: number): readonly [number, number] => {
  const { x, y } = pointOf(column, row);
  return [x, y];
};
/**
 * Each entry is x, y and milliseconds. The last number counts twice: as the wait of that glint,
 * and added to the 2100 it is given, which makes 2100, 2800 and 3500. With three different numbers
 * the glints do not fall into step.
 */
const water = [
  [-30, 8, 0],
  [34, 14, 700],
  [4, 26, 1400],
] as const;

/** Where people may stand, so that they are seen before and behind it. */
const things: Child[] = [
  thing('fountain', [fountainFoot.x, fountainFoot.y], [150, 152], 636),
  container(
    { at: 'top left', x: fountainFoot.x - 60, y: fountainFoot.y - 40, size: [120, 50], order: 636 },
    water.map(([x, y, ms]) => container({ x, y, size: [30, 30], states: { wait: wait(ms) } }, glint(34, {}, 2100 + ms))),
  ),
  thing('palm', at(9.5, 0.6), [90, 226], 500),
  thing('palm', at(0.6, 9.5), [90, 226], 620),
];

/**
 * Inside the world the layers go from back to front: terrace, machines, pointer, people, names,
 * texts. So names lie above everybody, whoever stands in front. The fountain and the palms share
 * the holder of the people, because their `order` has to sort them among the people. The holders
 * fill the world without an offset, and this must stay so: the browser test compares a point from
 * `names` with one from `people`, and touches the floor by turning such a point to the screen
 * through `world`. The height of `bonusHeader`, 84, is also the margin of the clip around the team
 * game, so the two change together.
 */
const room = scene(
  `${game}/scene@.object`,
  container(
    {
      id: 'room',
      states: { show: to({ alpha: [0, 1] }, 260), hide: to({ alpha: 0 }, 200, 'in') },
    },
    container(
      { safe: 'bars', margin: [0, 66, 0, 0], upright: { margin: [0, 114, 0, 0] } },
      clip({ id: 'sky' }, skies),
      area(
        'floorArea',
        {},
        container(
          { id: 'floorFrame', size: full, minSize: [1070, 640], narrow: { minSize: [940, 640] }, upright: { minSize: worldSize } },
          container(
            { id: 'world', size: [width, height], fit: 1, upright: { margin: [0, 150, 0, 0] } },
            container(
              { id: 'screenHolder', at: 'top', y: -6, size: [300, 190] },
              sprite('SocialLiftModule/screen', { size: full }),
              clip(
                { id: 'screenVideo', margin: [22, 20, 22, 34] },
                sprite('machines/secret', { id: 'screenPicture', size: full, stretch: 'fit' }),
              ),
            ),
            sprite('SocialLiftModule/terrace', { at: 'top left' }),
            holder('machinesHolder', { size: full }),
            sprite('SocialLiftModule/pointer', {
              id: 'tapPointer',
              at: 'top left',
              size: [128, 64],
              hidden: true,
              states: {
                tap: [to({ scale: [0.4, 1], alpha: [0, 1] }, 200, 'spring'), to({ scale: 0.86 }, 400), to({ scale: 1 }, 400)],
                gone: to({ alpha: 0 }, 200),
              },
            }),
            holder('people', { size: full }, things),
            holder('names', { size: full }),
            holder('texts', { size: full }),
          ),
        ),
      ),
      // Beside the terrace: above it stands the screen.
      holder('progressHolder', { at: 'bottom left', x: 20, y: -14, size: [420, 64], safe: 'sides', upright: { at: 'top', x: 0, y: 88 } }),
      // Whoever watches a team game still finds their way out, and sees who walks beside it.
      clip(
        { margin: [0, 84, 0, 0] },
        // A little larger than its place, so that its ground reaches both edges of a 16:9 screen, also upright.
        holder('holder_bonusGame', {
          size: [1280, 720],
          fit: 1.015,
          narrow: { ...fullAt(0.75), fit: 0 },
          upright: { size: [720, '100%'], minSize: [0, 1030], margin: [0, 0, 0, 60] },
        }),
      ),
      // The room's upper edge would look out between the stage and the bar.
      container(
        { id: 'bonusHeader', at: 'top', size: ['100%', 84], hidden: true },
        fill('#1c0a44', { size: full }),
        fill('#ffcf3f', { at: 'bottom', size: ['100%', 4] }),
      ),
      row(
        { id: 'controlsLeft', at: 'top left', x: 20, y: 14, gap: 10, size: ['own', 60], safe: 'sides' },
        roundButton('closeBtn', 'close', { colour: 'red', size: 60 }),
        container(
          { size: [176, 54] },
          sprite('ui/field', { size: full }),
          text('socialLift_floor', 'caption', { at: 'top', y: 1, size: ['90%', 22], fontSize: 19 }),
          text('', 'number', { id: 'floorTxt', at: 'bottom', y: -2, size: ['90%', 34], fontSize: 29 }),
        ),
        text('', 'label', {
          id: 'machineTxt',
          size: [230, 54],
          wrap: true,
          align: 'left',
          fontSize: 25,
          narrow: { gone: true }, // it would lie on the screen above the terrace
          upright: { gone: true },
        }),
      ),
      row(
        { id: 'controlsRight', at: 'top right', x: -20, y: 14, gap: 10, size: ['own', 60], safe: 'sides' },
        captionButton('changeRoomBtn', 'socialLift_change', { colour: 'blue', size: [200, 58], fontSize: 22 }),
        roundButton('infoBtn', 'info', { colour: 'blue', size: 58 }),
      ),
    ),
  ),
);

// --- its machines ---

const cabinetAt = (i: number) => {
  // The index is also the number in the machine's id, and `machines` asks for 0 to 7, so the floor
  // model has to offer at least eight seats. With fewer, this line throws while the module loads.
  const { rowId, columnId } = seats[i]!;
  // The seats form two wings. Those in row 1 differ by their column, and the others by their row.
  const isAtColumns = rowId === 1;
  // The cabinet stands a little behind its seat, and the two wings mirror each other by swapping
  // column and row. A seat in row 1 and column 4 gets its cabinet at (4.55, 0.85); one in row 4 of
  // the other wing gets it at (0.85, 4.55).
  const [x, y] = isAtColumns ? at(columnId + 0.55, 0.85) : at(0.85, rowId + 0.55);
  return { x, y, isAtColumns };
};
/**
 * The first indication is left out, so it has neither a picture nor a state on the arrow. The
 * order in the records therefore matters: whatever comes first there cannot be shown as a sign.
 */
const signs = machineIndications.slice(1);

/**
 * Gives the cabinet and its stool as two neighbours in one list, with the stool later and so in
 * front. `right` names the colour for the wing along row 1, `left` the one for the other wing. The
 * ids `arrow`, `flash` and `glow` repeat in all eight machines, so a look-up has to go through
 * `machine0` to `machine7` first, as the browser test does. The arrow stays outside the flipped
 * container, or its words would be mirrored in the other wing.
 */
const machine = (i: number, right: string, left: string): Child => {
  const { x, y, isAtColumns } = cabinetAt(i);
  // Uses the same swap of column and row as the cabinet, but further into the room: 1.42 against
  // 0.85. For row 1 and column 4 the stool comes to (4.5, 1.42).
  const [seatX, seatY] = isAtColumns ? at(seats[i]!.columnId + 0.5, 1.42) : at(1.42, seats[i]!.rowId + 0.5);
  // The cabinet's foot is not in the middle of its picture: it is 84 from the left edge of 134 in
  // one wing. Flipped, that becomes 134 - 84 = 50, so whoever changes the width or one of these
  // offsets has to change the other as well. The foot lies 10 above the lower edge, since 246 -
  // 236 = 10.
  return [
    container(
      { id: `machine${i}`, at: 'top left', x: x - (isAtColumns ? 84 : 50), y: y - 236, size: [134, 246] },
      container(
        { size: full, states: { flip: to({ scaleX: isAtColumns ? 1 : -1 }) }, state: 'flip' },
        sprite(`SocialLiftModule/cabinet-${isAtColumns ? right : left}`, { size: full }),
        container(
          {
            at: 'top left',
            x: 16,
            y: 53,
            size: [58, 62],
            states: { lean: to({ skewY: 26.5, scaleX: 1.118 }) },
            state: 'lean',
            pivot: 'top left',
          },
          clip(
            {},
            sprite('machines/secret', { id: `screen${i}`, size: full, stretch: 'pan' }),
            fill('#ffffff', { id: 'flash', alpha: 0 }),
            sprite('fx/halo', { id: 'glow', size: [120, 120], tint: '#ffe46a', alpha: 0 }),
          ),
        ),
      ),
      container(
        {
          id: 'arrowContainer',
          at: 'top',
          y: -66,
          size: [64, 72],
          hidden: false,
          states: {
            hideArrow: to({ alpha: 0 }, 160),
            showArrow: par(to({ alpha: [0, 1] }, 140), forever(to({ y: -10 }, 420), to({ y: 0 }, 420, 'in'))),
            staticArrow: to({ alpha: 1 }),
          },
          state: 'hideArrow',
        },
        container(
          { id: 'arrow', states: showingOnly(Object.fromEntries(signs.map((sign) => [sign, [`sign${sign}`]]))) },
          signs.map((sign) =>
            container(
              { id: `sign${sign}`, hidden: false },
              sprite(`SocialLiftModule/arrow-${sign}`, { size: full }),
              text(`socialLift_sign_${sign}`, 'badge', { at: 'top', y: 12, size: [58, 24], fontSize: 16 }),
            ),
          ),
        ),
      ),
    ),
    sprite('SocialLiftModule/stool', { at: 'top left', x: seatX - 34, y: seatY - 60 }),
  ];
};

/** Two colours of cabinets, by the pattern of their paths. */
const machines = (name: string, right: string, left: string) =>
  scene(
    `${game}/Slots/sceneSlots_${name}.object`,
    container(
      { id: 'slots', size: worldSize },
      // Those further away first.
      [3, 7, 2, 6, 1, 5, 0, 4].reverse().map((i) => machine(i, right, left)),
    ),
  );

// --- small things ---

const floorText = scene(
  `${game}/sceneText.object`,
  container(
    { id: 'floorText', size: [260, 44], states: { rise: [to({ alpha: [0, 1] }, 120), to({ y: [0, -56] }, 1100), to({ alpha: 0 }, 240)] } },
    text('', 'label', { id: 'infoTxt', size: full, fontSize: 27 }),
  ),
);

/**
 * Has the same 420 by 64 as `progressHolder` in the room, so it fills its place there without
 * scaling.
 */
const progressBar = scene(
  'social_room_progress_harbour/scene.object',
  container(
    { id: 'roomProgress', size: [420, 64] },
    sprite('social_room_progress_harbour/frame', { size: full }),
    progress('bar', 'ui/progress-gold', { margin: [15, 19, 15, 19] }),
    text('socialLift_progress', 'label-small', { id: 'progressTxt', size: ['88%', 26] }),
  ),
);

/**
 * The buttons and holders count from 1 while the index counts from 0: index 3 makes
 * `characterBtn4` and `character4`, with the fourth colour. The list has six colours, so a higher
 * `characterCount` needs more of them; the `!` only silences the type check. Six cards make one
 * line of six when lying, and two lines of three when upright.
 */
const selection = scene(
  'SocialLiftModule/FloorFeature/SelectionCharacter/scene.object',
  present(
    { size: [1160, 560], tall: [660, 940], title: 'socialLift_who', ground: 'teal' },
    text('socialLift_who_line', 'body', { at: 'top', y: 8, size: ['92%', 40], fontSize: 24 }),
    row(
      { flow: 'down', margin: [0, 58, 0, 0], columns: 6, gap: 8, size: full, upright: { columns: 3 } },
      Array.from({ length: characterCount }, (_, i) =>
        button(
          `characterBtn${i + 1}`,
          { size: full },
          card({ ...teal, light: ['#ff9a4a', '#4ac0ff', '#8ad84a', '#7a8cff', '#ff7ab8', '#ffc83c'][i]! }, { edge: 'gold' }),
          holder(`character${i + 1}`, { at: 'bottom', y: -24, size: personSize, pivot: 'bottom', scale: 2.6, upright: { scale: 2.7 } }),
        ),
      ),
    ),
  ),
);

// --- the lift ---

const door = (id: string, by: number, x: number) =>
  container(
    { id, at: 'top left', x, y: 130, size: [200, 470], states: { open: to({ x: by }, 700), close: to({ x: [by, 0] }, 600, 'in') } },
    sprite('SocialLiftModule/lift-door', { size: full }),
  );
/**
 * The states are meant to follow each other: closing, travelling, opening. Travelling shakes the
 * cabin forever and does not end by itself, so opening first brings it back to y 0. The x of a
 * door counts from where it was placed: the right one is placed at 200, so closing it to 0 makes
 * it meet the left one, which is 200 wide. Opening moves each by 190, which leaves a strip of 10
 * in view at either side. After 60 + 640 + 420 = 1120 ms of movement the whole lift has faded out.
 */
const lift = scene(
  'SocialLiftModule/FloorFeature/Lift/scene.object',
  container(
    {
      id: 'lift',
      states: {
        closing: [
          sound('SocialLiftModule/step'),
          par(on('doorLeft', to({ x: [-190, 0] }, 600, 'in')), on('doorRight', to({ x: [190, 0] }, 600, 'in'))),
        ],
        travelling: on('cabin', forever(to({ y: -3 }, 130), to({ y: 2 }, 130))),
        opening: [
          sound('SocialLiftModule/lift-ding'),
          on('cabin', to({ y: 0 }, 60)),
          par(on('doorLeft', to({ x: -190 }, 640, 'in')), on('doorRight', to({ x: 190 }, 640, 'in')), on('light', to({ alpha: 1 }, 500))),
          par(on('cabin', to({ scale: 2.6 }, 420, 'in')), to({ alpha: 0 }, 420, 'in')),
        ],
      },
    },
    skies,
    fill('#3a1450', { size: full, alpha: 0.45 }),
    rays(1900, '#ffb46a', { alpha: 0.35 }),
    container(
      { id: 'cabin', size: [560, 620], fit: 0.92 },
      sprite('SocialLiftModule/lift-frame', { size: full }),
      container({ id: 'light', at: 'top left', x: 80, y: 130, size: [400, 470], alpha: 0 }, halo(760, '#fff4c0')),
      clip({ at: 'top left', x: 80, y: 0, size: [400, 600] }, door('doorLeft', 0, 0), door('doorRight', 0, 200)),
      text('', 'number', { id: 'floorTxt', at: 'top', y: 38, size: [270, 46], fontSize: 42, tint: '#ffb02c' }),
    ),
    text('socialLift_travelling', 'label', { id: 'lineTxt', at: 'bottom', y: -14, size: ['90%', 40], fontSize: 28 }),
  ),
);

/** Between the machines of the lobby: the way in. Lying, toasts hang over its upper part, so the words stand below. */
const entrance = scene(
  'SocialLiftEntrance/scene.object',
  button(
    'entranceBtn',
    { size: [190, 484], upright: { size: [688, 164] } },
    card({ light: '#ff8a5a', dark: '#5c1468', accent: '#18b0b8', glow: '#ffe9b0' }, { edge: 'gold' }),
    clip({ margin: 8 }, rays(760, '#ffd89a', { alpha: 0.4, y: 60, upright: { x: -320, y: 0 } })),
    container(
      { at: 'top', y: 56, size: [184, 214], scale: 0.84, upright: { at: 'left', x: 40, y: 0, scale: 0.74 } },
      halo(300, '#ffe9b0', { alpha: 0.8 }),
      sprite('SocialLiftEntrance/lift', { size: [190, 210] }),
      sprite('SocialLiftEntrance/left', { ...floating(4, 2600), at: 'bottom', x: -36, y: -4 }),
      sprite('SocialLiftEntrance/right', { ...floating(4, 3100, 0.5), at: 'bottom', x: 38, y: -2 }),
    ),
    column(
      { at: 'bottom', y: -40, size: ['92%', 'own'], gap: 4, upright: { at: 'right', x: -70, y: 0, size: [240, 'own'], scale: 1.4 } },
      text('socialLift_title', 'label', { size: ['100%', 84], fontSize: 36, wrap: true, upright: { size: ['100%', 52] } }),
      text('socialLift_line', 'caption', { size: ['74%', 54], wrap: true, upright: { size: ['100%', 48] } }),
    ),
  ),
);

/**
 * The row starts empty, and its children are the pictures to choose from. The browser test touches
 * its last child, so anything else put into the row, such as a closing button at the end, would be
 * touched instead.
 */
const emojiPicker = scene(
  `${game}/sceneEmojis.object`,
  container(
    { id: 'emojis', at: 'top', size: [470, 96] },
    card(golden),
    row({ id: 'emojiRow', size: full, margin: [10, 6, 10, 8], gap: 4 }),
  ),
);
/**
 * A scene of its own, so that the row can take one for each picture. The picture goes into
 * `emojiPicture`, which is smaller than the button and leaves a rim that can be touched.
 */
const emoji = scene(`${game}/sceneEmoji.object`, button('emojiBtn', { size: [72, 76] }, holder('emojiPicture', { size: [60, 60] })));

const stillThere = scene(
  'SocialLiftModule/FloorFeature/sceneStillThere.object',
  message(
    { size: [560, 380], title: 'socialLift_still_title', ground: 'blue' },
    text('', 'body', { id: 'lineTxt', at: 'top', y: 26, size: ['90%', 96], wrap: true, fontSize: 26 }),
    captionButton('hereBtn', 'socialLift_still_here', { at: 'bottom', y: -8, size: [300, 84] }),
  ),
);

/**
 * `show` ends after its spring and leaves the box standing, so it stays in view until `hide` is
 * played.
 */
const countdown = scene(
  `${game}/sceneTrigger.object`,
  container(
    {
      id: 'trigger',
      size: [620, 150],
      states: { show: [sound('SocialLiftModule/trigger'), to({ scale: [0.4, 1] }, 340, 'spring')], hide: to({ alpha: 0 }, 200) },
    },
    rays(700, '#ffe46a', { alpha: 0.4 }),
    card(golden, { edge: 'gold' }),
    text('socialLift_trigger', 'title', { at: 'top', y: 10, size: ['92%', 64], fontSize: 46 }),
    text('', 'label', { id: 'lineTxt', at: 'bottom', y: -16, size: ['92%', 46], fontSize: 27, ...asTyped }),
  ),
);

/**
 * A scene declared above can be reached from outside only through this list. The three sets of
 * machines share their ids and places, and differ in their path and in the cabinet pictures: each
 * colour named here needs a picture called `cabinet-` and that colour.
 */
export default [
  room,
  machines('redAndBlue', 'red', 'blue'),
  machines('greenAndGold', 'green', 'gold'),
  machines('pinkAndTeal', 'pink', 'teal'),
  floorText,
  progressBar,
  selection,
  lift,
  entrance,
  emojiPicker,
  emoji,
  stillThere,
  countdown,
  scene('SocialLiftModule/sceneNotice.object', notice(teal, sprite('SocialLiftModule/emoji-clap', { size: [84, 84] }))),
];

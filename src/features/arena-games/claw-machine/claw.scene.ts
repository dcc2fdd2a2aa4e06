/*
 * Describes the claw machine's screens as trees of nodes: the arena, the machine, the small parts
 * repeated inside them, the preview, the popups and the mission item. The arena holds empty
 * places, and the machine, the toys and the rows of the paytable are scenes of their own to be
 * built into such places. Code reaches a node by its id and changes its look by switching its
 * state, so ids and state names are a contract with the views that bind them. Sizes are written
 * for the wide page first, with narrow and upright overriding what differs there.
 */
import {
  button,
  clip,
  column,
  container,
  fill,
  full,
  holder,
  on,
  par,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { page } from '../../../framework/look/arena.ts';
import { captionButton, captionFace, roundButton } from '../../../framework/look/buttons.ts';
import { timerChip } from '../../../framework/look/controls.ts';
import { mask } from '../../../framework/look/mask.ts';
import { floating, halo, landscape, withIcon } from '../../../framework/look/parts.ts';
import { pageArriving } from '../../../framework/look/popups.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { boardPlace, missionItem, noteScene, tokenCounter, winScene } from '../kit/look/api.ts';
import { floorSize, levelColours, pier } from './theme.ts';

/** Half a claw, which turns round its upper end. */
const pincer = (id: string, mirrored: boolean): SourceNode =>
  container(
    { id, at: 'top', x: mirrored ? 12 : -12, y: 124, size: [92, 92], pivot: 'top', angle: mirrored ? -24 : 24 },
    sprite('SkuMachine/pincer', { size: full, ...(mirrored && { properties: { ScaleX: -1 } }) }),
  );

/**
 * The cable starts 560 above the claw and is 676 long, so it ends at 116, behind the knuckle that
 * begins at 96, and still reaches up out of the window when the claw goes down. The open state
 * repeats the angles the pincers are built with, so entering it first moves nothing. The grip is
 * an empty mark near the tips at 206. The case measures it to bring the claw onto a toy, so it has
 * to move along with the pincers if they are resized.
 */
const claw = container(
  { id: 'claw', at: 'top', y: 92, size: [110, 240], pivot: 'top' },
  fill('#c8d0e8', { at: 'top', y: -560, size: [10, 676] }),
  container(
    {
      id: 'pincers',
      size: full,
      state: 'open',
      states: {
        open: par(on('leftPincer', to({ angle: 24 }, 180)), on('rightPincer', to({ angle: -24 }, 180))),
        closed: [par(on('leftPincer', to({ angle: -6 }, 160, 'in')), on('rightPincer', to({ angle: 6 }, 160, 'in')))],
      },
    },
    pincer('leftPincer', false),
    pincer('rightPincer', true),
    sprite('SkuMachine/knuckle', { at: 'top', y: 96, size: [64, 64] }),
  ),
  container({ id: 'grip', at: 'top', y: 206, size: [4, 4] }),
);

/**
 * The order of the children is the depth: capsules and toys, then the claw, then the glass over
 * them. Only the claw is clipped to the window, which cuts off its long cable, while a toy can
 * leave the window on its way to the chute. The chute is an empty place that the grab measures and
 * lets the toy fly to. The -92 around the claw cancels the claw's own 92, so its upper end hangs
 * at the window's upper edge.
 */
const machine = container(
  { size: [540, 590], fit: 1 },
  sprite('SkuMachine/cabinet', { size: full }),
  text('claw_title', 'title', { at: 'top', y: 22, size: [360, 50], fontSize: 34 }),
  container(
    { at: 'top', y: 100, size: [470, 340] },
    sprite('SkuMachine/capsules', { at: 'bottom', size: [466, 130] }),
    container({ id: 'toys', at: 'bottom', y: -14, size: floorSize }),
  ),
  clip({ at: 'top', y: 100, size: [470, 340] }, container({ at: 'top', y: -92, size: [110, 240] }, claw)),
  sprite('SkuMachine/glass', { at: 'top', y: 100, size: [470, 340] }),
  container({ id: 'chute', at: 'bottom right', x: -76, y: -46, size: [60, 50] }),
  sprite('SkuMachine/crab', { at: 'bottom left', x: 26, y: -6, size: [120, 120], ...floating(5, 1500) }),
);

/**
 * Has no picture of its own: the case binds one when it lays the toy. The size equals the 96 at
 * which the toy icons are drawn.
 */
const toy = container({ id: 'toy', size: [96, 96] });

/**
 * Both idle and gone hide the flash and restore the scale, so a row that leaves a grab halfway
 * does not stay lit or enlarged. A grab pops for 380 ms and keeps the flash for 500 more. A level
 * up fades the flash out and then sets its alpha back to 1, without which the next grab would
 * flash invisibly. The toys overlap by 14, so three of them take 44 + 30 + 30 = 104 and end at
 * 112, just before the rewards at 114.
 */
const paytableItem = card(
  pier,
  {
    id: 'paytableRow',
    size: [250, 62],
    state: 'idle',
    states: {
      idle: [to({ alpha: 1, scale: 1 }), visible('flash', false)],
      gone: [to({ alpha: 0.5, scale: 1 }), visible('flash', false)],
      grabbed: [visible('flash'), to({ scale: 1.12 }, 120), to({ scale: 1 }, 260, 'spring'), wait(500), visible('flash', false)],
      levelUp: [visible('flash'), on('flash', to({ alpha: [1, 0] }, 600)), on('flash', to({ visible: false, alpha: 1 }))],
    },
  },
  sprite('kit/highlight', { id: 'flash', size: full, margin: -8, tint: '#fff08a', hidden: true }),
  row({ id: 'paytableToys', at: 'left', x: 8, gap: -14, size: ['own', 50] }),
  container({ at: 'right', x: -10, size: [126, 50] }, row({ id: 'skus', at: 'left', gap: 8, size: ['own', 50], fit: 1 })),
);
/**
 * Smaller than the 50 of the row that takes it. The overlap in that row is reckoned with this
 * width.
 */
const paytableToy = holder('paytableToy', { size: [44, 44] });

/**
 * One reward: a place for its picture and an amount, which stays empty until it is filled in.
 */
const sku = row(
  { gap: 4, size: ['own', 50] },
  holder('skuHolder', { size: [44, 44] }),
  text('', 'label-small', { id: 'skuTxt', fontSize: 23 }),
);

/**
 * Progress, choice and colour are states of three separate nodes, so a completed level can be
 * chosen as well and keeps its colour underneath. The colour states come from the same list as the
 * badges in the art, and purple, the first state, has to stay in that list. The number comes last
 * and so remains readable over the green mark of a completed level.
 */
const level = button(
  'levelBtn',
  {
    size: [62, 62],
    state: 'PENDING',
    states: {
      PENDING: [visible('done', false), to({ alpha: 0.75 })],
      IN_PROGRESS: [visible('done', false), to({ alpha: 1 })],
      COMPLETED: [visible('done'), to({ alpha: 1 })],
    },
  },
  container(
    {
      id: 'levelMark',
      size: full,
      state: 'other',
      states: { chosen: visible('chosenRing'), other: visible('chosenRing', false) },
    },
    halo(96, '#fff08a', { id: 'chosenRing', hidden: true }),
    sprite('SkuMachine/badge-purple', {
      id: 'levelColour',
      size: full,
      state: 'purple',
      states: Object.fromEntries(levelColours.map((colour) => [colour, to({ picture: `SkuMachine/badge-${colour}` })])),
    }),
  ),
  sprite('ui/round-green', { id: 'done', size: full, hidden: true }),
  text('', 'label', { id: 'levelTxt', size: full, fontSize: 32 }),
);

/**
 * Upright, the paytable moves from the right edge to below the levels, which end at 92 + 76 = 168,
 * while this starts at 180. The heading is dropped there and the rows stand in two columns.
 */
const side = container(
  {
    at: 'right',
    x: 0,
    y: 26,
    size: [280, 500],
    narrow: { size: [232, 500], x: 8 },
    upright: { at: 'top', y: 180, x: 0, size: [664, 290] },
  },
  text('claw_prizes', 'label-small', { at: 'top', y: 0, size: ['96%', 32], fontSize: 24, upright: { gone: true } }),
  column({
    id: 'paytable',
    at: 'top',
    y: 36,
    gap: 6,
    size: ['own', 'own'],
    fit: 0.94,
    upright: { columns: 2, y: 0, scale: 1.28, fit: 0.78 },
  }),
);

/**
 * The play button takes up 4 to 98 from the bottom and the tokens start at 110, so the two stack
 * with a gap of 12. Upright they stand side by side, 220 and 330 wide in 664.
 */
const left = container(
  {
    at: 'left',
    x: 0,
    y: 10,
    size: [272, 560],
    narrow: { size: [196, 560], x: -2 },
    upright: { at: 'bottom', y: -6, x: 0, size: [664, 100] },
  },
  container(
    {
      id: 'tokensPlace',
      at: 'bottom',
      y: -110,
      size: [230, 86],
      narrow: { size: [190, 84] },
      upright: { at: 'left', y: 0, size: [220, 92] },
    },
    tokenCounter('tokensBtn', golden, 'SkuMachine/shell', { size: full }),
    roundButton('btn_addTokens', 'plus', { colour: 'green', at: 'top right', x: 12, y: -14, size: 50 }),
  ),
  captionButton('btn_play', 'claw_play', {
    colour: 'red',
    at: 'bottom',
    y: -4,
    size: [230, 94],
    fontSize: 46,
    narrow: { size: [190, 90] },
    upright: { at: 'right', y: 0, size: [330, 96] },
  }),
);

/**
 * Three badges in a line take 3 * 62 + 2 * 10 = 206 of the 232. The crown hangs 66 below the box,
 * and the well reaches 70 further to include it. Upright, five badges share one line, shifted by
 * 50 to leave the right end to the crown, so the well needs no such extension.
 */
const levels = container(
  {
    at: 'top left',
    x: 20,
    y: 148,
    size: [232, 150],
    narrow: { x: 0, size: [190, 150] },
    upright: { at: 'top', x: 0, y: 92, size: [664, 76] },
  },
  well({ margin: [0, -6, 0, -70], upright: { margin: [0, -6, 0, -6] } }),
  column({ id: 'levels', columns: 3, gap: 10, size: ['own', 'own'], fit: 0.94, upright: { columns: 5, gap: 26, x: -50 } }),
  button(
    'touch_finalLevel',
    { at: 'bottom', y: 66, size: [180, 56], upright: { at: 'right', x: -54, y: 0, size: [90, 70] } },
    sprite('SkuMachine/toy-crown', { size: [64, 64], ...floating(5, 1300) }),
  ),
);

/**
 * Arrival and intro are two groups of states, since one group shows a single state at a time. The
 * intro lifts the holder to -620 at once, drops it within 620 ms, squashes it for 90 and lets it
 * spring back, about a second in all. It moves the holder and not the machine, so it does not
 * touch what the case animates inside.
 */
const arena = page(
  pier,
  {
    id: 'arena',
    // The machine may come down while the page still arrives.
    states: [
      pageArriving('levels', 'paytable'),
      {
        intro: [
          on('machineHolder', to({ y: -620 })),
          on('machineHolder', to({ y: 0 }, 620, 'in')),
          on('machineHolder', to({ scaleY: 0.9 }, 90)),
          on('machineHolder', to({ scaleY: 1 }, 320, 'spring')),
        ],
      },
    ],
  },
  landscape('SkuMachine/pier'),
  holder('dynamicBg', {}),
  container(
    { id: 'touch_arena', ...boardPlace(606, 1190) },
    holder('machineHolder', {
      size: [548, 600],
      x: -4,
      narrow: { size: [500, 560] },
      upright: { at: 'bottom', x: 0, y: -128, size: [540, 590], scale: 1.18 }, // on the beach
    }),
    timerChip({ at: 'top left', x: 12, y: 80, scale: 0.9, narrow: { x: -2, scale: 0.8 }, upright: { at: 'top left', x: 4, y: 16 } }),
    levels,
    left,
    side,
    holder('lootBoxRegulationContainer', { at: 'top left', x: 4, y: 10, size: [60, 60], upright: { x: 240, y: 10 } }),
    roundButton('btn_info', 'info', { colour: 'blue', at: 'top right', x: -70, y: 2, size: 54, upright: { y: 12 } }),
    roundButton('btn_cancel', 'close', { colour: 'red', at: 'top right', x: 0, y: 2, size: 54, upright: { y: 12 } }),
  ),
);

/**
 * Takes its crab and pier from the preview's own package, so it can be shown without the arcade's
 * pictures. The pier is drawn at 688 by 484, the width of the upright form and the height of the
 * other, so one picture serves both. Upright, the crab moves to the left and the texts to the
 * right of it.
 */
const preview = button(
  'previewBtn',
  { size: [330, 484], upright: { size: [688, 230] } },
  card(pier, { edge: 'gold' }, sprite('SkuMachine/Preview/pier', { size: full, margin: 10, stretch: 'pan', align: 'bottom' })),
  halo(360, pier.glow, { y: 34, upright: { x: -210, y: 0 } }),
  sprite('SkuMachine/Preview/crab', { y: 44, size: [230, 230], upright: { x: -210, y: 14, size: [190, 190] }, ...floating(4, 1700) }),
  text('claw_title', 'title', { at: 'top', y: 16, size: ['90%', 60], fontSize: 46, upright: { x: 130, size: ['56%', 60] } }),
  timerChip({ at: 'top', y: 82, scale: 0.84, upright: { x: 130 } }),
  row(
    { at: 'bottom', y: -20, gap: 12, size: ['own', 66], upright: { x: 130 } },
    withIcon('ui/gift', 50, text('0', 'label', { id: 'previewTokensTxt', fontSize: 36 })),
    captionFace('arena_play', { size: [170, 62] }),
  ),
);

/**
 * The three wins differ just in title and picture, both of which belong to the arcade's package or
 * texts.
 */
const won = (title: string, hero: string): SourceNode => winScene(pier, title, sprite(hero, { size: [200, 200] }));
/**
 * Without an action the note has no label of its own for the button; of the three notes, the one
 * about tokens passes one.
 */
const note = (line: string, action?: string) => noteScene(pier, line, sprite('SkuMachine/crab', { size: [230, 230] }), action);

/**
 * Views are built by these paths, as the case does with sceneMachine.object and sceneToy.object,
 * so a path and the view that names it have to change together.
 */
export default [
  scene('SkuMachine/Arena/sceneArena@.object', arena),
  scene('SkuMachine/Arena/sceneMachine.object', machine),
  scene('SkuMachine/Arena/sceneToy.object', toy),
  scene('SkuMachine/Arena/scenePaytableItem.object', paytableItem),
  scene('SkuMachine/Arena/scenePaytableToy.object', paytableToy),
  scene('SkuMachine/Arena/sceneSku.object', sku),
  scene('SkuMachine/Arena/sceneLevel.object', level),
  scene('SkuMachine/Preview/scenePreview.object', preview),
  scene('SkuMachine/Onboarding/sceneOnboarding@.object', mask('mask_node')),
  scene('SkuMachine/Popups/sceneToyWin.object', won('claw_toyWin', 'SkuMachine/toy-bear')),
  scene('SkuMachine/Popups/sceneLevelWin.object', won('claw_levelWin', 'SkuMachine/toy-crown')),
  scene('SkuMachine/Popups/sceneMachineWin.object', won('claw_machineWin', 'SkuMachine/crab')),
  scene('SkuMachine/Popups/sceneOutOfTokens.object', note('claw_outOfTokens', 'claw_goSpin')),
  scene('SkuMachine/Popups/sceneInactive.object', note('claw_over')),
  scene('SkuMachine/Popups/sceneCompleted.object', note('claw_completed')),
  scene(
    'SkuMachine/MissionItem/sceneMissionItem.object',
    missionItem(pier, { title: 'claw_title', logo: 'SkuMachine/MissionItem/crab', token: 'SkuMachine/MissionItem/shell' }),
  ),
];

import {
  button,
  column,
  container,
  forever,
  full,
  holder,
  list,
  on,
  par,
  row,
  scene,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { themedFrame } from '../../../framework/look/arena.ts';
import { captionButton, closeButton, roundButton } from '../../../framework/look/buttons.ts';
import { timerChip } from '../../../framework/look/controls.ts';
import { halo, progressBar } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card, golden, themes, well } from '../../../framework/look/theme.ts';

const lit = to({ saturation: 1, brightness: 1 }, 200);
const bar = container(
  {
    id: 'watermarksBar',
    size: [116, 132],
    state: 'eligible',
    states: {
      eligible: par(on('barFace', lit), on('alarm', to({ alpha: 0 }))),
      notEligible: par(on('barFace', to({ saturation: 0.15, brightness: 0.75 }, 200)), on('alarm', to({ alpha: 0 }))),
      timeEnding: par(on('barFace', lit), on('alarm', forever(to({ alpha: 0.9 }, 500), to({ alpha: 0.2 }, 500)))),
    },
  },
  sprite('kit/highlight', { id: 'alarm', size: full, margin: -4, tint: '#ff6a5a', alpha: 0 }),
  button(
    'barBtn',
    { size: full },
    container(
      { id: 'barFace' },
      card(themes.jungle, { edge: 'gold' }),
      halo(110, '#f4ffa8', { x: -22, y: -24, alpha: 0.5 }),
      holder('watermarkIcon', { at: 'top left', x: 10, y: 14, size: [58, 58] }),
      holder('rewardIcon', { at: 'top right', x: -9, y: 34, size: [38, 38] }),
      progressBar('milestonesProgress', {
        at: 'bottom',
        y: -12,
        size: [98, 28],
        colour: 'gold',
        caption: text('', 'label-small', { id: 'pointsTxt', size: [86, 26], fontSize: 22 }),
      }),
    ),
  ),
  roundButton('infoBtn', 'info', { at: 'top right', x: 5, y: -5, size: 32 }),
);

const raiseBet = container(
  {
    id: 'raiseBetTooltipWidget',
    size: [300, 'own'],
    states: { show: to({ scale: [0.8, 1], alpha: [0, 1] }, 220, 'spring') },
    state: 'show',
  },
  card(themes.jungle, { edge: 'gold' }),
  container(
    { id: 'arrow', at: 'bottom', y: 24, size: [48, 24] },
    sprite('kit/arrow', { tint: themes.jungle.dark }),
    sprite('kit/arrow-edge'),
  ),
  column(
    { size: ['100%', 'own'], margin: [20, 18, 20, 18], gap: 12 },
    text('', 'body', { id: 'raiseBetTxt', size: ['100%', 'own'], wrap: true, fontSize: 23 }),
    captionButton('raiseBetBtn', 'watermarks_raiseBet', { size: [200, 58] }),
  ),
  closeButton('closeRaiseBetTooltipBtn', { x: 12, y: -12, size: 42 }),
);

const popup = container(
  { states: arriving('milestones') },
  container(
    { size: [600, 620], fit: 0.92 },
    themedFrame(themes.jungle),
    container({ at: 'top', y: 8, size: [584, 150] }, holder('backgroundImage'), holder('seasonalTheme', { at: 'right', size: [150, 150] })),
    sprite('WatermarksBar/mark', { at: 'top left', x: -26, y: -30, size: [150, 150] }),
    text('watermarks_title', 'title', { id: 'titleTxt', at: 'top', x: 40, y: 22, size: [400, 56] }),
    holder('titleImage', { at: 'top', x: 40, y: 22, size: [400, 56] }),
    text('', 'body', { id: 'pointsTxt', at: 'top left', x: 128, y: 88, size: [238, 40], fontSize: 25 }),
    timerChip({ at: 'top right', x: -28, y: 84, size: [190, 44] }),
    well({ at: 'bottom', y: -26, size: [540, 440] }, list('milestones', { size: full, margin: 10, gap: 8 })),
    closeButton(),
  ),
);

const milestone = container(
  {
    id: 'milestoneItem',
    size: ['100%', 76],
    states: { ahead: on('reachedGround', to({ alpha: 0 })), reached: on('reachedGround', to({ alpha: 1 })) },
  },
  card(themes.jungle),
  card(golden, { id: 'reachedGround', alpha: 0 }),
  row(
    { at: 'left', x: 20, gap: 10 },
    sprite('WatermarksBar/mark', { size: [44, 44] }),
    text('', 'label', { id: 'milestoneTxt', size: [90, 44], align: 'left', fontSize: 32 }),
  ),
  holder('milestoneIcon', { at: 'right', x: -170, size: [64, 64] }),
  text('', 'label', { id: 'rewardTxt', at: 'right', x: -18, size: [144, 40], fontSize: 26 }),
);

export default [
  scene('WatermarksBar/sceneBar@.object', bar),
  scene('WatermarksBar/sceneRaiseBetTooltip.object', raiseBet),
  scene('WatermarksBar/scenePopup@.object', popup),
  scene('WatermarksBar/sceneMilestoneItem.object', milestone),
];

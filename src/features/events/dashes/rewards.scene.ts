import {
  column,
  container,
  forever,
  full,
  holder,
  looks,
  on,
  par,
  progress,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { themedRibbon } from '../../../framework/look/arena.ts';
import { openingBox } from '../../../framework/look/box.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { showingOnly, timerChip } from '../../../framework/look/controls.ts';
import { confetti } from '../../../framework/look/particles.ts';
import { withIcon } from '../../../framework/look/parts.ts';
import { onStage, stage } from '../../../framework/look/popups.ts';
import { card, golden } from '../../../framework/look/theme.ts';
import { tick } from '../../../framework/look/tiles.ts';
import { powerful, stadium } from './theme.ts';

const own = ['own', 'own'] as const;
const stages = [1, 2, 3] as const;

/** The button is pressed by itself when its bar has run full. */
const button = container(
  { at: 'bottom', y: -10, size: [330, 114], upright: { scale: 1.4 } },
  captionButton('continueBtn', 'dashes_collect', { at: 'top', size: [320, 84], textId: 'continueTxt' }),
  container(
    {
      id: 'fillerAnimation',
      at: 'bottom',
      size: [250, 16],
      state: 'FillerEmpty',
      states: {
        FillerEmpty: [to({ alpha: 0 }), on('filler', to({ value: 0 }))],
        fillerAction: [to({ alpha: 1 }, 200), on('filler', to({ value: [0, 1] }, 5000, 'linear'))],
        fillerDasherAction: [to({ alpha: 1 }, 200), on('filler', to({ value: [0, 1] }, 9000, 'linear'))],
      },
    },
    sprite('ui/progress-track', { size: full }),
    progress('filler', 'ui/progress-gold', { size: full, margin: 2 }),
  ),
);

/** One stage of the booster: its number, what it adds to the rewards, and its multiplier. */
const stop = (level: number): SourceNode =>
  container(
    { size: [150, 168], upright: { size: [150, 280] } },
    card(powerful, { margin: [0, 30, 0, 0] }),
    card(golden, { id: `stageReached${level}`, edge: 'gold', margin: [0, 30, 0, 0], hidden: true }),
    holder(`stageSku${level}`, { size: [68, 68], y: 8, upright: { size: [124, 124], y: 4 } }, tick(56, { upright: { scale: 1.8 } })), // below the bolt
    text('', 'label', {
      id: `stageMultiplier${level}`,
      at: 'bottom',
      y: -4,
      size: [120, 42],
      fontSize: 32,
      upright: { y: -14, scale: 1.2 },
    }),
    sprite('Dashes/MachineIcon/bolt', { at: 'top', size: [52, 52] }),
  );

const sharpDasher = column(
  { id: 'sharpDasher', size: own, gap: 10, scale: 1.4, hidden: true, upright: { gap: 36, scale: 1.42 } },
  row(
    { size: own, gap: 18 },
    text('dashes_boosterTitle', 'label', { fontSize: 30 }),
    container(
      {
        id: 'multiplier',
        size: [96, 56],
        states: {
          hidden: to({ alpha: 0 }),
          shown: to({ alpha: 1 }),
          begin: par(to({ alpha: [0, 1] }, 200), to({ scale: [0.4, 1] }, 420, 'spring')),
          update: [to({ alpha: 1 }), to({ scale: [1.7, 1] }, 420, 'spring')],
        },
        state: 'hidden',
      },
      sprite('kit/highlight', {
        id: 'multiplierStage',
        size: full,
        margin: -10,
        tint: '#ffd040',
        state: 'first',
        states: {
          first: to({ alpha: 0 }),
          second: forever(to({ alpha: 0.6 }, 500), to({ alpha: 0.2 }, 500)),
          third: forever(to({ alpha: 1 }, 300), to({ alpha: 0.4 }, 300)),
        },
      }),
      card(golden, { edge: 'gold' }),
      text('', 'label', { id: 'multiplierTxt', size: full, margin: [8, 4, 8, 8], fontSize: 32 }),
    ),
    timerChip({ hidden: true }),
  ),
  row(
    {
      id: 'stageSkus',
      size: own,
      gap: 14,
      state: 'loading',
      states: {
        loading: stages.map((level) => on(`stageSku${level}`, to({ alpha: 0 }))),
        complete: par(...stages.map((level) => on(`stageSku${level}`, par(to({ alpha: 1 }, 200), to({ scale: [0.5, 1] }, 360, 'spring'))))),
      },
    },
    stages.map(stop),
  ),
);

const nextDash = container(
  {
    id: 'nextDash',
    size: [430, 330],
    upright: { size: [480, 132], scale: 1.28 },
    hidden: true,
    states: { show: par(to({ scale: [0.6, 1] }, 320, 'spring'), to({ alpha: [0, 1] }, 120)) },
  },
  card(stadium, { edge: 'gold' }),
  sprite('Dashes/MachineIcon/logo', { at: 'top', y: -60, size: [250, 250], upright: { at: 'left', x: -30, y: 0, size: [130, 130] } }),
  column(
    { size: full, margin: [24, 186, 24, 20], gap: 4, upright: { margin: [108, 10, 20, 14] } },
    text('dashes_next', 'caption', { size: ['100%', 28], fontSize: 22 }),
    text('', 'label', { id: 'nextDashTxt', size: ['100%', '100%'], wrap: true, fontSize: 34 }),
  ),
);

const popup = container(
  { states: onStage('head', 'layout') },
  looks({ id: 'background' }, { regular: stage('blue'), super: stage('red') }),
  container(
    { safe: true, upright: { margin: [0, 110, 0, 100] } },
    column(
      { id: 'layout', margin: [0, 104, 0, 152], gap: 24, fit: 1, upright: { gap: 40, margin: [0, 130, 0, 200] } },
      container(
        { id: 'gift', size: [420, 360], upright: { scale: 1.6 } },
        openingBox('gift', 320, { y: 66, glow: '#b8e8ff' }),
        row({ id: 'rewardsHolder', at: 'top', size: ['own', 150], gap: 14 }), // they have risen out of it
      ),
      row({ size: own, gap: 36, upright: { flow: 'down', columns: 1, gap: 40 } }, nextDash, sharpDasher),
    ),
    container(
      {
        id: 'head',
        at: 'top',
        y: 10,
        size: [660, 104],
        states: showingOnly({ regular: ['regularTitle'], super: ['superTitle'] }),
        state: 'regular',
      },
      container({ id: 'regularTitle', size: full }, themedRibbon(stadium, 'dashes_done', { at: 'top', size: [640, 88] })),
      withIcon('Dashes/MachineIcon/bolt', 92, text('dashes_superDone', 'title', { fontSize: 64 }), {
        id: 'superTitle',
        size: ['own', 104],
        fit: 0.96,
      }),
    ),
    button,
  ),
  confetti(),
);

export default [scene('Dashes/RewardsPopup/sceneRewards@.object', popup)];

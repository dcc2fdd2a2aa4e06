import {
  button,
  container,
  full,
  holder,
  on,
  par,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
} from '../../../engine/scenes/source.ts';
import { arena } from '../../../framework/look/arena.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { showingOnly, tip } from '../../../framework/look/controls.ts';
import { glint, halo, progressBar, rays } from '../../../framework/look/parts.ts';
import { present } from '../../../framework/look/popups.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { rewardTile, tick } from '../../../framework/look/tiles.ts';
import { crest } from './crest.look.ts';
import { harbourClub, safePointShare } from './theme.ts';

/** The emblem of the player's class. */
const emblem = (id: string): SourceNode => crest({ id, size: full });

const safePoint = button(
  'safeBtn',
  { at: 'right', x: 38, y: -4, size: [76, 76] },
  container(
    {
      id: 'safePoint',
      size: full,
      state: 'ahead',
      states: {
        ahead: showingOnly({ ahead: ['buoy'], reached: ['buoyReached'] })['ahead']!,
        reached: showingOnly({ ahead: ['buoy'], reached: ['buoyReached'] })['reached']!,
        ShowCompletedSafePoint: [
          sound('ClubV2/Arena/reached'),
          to({ scale: 1.4 }, 200),
          showingOnly({ ahead: ['buoy'], reached: ['buoyReached'] })['reached']!,
          to({ scale: 1 }, 360, 'spring'),
        ],
      },
    },
    sprite('ClubV2/Arena/buoy', { id: 'buoy', size: full, stretch: 'fit' }),
    sprite('ClubV2/Arena/buoy-reached', { id: 'buoyReached', size: full, stretch: 'fit' }),
  ),
);

const bar = well(
  { at: 'top', y: 50, size: ['100%', 142] },
  container(
    {
      id: 'progressContainer',
      size: full,
      margin: [22, 8, 132, 8],
      state: 'IdleProgress',
      states: {
        IdleProgress: par(visible('progressTxt'), visible('fullProgressTxt', false)),
        ShowFullProgress: [
          par(visible('progressTxt', false), on('fullProgressTxt', to({ visible: true, scale: [0.4, 1] }, 320, 'spring'))),
        ],
        IdleFullProgress: par(visible('progressTxt', false), on('fullProgressTxt', to({ visible: true, scale: 1 }))),
      },
    },
    progressBar('progress', { y: 6, size: ['100%', 46], colour: 'gold' }),
    text('', 'label', { id: 'progressTxt', at: 'bottom', size: ['100%', 30], fontSize: 25 }),
    text('club_full', 'amount', { id: 'fullProgressTxt', at: 'bottom', size: ['100%', 32], fontSize: 27, hidden: true }),
    container({ at: 'left', y: 2, size: [`${100 * safePointShare}%`, 92] }, safePoint),
  ),
  container(
    { id: 'finalIconContainer', at: 'right', x: -8, size: [124, 124] },
    halo(170, harbourClub.glow, { alpha: 0.8 }),
    sprite('ClubV2/Arena/final-prize', { size: full, stretch: 'fit' }),
    glint(46, { x: 34, y: -30 }, 3000),
    container(
      {
        id: 'vMarkContainer',
        state: 'HideV',
        states: { HideV: visible('vMark', false), ShowV: on('vMark', to({ visible: true, scale: [2, 1] }, 320, 'spring')) },
      },
      tick(58, { id: 'vMark', at: 'bottom right' }),
    ),
  ),
);

const benefits = container(
  { id: 'contentContainer', margin: [0, 204, 0, 94] },
  text('', 'caption', { id: 'benefitsTitleTxt', at: 'top', y: -6, size: ['100%', 28], margin: [60, 0, 60, 0] }),
  row({ id: 'benefits', size: full, margin: [0, 34, 0, 0], gap: 10, upright: { margin: [0, 60, 0, 110] } }),
  roundButton('arrowBtn', 'arrow-right', { colour: 'purple', at: 'top right', x: 0, y: -12, size: 44 }),
);

const benefit = container(
  { size: full },
  card({ ...harbourClub, light: '#1c7cc0', dark: '#0c2460' }, { edge: 'gold' }),
  halo(130, harbourClub.glow, { y: -26, alpha: 0.5 }),
  holder('benefitIcon', { at: 'top', y: 12, size: ['74%', '45%'] }),
  text('', 'amount', { id: 'benefitAmountTxt', at: 'bottom', y: -42, size: ['92%', 42], fontSize: 36, upright: { y: -56 } }),
  text('', 'caption', {
    id: 'benefitTxt',
    at: 'bottom',
    y: -8,
    size: ['92%', 32],
    wrap: true,
    narrow: { size: ['102%', 42], scale: 0.84 },
    upright: { size: ['88%', 50] },
  }),
);

/** Beside the crest: what fills the bar wins. */
const prize = card(
  golden,
  { size: full, margin: [14, 6, 14, 6], edge: 'gold', upright: { margin: 0 } },
  text('club_final_prize', 'label', { at: 'top', y: 8, size: ['90%', 34], fontSize: 26 }),
  row({ id: 'finalPrize', margin: [12, 46, 12, 14], gap: 8, scale: 0.88, upright: { scale: 1 } }),
);

const tooltip = container(
  {
    id: 'tooltipContainer',
    at: 'top',
    y: 178,
    size: [460, 'own'],
    alpha: 0,
    touchable: false,
    states: { ShowTooltip: to({ alpha: 1, scale: [0.8, 1] }, 220, 'spring'), HideTooltip: to({ alpha: 0 }, 160) },
  },
  tip(harbourClub, { width: 460 }, text('club_safe_point', 'body', { id: 'tooltipTxt', size: ['100%', 'own'], wrap: true })),
);

const levelUp = present(
  { size: [880, 620], upright: { size: [650, 860] }, title: '', ground: 'teal' },
  container(
    { at: 'top left', x: 12, y: 26, size: [206, 206], upright: { at: 'top', x: 0, y: 0, size: [210, 210] } },
    rays(420, harbourClub.glow, { alpha: 0.5 }),
    emblem('classesContainer'),
  ),
  text('', 'body', {
    id: 'levelTxt',
    at: 'top right',
    y: 16,
    x: -300,
    size: [290, 196],
    wrap: true,
    fontSize: 30,
    upright: { at: 'top', x: 0, y: 212, size: ['96%', 70] },
  }),
  container(
    { at: 'top right', x: -10, y: 26, size: [280, 186], upright: { at: 'top', x: 0, y: 290, size: ['100%', 170] } },
    row({ id: 'gifts', size: ['own', 128], gap: 10, scale: 1.4, fit: 0.7, upright: { scale: 1.3, fit: 0.76 } }),
  ),
  row({ id: 'benefits', at: 'top', y: 246, size: ['100%', 182], gap: 10, upright: { y: 478, size: ['100%', 200] } }),
  captionButton('okBtn', 'club_great', { at: 'bottom', y: 12, size: [280, 84] }),
);

export default [
  scene(
    'ClubV2/Arena/sceneArena@.object',
    arena(
      {
        theme: harbourClub,
        title: 'club_title',
        hero: container({ scale: 0.9, upright: { scale: 0.78, y: -10 } }, emblem('classesContainer')), // between the words and the pennant's hem
        backdrop: 'ClubV2/Arena/fans',
        side: prize,
      },
      container(
        { id: 'classProgress', at: 'top', size: ['100%', 192] },
        container(
          { id: 'titleTxtContainer', at: 'top', y: 4, size: ['100%', 40] },
          text('', 'amount', { id: 'classTxt', size: full, fontSize: 34 }),
        ),
        bar,
      ),
      benefits,
      row(
        { at: 'bottom', size: ['100%', 80], gap: 16 },
        captionButton('glimStoreBtn', 'club_get_points', { colour: 'gold', size: ['48%', 76], fontSize: 28 }),
        captionButton('aceMachineBtn', 'club_play', { size: ['48%', 76], fontSize: 28 }),
      ),
      tooltip,
    ),
  ),
  scene('ClubV2/Arena/sceneBenefit.object', benefit),
  scene('ClubV2/Arena/sceneReward.object', rewardTile(harbourClub, { size: [118, 128] })),
  scene('ClubV2/Arena/sceneLevelPopup@.object', levelUp),
];

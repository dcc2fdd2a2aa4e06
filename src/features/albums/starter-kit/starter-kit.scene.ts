import {
  button,
  container,
  full,
  holder,
  looks,
  on,
  par,
  progress,
  row,
  scene,
  sound,
  sprite,
  text,
  to,
  visible,
} from '../../../engine/scenes/source.ts';
import { roundButton } from '../../../framework/look/buttons.ts';
import { floating, glint, halo } from '../../../framework/look/parts.ts';
import { card, golden, themes } from '../../../framework/look/theme.ts';

const own = ['own', 'own'] as const;
const sea = { ...themes.ocean, light: '#1c98c0', dark: '#0a3464' };

/** The next case lies beside the cover. A tap unfolds all of them. */
const nextCase = container(
  { margin: [0, 0, 486, 0], narrow: { margin: [0, 0, 346, 0] }, upright: { margin: 0 } }, // the room of the cover
  button(
    'showMoreBtn',
    { at: 'bottom', size: [196, 72], narrow: { at: 'middle', y: 242 }, upright: { at: 'top left', y: 4, size: [204, 82] } },
    card(sea, { edge: 'gold' }),
    holder('nextCaseHolder', { at: 'left', x: -2, y: -4, size: [84, 84] }),
    text('', 'label', { id: 'nextCaseTxt', size: full, margin: [84, 4, 10, 6], fontSize: 26 }),
  ),
);

const panel = container(
  { id: 'casesPanel', size: full, margin: [-12, 0, -12, 0], hidden: true, acceptTouch: true },
  card(sea, { edge: 'gold' }),
  text('starterKit_title', 'title', { at: 'top', y: 14, size: ['76%', 54], fontSize: 42 }),
  roundButton('showLessBtn', 'arrow-left', { at: 'top left', x: 12, y: 12, size: 58 }),
  container(
    { at: 'top', y: 84, size: ['94%', 150], upright: { size: ['94%', 410] } },
    container(
      { at: 'top left', y: 44, size: ['100%', 36], margin: [0, 0, 150, 0], upright: { y: 300, margin: 0 } },
      sprite('ui/progress-track', { size: full }),
      progress('starterKitBar', 'ui/progress-gold', { size: full, margin: 3 }),
    ),
    row({ id: 'boxes', at: 'left', size: own, gap: 26, fit: 0.8, narrow: { fit: 0.73 }, upright: { at: 'bottom', gap: 4, fit: 1 } }),
    button(
      'goldBoxBtn',
      { at: 'right', size: [140, 150], upright: { at: 'top', scale: 1.6 } },
      halo(190, golden.light, { alpha: 0.7 }),
      holder('goldBoxHolder', { at: 'top', size: [120, 116], ...floating(4) }),
      text('', 'amount', { id: 'finalPrizeTxt', at: 'bottom', size: ['110%', 34], fontSize: 25 }),
      glint(60, { at: 'top right' }, 2600),
    ),
  ),
  text('', 'body', {
    id: 'aboutTxt',
    y: 46,
    size: ['90%', 40],
    fontSize: 27,
    narrow: { y: 0, size: ['90%', 84], scale: 1.2, fit: 0.92 },
    upright: { at: 'top', y: 530, size: ['90%', 90] },
    wrap: true,
  }),
  holder('prizePreview', {
    at: 'bottom',
    y: -14,
    size: ['94%', 150],
    narrow: { y: -30, size: ['94%', 230] },
    upright: { y: -20, size: ['94%', 520] },
  }),
);

const progressView = scene(
  'GlimCardsVer2/StarterKit/sceneStarterKitProgress@.object',
  container(
    {
      id: 'starterKit',
      size: full,
      states: {
        collapsed: visible('casesPanel', false),
        expanded: [
          sound('popup-open'),
          on('casesPanel', to({ visible: true }), par(to({ scale: [0.7, 1] }, 300, 'spring'), to({ alpha: [0, 1] }, 120))),
        ],
      },
    },
    nextCase,
    panel,
  ),
);

const box = scene(
  'GlimCardsVer2/StarterKit/sceneBox.object',
  button(
    'boxBtn',
    { size: [112, 136] },
    looks(
      { id: 'boxLook', size: full },
      {
        ahead: container({}),
        next: container({}, halo(150, '#ffffff', { alpha: 0.8 })),
        achieved: container({}, halo(150, '#8aff9a', { alpha: 0.6 })),
      },
    ),
    holder('boxHolder', { at: 'top', size: [100, 100] }),
    text('', 'label', { id: 'boxTxt', at: 'bottom', size: ['100%', 36], fontSize: 28 }),
  ),
);

const placeCards = scene(
  'GlimCardsVer2/StarterKit/Cards/scenePlaceCards.object',
  container(
    { size: full },
    row({ id: 'placeCards', size: own, gap: 24, narrow: { scale: 1.5, fit: 0.6 }, upright: { scale: 3, fit: 1 / 3 } }),
  ),
);
const previewCard = scene(
  'GlimCardsVer2/StarterKit/Cards/scenePreviewCard.object',
  container(
    {
      id: 'cardStates',
      size: [130, 146],
      states: { AnimStart: [sound('GlimCards/Card/flip'), par(to({ scaleX: [0, 1] }, 300, 'spring'), to({ alpha: [0, 1] }, 100))] },
    },
    holder('previewHolder', { size: full }),
    text('', 'label-burst', { id: 'previewTxt', at: 'bottom right', size: [66, 40], fontSize: 29 }),
  ),
);

export default [progressView, box, placeCards, previewCard];

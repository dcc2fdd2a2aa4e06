import {
  button,
  column,
  container,
  forever,
  full,
  holder,
  type Look,
  on,
  par,
  progress,
  repeat,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../framework/look/buttons.ts';
import { floating, glint, halo, progressBar, rays } from '../../framework/look/parts.ts';
import { card } from '../../framework/look/theme.ts';
import { study } from './theme.ts';

/** A bar from below that the bet fills. */
const betBar = (id: string): SourceNode =>
  container({ size: full }, sprite('ui/progress-track', { size: full }), progress(id, 'ui/progress-gold', { size: full, margin: 3 }));

const hintButton = (look: Look): SourceNode =>
  button(
    'hintBtn',
    { size: [46, 46], states: { up: to({ saturation: 1, brightness: 1 }), dis: to({ saturation: 0.2, brightness: 0.7 }) }, ...look },
    sprite('ui/round-blue', { size: full }),
    sprite('HO/bulb', { size: [32, 32] }),
    container(
      { at: 'bottom right', x: 7, y: 6, size: [28, 26] },
      sprite('ui/badge-red', { size: full }),
      text('', 'badge', { id: 'hintsTxt', size: full }),
    ),
  );

const glass = (look: Look): SourceNode =>
  container(
    {
      id: 'magnifyGlass',
      ...look,
      states: {
        itemFound: [visible('glassShine', false), to({ angle: 14 }, 120), to({ angle: -10 }, 140), to({ angle: 0 }, 260, 'spring')],
        allItemsFound: [visible('glassShine'), forever(to({ scale: 1.12 }, 320), to({ scale: 1 }, 320))],
      },
    },
    container({ id: 'glassShine', hidden: true }, halo(150, '#ffe46a'), rays(150, '#ffffff')),
    sprite('HO/lens', { size: full }),
  );

const added = container(
  {
    id: 'itemsPanel',
    size: [112, 122],
    hidden: true,
    acceptTouch: false,
    states: {
      show: [to({ visible: true }), par(to({ alpha: [0, 1] }, 120), to({ scale: [0.4, 1] }, 380, 'spring'))],
      hide: [par(to({ alpha: 0 }, 160), to({ scale: 0.6 }, 160, 'in')), to({ visible: false })],
    },
  },
  card({ ...study, light: '#ffe09a', dark: '#c8702c' }, { edge: 'gold' }),
  halo(130, '#ffffff', { y: -12 }),
  holder('addedItemIcon', { at: 'top', y: 6, size: [78, 78] }),
  text('', 'number', { id: 'addedCounterTxt', at: 'bottom', y: -5, size: ['90%', 32], fontSize: 26 }),
);

const progressSound = container({ id: 'progressSound', size: [0, 0], states: { fillProgressSound: sound('HO/collected') } });
const counter = (look: Look): SourceNode =>
  container(
    look,
    progressBar('itemsBar', {
      size: full,
      colour: 'green',
      caption: text('', 'label-small', { id: 'counterTxt', size: full, fontSize: 22 }),
    }),
  );
const playButton = (height: number, fontSize: number): SourceNode =>
  container(
    {
      id: 'itemsButtonStates',
      size: [104, height + 4],
      states: { show: par(to({ alpha: [0, 1] }, 200), to({ scale: [0.8, 1] }, 260, 'spring')) },
    },
    captionButton('playBtn', 'hiddenObject_play', { textId: 'playTxt', size: [104, height], fontSize }),
  );
const betIndicatorOf = (look: Look): SourceNode =>
  container(
    {
      id: 'betIndicator',
      ...look,
      states: { show: par(to({ alpha: 1 }, 200), to({ scale: [0.9, 1] }, 260, 'spring')), hide: to({ alpha: 0.45 }, 200) },
    },
    container(
      {
        id: 'availability',
        order: 1,
        states: {
          eligible: on('betTxt', to({ tint: '#b9f95a' })),
          tooLow: on('betTxt', to({ tint: '#ff9c8c' })),
        },
      },
      text('hiddenObject_bet', 'label-small', { id: 'betTxt', at: 'top', size: ['100%', 26], fontSize: 22 }),
    ),
    container({ at: 'bottom', size: [104, 28] }, betBar('betBar')),
    container(
      {
        id: 'fullPanelParticles',
        at: 'bottom',
        size: [104, 28],
        acceptTouch: false,
        states: { showParticles: visible('betSparks'), dis: visible('betSparks', false) },
      },
      container({ id: 'betSparks', hidden: true }, glint(40, { x: -34 }, 900), glint(44, { x: 6 }, 1300), glint(36, { x: 38 }, 1100)),
    ),
  );

/** As narrow as the player's panel, and on an upright screen as low. */
const panel = container(
  {},
  sprite('HO/planks', { size: full }),
  column(
    { size: ['own', 'own'], gap: 8, fit: 0.96, upright: { flow: 'right', gap: 12, x: -9 } },
    container(
      { size: [104, 112], upright: { size: [88, 104] } },
      glass({ size: [92, 92], upright: { scale: 0.86 } }),
      hintButton({ at: 'bottom right', x: 6, y: 6, upright: { at: 'top right', x: 10, y: -4 } }),
      progressSound,
    ),
    column(
      { size: ['own', 'own'], gap: 8, upright: { flow: 'right', gap: 12 } },
      column({ size: ['own', 'own'], gap: 8 }, counter({ size: [104, 34] }), betIndicatorOf({ size: [104, 58], narrow: { gone: true } })),
      column(
        { size: ['own', 'own'], gap: 6 },
        playButton(58, 28),
        row(
          { size: ['own', 'own'], gap: 6 },
          roundButton('itemsPacksBtn', 'menu', { colour: 'green', size: 48 }),
          roundButton('infoBtn', 'info', { colour: 'blue', size: 48 }),
        ),
      ),
    ),
  ),
  added,
);

/**
 * The older side bar has half the height of the newer panel. A tap on the magnifier shows what is to be found; hints and rules wait
 * in the game.
 */
const lowPanel = container(
  { upright: { margin: [4, 0, 6, 0] } },
  sprite('HO/planks', { size: full }),
  column(
    { size: ['own', 'own'], gap: 5, scale: 1.3, fit: 0.7 }, // as large as there is room
    row({ size: ['own', 'own'], gap: 4 }, button('itemsPacksBtn', { size: [46, 46] }, glass({ size: full })), counter({ size: [58, 34] })),
    playButton(46, 24),
  ),
  container({ gone: true }, hintButton({}), betIndicatorOf({}), button('infoBtn', {}), progressSound),
  added,
);

const icon = container(
  { id: 'IconSizeFitter', size: full },
  sprite('HO/lens', { size: full, stretch: 'fit' }),
  glint(30, { x: 18, y: -20 }, 2600),
);
const progressIcon = container({ id: 'IconSizeFitter', size: full }, sprite('HO/case-file', { size: full, stretch: 'fit' }));

const tooltip = container(
  { size: [132, 142], states: { show: par(to({ alpha: [0, 1] }, 120), to({ scale: [0.5, 1] }, 360, 'spring')) }, state: 'show' },
  card({ ...study, light: '#ffe09a', dark: '#c8702c' }, { edge: 'gold' }),
  rays(170, '#ffffff', { alpha: 0.5 }),
  holder('iconHolder', { size: [96, 96], ...floating(4, 1400) }),
  container(
    { id: 'newBadge', at: 'top', y: -14, size: [86, 34] },
    sprite('ui/badge-red', { size: full }),
    text('hiddenObject_new', 'badge', { size: full, fontSize: 22 }),
  ),
);

/** In the older list beside the reels. */
const widget = container(
  { size: [116, 132] },
  container(
    {
      id: 'hOProgress',
      states: { active: visible('widgetShine', false), complete: visible('widgetShine') },
      state: 'active',
    },
    container({ id: 'widgetShine', at: 'top', size: [100, 100], hidden: true }, halo(150, '#ffe46a'), rays(140, '#ffffff')),
    button(
      'widgetBtn',
      { size: full },
      sprite('kit/disc', { at: 'top', y: 2, size: [96, 96], tint: study.dark }),
      sprite('kit/disc-light', { at: 'top', y: 2, size: [96, 96], tint: study.light }),
      sprite('kit/ring', { at: 'top', y: 2, size: [96, 96] }),
      container(
        {
          id: 'widgetLens',
          at: 'top',
          y: 8,
          size: [70, 70],
          states: {
            eligible: [visible('widgetLock', false), on('lens', to({ saturation: 1, brightness: 1 }))],
            tooLow: [visible('widgetLock'), on('lens', to({ saturation: 0.25, brightness: 0.7 }))],
          },
          state: 'eligible',
        },
        sprite('HO/lens', { id: 'lens', size: full }),
        sprite('ui/lock', { id: 'widgetLock', at: 'top left', x: -6, y: -2, size: [38, 38], hidden: true }),
      ),
      container(
        {
          id: 'betIndicator',
          at: 'top',
          y: 2,
          size: [96, 96],
          hidden: true,
          acceptTouch: false,
          states: { show: [to({ visible: true }), repeat(3, to({ alpha: [0, 1] }, 200), to({ alpha: 0 }, 300)), to({ visible: false })] },
        },
        sprite('kit/ring', { size: ['116%', '116%'], tint: '#b9f95a' }),
      ),
      progressBar('widgetBar', {
        at: 'top',
        y: 76,
        size: [108, 28],
        caption: text('', 'label-small', { id: 'widgetCounterTxt', size: full, fontSize: 22 }),
      }),
      text('', 'label-small', { id: 'widgetTimeTxt', at: 'bottom', size: ['100%', 25], fontSize: 22 }),
    ),
  ),
  hintButton({ at: 'top right', x: 8, y: -4 }),
  captionButton('playBtn', 'hiddenObject_play', { at: 'top', y: 70, size: [112, 40], fontSize: 22, hidden: true }),
);

/** In the panel above the bet. */
const betIndicator = container(
  {
    id: 'betIndicatorLook',
    size: [264, 88],
    states: {
      raise: [
        on('betIndicatorTxt', to({ tint: '#ffd84a' })),
        on('indicatorLens', forever(to({ angle: 12 }, 140), to({ angle: -12 }, 140), to({ angle: 0 }, 200), wait(1400))),
      ],
      eligible: [on('betIndicatorTxt', to({ tint: '#d8ffb0' })), on('indicatorLens', to({ angle: 0 }))],
    },
  },
  sprite('HO/lens', { id: 'indicatorLens', at: 'left', x: 4, size: [52, 52] }),
  text('', 'label-small', {
    id: 'betIndicatorTxt',
    at: 'top left',
    x: 64,
    y: 2,
    size: [196, 54],
    align: 'left',
    wrap: true,
    fontSize: 22,
  }),
  container({ at: 'bottom left', x: 64, y: -6, size: [196, 24] }, betBar('betIndicatorBar')),
);

export default [
  scene('HO/MachinesPanel/sceneHOMachinePanel@.object', panel),
  scene('HO/MachinesPanel/sceneHOMachinePanelLow.object', lowPanel),
  scene('HO/FeatureWidget/sceneFeatureIcon.object', icon),
  scene('HO/FeatureWidget/sceneFeatureProgressIcon.object', progressIcon),
  scene('HO/FeatureWidget/Tooltip/sceneIconTooltip.object', tooltip),
  scene('HO/Widget/sceneHOWidget@.object', widget),
  scene('HO/BetIndicator/sceneBetIndicator.object', betIndicator),
];

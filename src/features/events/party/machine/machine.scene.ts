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
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../../../engine/scenes/source.ts';
import { themedFrame } from '../../../../framework/look/arena.ts';
import { captionButton, roundButton } from '../../../../framework/look/buttons.ts';
import { showingOnly, timerChip } from '../../../../framework/look/controls.ts';
import { badge, glint, halo, progressBar } from '../../../../framework/look/parts.ts';
import { card, golden, well } from '../../../../framework/look/theme.ts';
import { disco, neon } from '../theme.ts';

const ball = 'VuzuRorOvaze/InMachineIndication/ball';
/** The ball at the big button's shoulder: lit while the raised bet is on. */
const indication = (...more: SourceNode[]) =>
  container(
    { size: [72, 72] },
    container(
      { id: 'partyLight', hidden: true, narrow: { y: 9 } },
      halo(128, '#ff8af0', { blend: 'add', states: { turn: forever(to({ scale: 1.15 }, 900), to({ scale: 0.95 }, 900)) }, state: 'turn' }),
    ),
    button('partyBtn', { size: [78, 78], narrow: { y: 9 } }, sprite(ball, { size: full }), glint(36, { x: 18, y: -18 }, 3000)),
    badge('partyBadge', '1', { at: 'top right', x: 8, y: -6, hidden: true, narrow: { y: 6 } }),
    more,
  );

const tabButton = (id: string, caption: string) =>
  button(
    id,
    { size: [150, 40], state: 'Up', states: showingOnly({ Up: [`${id}Up`], Active: [`${id}Active`] }) },
    card({ ...disco, light: disco.dark }, { id: `${id}Up` }),
    card(golden, { id: `${id}Active` }),
    text(caption, 'label-small', { size: full, margin: [8, 2, 8, 4], fontSize: 22 }),
  );

/** The switch slides out beside the panel's edge. */
const slider = container(
  {
    id: 'slider',
    size: ['100%', 'own'],
    state: 'toggleOff',
    states: [
      {
        toggleOff: [on('toggleKnob', to({ x: -26 }, 200)), on('toggleLit', to({ alpha: 0 }, 160))],
        toggleOn: [on('toggleKnob', to({ x: 26 }, 200, 'spring')), on('toggleLit', to({ alpha: 1 }, 160))],
        toggleOffImmediately: [on('toggleKnob', to({ x: -26 })), on('toggleLit', to({ alpha: 0 }))],
      },
      {
        openSlider: [on('sliderFace', to({ scale: 1.12 }, 260, 'spring')), wait(120)],
        closeSlider: on('sliderFace', to({ scale: 1 }, 200)),
      },
    ],
  },
  column(
    { id: 'sliderFace', size: ['100%', 'own'], gap: 4 },
    text('party_raisedBet', 'caption', { size: ['100%', 24], fontSize: 22 }),
    button(
      'toggleBtn',
      { size: [116, 54] },
      sprite('ui/field', { size: full }),
      container({ id: 'toggleLit', alpha: 0 }, sprite('ui/progress-green', { size: full, margin: 5 })),
      container({ id: 'toggleKnob', size: [52, 52] }, sprite(ball, { size: full })),
    ),
    text('', 'label-small', { id: 'featureBetTxt', size: ['100%', 28], fontSize: 22 }),
  ),
);

const panel = container(
  {
    id: 'bottomPanel',
    at: 'bottom',
    // Beside the spin button and its ball, which stay in reach.
    x: -10,
    y: -116,
    size: [954, 236],
    fit: 0.66,
    narrow: { x: 0, y: -148, fit: 0.745 }, // as wide as the reels, between the machine's sign and the ball
    upright: { x: 0, y: -277, size: [704, 428], fit: 0.98 },
    state: 'hidden',
    states: {
      hidden: to({ visible: false }),
      showPanel: [to({ visible: true }), par(to({ y: [260, 0] }, 360, 'spring'), to({ alpha: [0, 1] }, 120))],
      hidePanel: [par(to({ y: 200 }, 220, 'in'), to({ alpha: 0 }, 220, 'in')), to({ visible: false })],
    },
  },
  container({ acceptTouch: true }),
  themedFrame(disco, sprite('VuzuRorOvaze/disco', { size: full, stretch: 'pan', alpha: 0.18 })),
  container(
    { size: full, margin: [22, 16, 22, 18] },
    column(
      { at: 'left', size: [184, '100%'], gap: 4, upright: { at: 'top left', size: [184, 144] } },
      container(
        { size: [184, 100] },
        button('openArenaBtn', { size: [100, 100] }, halo(150, disco.glow), sprite(ball, { size: full })),
        button(
          'switchModeBtn',
          { at: 'right', size: [56, 56] },
          container(
            {
              id: 'mode',
              state: 'regular',
              states: {
                regular: on('modeMark', to({ saturation: 0, alpha: 0.7 }, 160)),
                ultra: on('modeMark', to({ saturation: 1, alpha: 1 }, 160)),
              },
            },
            sprite('ui/round-purple', { size: full }),
            sprite('VuzuRorOvaze/ultra', { id: 'modeMark', size: full, margin: 9 }),
          ),
        ),
      ),
      timerChip({ size: [184, 44] }),
    ),
    column(
      { size: [574, '100%'], margin: [38, 0, 0, 0], gap: 6, upright: { at: 'bottom', size: ['100%', 200], margin: 0 } },
      container(
        { size: ['100%', 200] },
        row({ id: 'panelSlots', size: ['own', 'own'], gap: 8, fit: 1 }),
        well(
          { id: 'panelPass', hidden: true },
          card(golden, { id: 'panelPassBought', edge: 'gold', alpha: 0.6, hidden: true }),
          list('panelPassTable', { flow: 'right', size: full, margin: [4, 0, 4, 0], padding: 2 }),
        ),
      ),
    ),
    row(
      { id: 'panelTabs', at: 'top right', y: -44, x: -154, gap: 8, upright: { at: 'top', x: 0, y: 146 } },
      tabButton('podsTabBtn', 'party_pods'),
      tabButton('passTabBtn', 'party_pass'),
    ),
    container({ at: 'right', size: [152, '100%'], upright: { at: 'top right', size: [196, 138] } }, slider),
  ),
  container(
    {
      id: 'progressBar',
      at: 'top',
      y: -50,
      size: [420, 46],
      alpha: 0,
      states: { showProgress: par(to({ alpha: 1 }, 200), to({ y: [20, 0] }, 260, 'spring')), hideProgress: to({ alpha: 0 }, 220) },
    },
    card(disco, { edge: 'gold' }),
    progressBar('partyProgress', { size: [390, 30], colour: 'gold', caption: text('', 'label-small', { id: 'partyProgressTxt' }) }),
  ),
  holder('lootBoxRegulationHolder', { at: 'bottom left', x: -8, y: 8, size: [40, 40] }),
  roundButton('slideBtn', 'close', { colour: 'red', size: 52, at: 'top right', x: 12, y: -12, upright: { x: -4 } }),
);

const panelSlot = container(
  { size: [138, 174] },
  button(
    'podBtn',
    { size: full },
    well({}),
    container(
      {
        id: 'panelSlot',
        state: 'Empty',
        states: showingOnly({ Empty: ['panelEmpty'], Locked: ['panelLock'], Full: ['panelPod'], Ready: ['panelPod', 'panelReady'] }),
      },
      container({ id: 'panelReady' }, card(golden, { edge: 'gold' })),
      container({ id: 'panelEmpty' }, sprite('ui/icon-plus', { size: [48, 48], alpha: 0.5 })),
      container({ id: 'panelLock' }, sprite('ui/lock', { size: [62, 62] })),
      holder('panelPod', { at: 'top', y: 8, size: [92, 92] }),
    ),
  ),
  text('', 'label-small', { id: 'panelTimeTxt', at: 'bottom', y: -48, size: ['92%', 26], fontSize: 22 }),
  captionButton('actBtn', '', { at: 'bottom', y: -4, size: [130, 42], textId: 'actTxt', fontSize: 22 }),
  container(
    { id: 'panelBuy', at: 'bottom', y: -4, size: [130, 42], hidden: true, states: { appear: to({ scale: [0, 1] }, 320, 'spring') } },
    captionButton('panelBuyBtn', '', { size: full, textId: 'panelPriceTxt', fontSize: 22 }),
  ),
);

/** Which pods a bet wins, and from which bet on. */
const betPod = container(
  { size: [104, 116], state: 'unlocked', id: 'betPod', states: showingOnly({ unlocked: [], locked: ['betPodLock'] }) },
  holder('betPodIcon', { at: 'top', size: [76, 76] }),
  sprite('ui/lock', { id: 'betPodLock', at: 'top right', size: [36, 36] }),
  text('', 'label-small', { id: 'betPodTxt', at: 'bottom', y: -18, size: ['100%', 24], fontSize: 20 }),
  text('', 'label-small', { id: 'betPodBetTxt', at: 'bottom', size: ['100%', 24], fontSize: 20 }),
);

export default [
  scene('VuzuRorOvaze/InMachineIndication/sceneBottomBarButtonMWP@.object', indication()),
  scene(
    'VuzuRorOvaze/InMachineIndicationV2/sceneBottomBarButtonMWP@.object',
    indication(
      button(
        'ultraPodBtn',
        // Its middle beside the ball, or it would take fingers from it; upright off the button for the highest bet.
        { at: 'bottom right', x: 28, y: 16, size: [44, 44], upright: { at: 'top left', x: -34, y: -8 } },
        sprite('VuzuRorOvaze/InMachineIndication/pod-ultra', { size: full }),
      ),
    ),
  ),
  scene('VuzuRorOvaze/BottomPanel/sceneVuzuRorOvazeBottomPanel@.object', container({}, panel)),
  scene('VuzuRorOvaze/BottomPanel/Pods/sceneSlotForBottomPanel.object', panelSlot),
  scene(
    'VuzuRorOvaze/RaiseYourBetPanelV2/scenePodForPanelV2.object',
    container(
      { size: [264, 'own'] },
      card(neon),
      column(
        { size: ['100%', 'own'], margin: [6, 6, 6, 8], gap: 4 },
        text('party_raiseYourBet', 'caption', { size: ['100%', 24], fontSize: 22 }),
        row({ id: 'podsHolderLayout', size: ['own', 'own'], gap: 2, fit: 0.98 }),
      ),
    ),
  ),
  scene('VuzuRorOvaze/RaiseYourBetPanelV2/sceneBetPod.object', betPod),
  scene(
    'VuzuRorOvaze/Onboarding/sceneXpodOnboardingStep3.object',
    container(
      {
        id: 'popup',
        size: [520, 300],
        states: { show: par(to({ scale: [0.7, 1] }, 320, 'spring'), to({ alpha: [0, 1] }, 160)), hide: to({ alpha: 0 }, 180, 'in') },
      },
      themedFrame({ ...disco, light: '#a85cf8' }),
      sprite('VuzuRorOvaze/ultra', { at: 'top', y: 20, size: [96, 96] }),
      text('party_ultraText', 'label', { size: full, margin: [28, 120, 28, 24], wrap: true, fontSize: 28 }),
    ),
  ),
];

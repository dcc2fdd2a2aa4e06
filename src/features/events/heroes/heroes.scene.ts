import {
  button,
  column,
  container,
  forever,
  full,
  holder,
  on,
  par,
  progress,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
} from '../../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { tip } from '../../../framework/look/controls.ts';
import { floating, glint, halo, rays, withIcon } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card, golden } from '../../../framework/look/theme.ts';
import { castle, crest, heroCoin } from './theme.ts';

const knob = (x: number, lit: number) => [on('knob', to({ x }, 180, 'spring')), on('switchLit', to({ alpha: lit }, 160))];
/** On or off; and while the store has something for the player, its button calls. */
const switcherLooks = (isOn: boolean) => {
  const [x, lit, name] = isOn ? ([26, 1, 'On'] as const) : ([-26, 0, 'Off'] as const);
  const calls = forever(to({ scale: 1.12 }, 500), to({ scale: 1 }, 500));
  const rests = [on('openStoreBtn', to({ scale: 1 }))];
  return {
    [`SwitcherBgState${name}`]: [knob(x, lit), rests],
    [`SwitcherBgState${name}Idle`]: [knob(x, lit), rests],
    [`SwitcherBgState${name}Purchase`]: [knob(x, lit), rests],
    [`SwitcherBgState${name}PurchaseIdle`]: [knob(x, lit), on('openStoreBtn', calls)],
  };
};

const widget = container(
  { size: [132, 146] },
  card(castle, { edge: 'gold' }),
  button(
    'widgetBtn',
    {
      at: 'top left',
      x: 4,
      y: 4,
      size: [66, 62],
      state: 'up',
      states: { up: to({ scale: 1 }), down: [to({ scale: 0.9 }, 70), to({ scale: 1 }, 180, 'spring')] },
    },
    halo(84, castle.glow, { alpha: 0.5 }),
    sprite(crest, { size: [60, 60] }),
  ),
  container(
    { at: 'top', y: 66, size: [120, 14] },
    sprite('ui/progress-track', { size: full }),
    progress('betIndicator', 'ui/progress-gold', { size: full, margin: 2 }),
    container(
      {
        id: 'indicatorShine',
        size: full,
        state: 'Rest',
        states: { Rest: to({ alpha: 0 }), Shine: [to({ alpha: [0, 0.9] }, 160), to({ alpha: 0 }, 340)] },
      },
      sprite('ui/progress-green', { size: full, margin: 2 }),
    ),
  ),
  container(
    {
      id: 'switcher_bg_state',
      at: 'top',
      y: 4,
      size: [124, 114],
      state: 'SwitcherBgStateOff',
      states: [
        { ...switcherLooks(true), ...switcherLooks(false) },
        { WidgetPurchaseOn: visible('storeMark'), WidgetPurchaseOff: visible('storeMark', false) },
      ],
    },
    button(
      'openStoreBtn',
      { at: 'top right', size: [58, 62] },
      sprite(heroCoin, { at: 'top', size: [40, 40] }),
      text('', 'label-small', { id: 'balanceTxt', at: 'bottom', size: [60, 24], fontSize: 22 }),
      sprite('ui/icon-plus', { id: 'storeMark', at: 'top right', size: [20, 20], tint: '#7cff5a', hidden: true }),
      container(
        {
          id: 'splash',
          at: 'top',
          size: [40, 40],
          acceptTouch: false,
          state: 'Rest',
          states: {
            Rest: to({ alpha: 0 }),
            SplashAnim: [
              sound('GlimHeroes/Widget/coins'),
              to({ alpha: 1 }),
              par(to({ scale: [0.4, 1.8] }, 420), to({ alpha: 0 }, 420, 'in')),
            ],
          },
        },
        halo(70, '#ffe46a'),
      ),
    ),
    button(
      'switcherBtn',
      { at: 'bottom', size: [122, 34] },
      sprite('ui/field', { size: full }),
      container({ id: 'switchLit', alpha: 0 }, sprite('ui/progress-green', { size: full, margin: 4 })),
      container(
        { id: 'knob', size: [62, 32] },
        card(golden, { edge: 'gold' }),
        text('heroes_switch', 'label-small', { size: full, fontSize: 22 }),
      ),
    ),
  ),
  container(
    {
      id: 'timers',
      at: 'bottom',
      y: -9,
      size: [116, 19],
      state: 'timer_hours',
      states: {
        timer_days: [visible('daysTxt'), visible('hoursTxt', false)],
        timer_hours: [visible('daysTxt', false), visible('hoursTxt')],
      },
    },
    text('', 'label-small', { id: 'daysTxt', size: full, fontSize: 22 }),
    text('', 'label-small', { id: 'hoursTxt', size: full, fontSize: 22 }),
  ),
);

/** Two heroes before their castle, and what they have to say. */
const note = (title: string, words: SourceNode, ...buttons: SourceNode[]) =>
  container(
    { size: [700, 584], fit: 0.9, y: 24, states: arriving('ribbon', 'heroes', 'words', 'buttons') },
    themedFrame(castle, sprite('GlimHeroes/Intro/hall', { size: full, stretch: 'pan' }), rays(900, castle.glow, { y: -90, alpha: 0.35 })),
    container(
      { id: 'heroes', at: 'top', y: 70, size: [560, 270] },
      container({ at: 'left', x: 24, size: [250, 250], ...floating(7) }, sprite('Heroes/Indication/hero_0', { size: full })),
      container({ at: 'right', x: -24, size: [250, 250], ...floating(7, 3200, 0.5) }, sprite('Heroes/Indication/hero_1', { size: full })),
      glint(90, { y: -60 }, 2600),
    ),
    themedRibbon(castle, title, { at: 'top', y: -48, size: [600, 92] }),
    container({ id: 'words', at: 'bottom', y: -128, size: [620, 118] }, card(castle, { alpha: 0.9 }), words),
    row({ id: 'buttons', at: 'bottom', y: -30, size: ['own', 84], gap: 20 }, buttons),
    closeButton(),
  );

export default [
  scene('GlimHeroes/Widget/sceneGlimHeroesWidget@.object', widget),
  scene(
    'GlimHeroes/Intro/sceneIntroPopup@.object',
    note(
      'heroes_title',
      text('heroes_intro', 'body', { size: full, margin: [22, 12, 22, 14], wrap: true, fontSize: 26 }),
      captionButton('declineBtn', 'heroes_later', { size: [220, 76], colour: 'blue' }),
      captionButton('acceptBtn', 'heroes_accept', { size: [300, 84] }),
    ),
  ),
  scene(
    'GlimHeroes/Intro/sceneSeasonEnd@.object',
    note(
      'heroes_seasonOver',
      column(
        { size: full, margin: [22, 10, 22, 12], gap: 4 },
        text('heroes_seasonOverLine', 'body', { size: ['100%', 46], wrap: true, fontSize: 24 }),
        withIcon(heroCoin, 44, text('', 'amount', { id: 'keptTxt', fontSize: 34 })),
      ),
      captionButton('okBtn', 'heroes_ok', { size: [280, 84] }),
    ),
  ),
  scene(
    'GlimHeroes/FeatureWidget/sceneFeatureIcon.object',
    container({}, container({ id: 'symbolContainet', size: full }, sprite(crest, { size: full, stretch: 'fit' }))),
  ),
  scene(
    'GlimHeroes/FeatureWidget/sceneHint.object',
    tip(
      castle,
      { width: 330 },
      button(
        'hintBtn',
        { size: ['100%', 84] },
        row(
          { size: full, gap: 12 },
          holder('hintIcon', { size: [72, 72] }),
          text('', 'label', { id: 'hintTxt', size: ['100%', 80], wrap: true, fontSize: 25 }),
        ),
      ),
    ),
  ),
  scene(
    'GlimHeroes/GlimVevu/RaiseYourBetPanelV2/sceneVevuIcon.object',
    container(
      { size: [264, 56] },
      card(castle, { edge: 'gold' }),
      row(
        { size: full, margin: [10, 4, 12, 6], gap: 10 },
        container({ id: 'iconItem', size: [44, 44] }, sprite(heroCoin, { size: full })),
        text('heroes_raiseBet', 'caption', { size: ['100%', 44], wrap: true, align: 'left', fontSize: 22 }),
      ),
    ),
  ),
];

import {
  button,
  column,
  container,
  full,
  holder,
  looks,
  on,
  par,
  raise,
  row,
  scene,
  sound,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { themedFrame } from '../../../framework/look/arena.ts';
import { closeButton } from '../../../framework/look/buttons.ts';
import { priceButton, timerChip } from '../../../framework/look/controls.ts';
import { floating, glint, halo, spinner } from '../../../framework/look/parts.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { tick } from '../../../framework/look/tiles.ts';

/** A workbench: plans in chalk on blue, gifts half packed. */
const theme = { light: '#2a7ce0', dark: '#0c2868', accent: '#ff8a1c', glow: '#c8f0ff' };

const bench = container(
  { size: [1060, 580], y: 18, fit: 0.92, upright: { size: [650, 950], y: 14 } },
  container(
    {
      id: 'loading',
      states: { showLoadingInProgress: visible('wheel'), hideLoadingInProgress: visible('wheel', false) },
    },
    spinner({ id: 'wheel' }),
  ),
  container(
    {
      id: 'offer',
      size: full,
      state: 'hidden',
      states: {
        hidden: [visible('body', false), visible('btn_cancel', false)],
        showAnimated: [
          sound('popup-open'),
          visible('body'),
          par(to({ scale: [0.7, 1] }, 320, 'spring'), to({ alpha: [0, 1] }, 120)),
          wait(250),
          raise('NODE_EVENT_SHOW_CLOSE_BUTTON'),
          on('btn_cancel', to({ scale: [0, 1] }, 240, 'spring')),
        ],
      },
    },
    container(
      { id: 'body', size: full },
      themedFrame(theme, sprite('BuildYourOffer/plan', { size: full, stretch: 'pan', alpha: 0.55 })),
      container(
        { at: 'top', y: -50, size: [620, 96], upright: { size: [540, 90] } },
        sprite('BuildYourOffer/ruler', { size: full }),
        text('offers_title_build', 'title', { id: 'titleTxt', size: full, margin: [40, 8, 40, 22] }),
      ),
      container(
        { at: 'left', x: -54, y: -72, size: [340, 340], upright: { at: 'top', x: -130, y: 48, size: [290, 290] } },
        halo(420, theme.glow, { alpha: 0.6 }),
        sprite('BuildYourOffer/box', { size: full, stretch: 'fit', ...floating(6) }),
        glint(80, { x: 80, y: -90 }, 3000),
      ),
      timerChip({ at: 'bottom left', x: 44, y: -150, upright: { at: 'top right', x: -40, y: 90 } }),
      text('', 'title', {
        id: 'picksTxt',
        at: 'top',
        x: 150,
        y: 50,
        size: [620, 46],
        fontSize: 36,
        upright: { x: 150, y: 190, size: [262, 60] },
      }),
      container(
        { at: 'top right', x: -34, y: 108, size: [720, 328], upright: { at: 'top', x: 0, y: 352, size: [606, 304] } },
        column({
          id: 'itemsLayout',
          columns: 4,
          gap: 14,
          fit: 1,
          state: 'setTwoRows',
          states: { setOneRow: to({ scale: 1.1 }), setTwoRows: to({ scale: 1 }) },
        }),
      ),
      well(
        { at: 'bottom left', x: 30, y: -24, size: [600, 112], upright: { at: 'bottom', x: 0, y: -150, size: [590, 112] } },
        sprite('kit/card', { size: full, tint: theme.dark, alpha: 0.9 }), // the plan's signs would look like slots
        row({ id: 'slotsLayout', gap: 14, fit: 1 }),
      ),
      priceButton('btn_buy', { at: 'bottom right', x: -34, y: -34, size: [340, 92], upright: { at: 'bottom', x: 0, y: -36 } }),
      row({ id: 'lootBoxRegulationHolder', at: 'top left', x: -12, y: -12 }),
      row({ id: 'disclaimerRegulationHolder', at: 'bottom', y: 40, upright: { y: 48 } }),
    ),
    closeButton('btn_cancel'),
  ),
);

const kinds = {
  COINS: { ...theme, light: '#ffb83c', dark: '#c04c08' },
  GEMS: { ...theme, light: '#4cc8ff', dark: '#0c4cb0' },
  BOOSTER: { ...theme, light: '#ff6ab0', dark: '#90146c' },
  EXTRA: { ...theme, light: '#7ce05c', dark: '#146c3c' },
};
const item = container(
  {
    id: 'item',
    size: [164, 156],
    state: 'free',
    states: {
      free: [visible('chosen', false), to({ brightness: 1, saturation: 1, scale: 1 }, 160)],
      picked: [
        on('chosen', to({ visible: true }), to({ scale: [0.6, 1] }, 240, 'spring')),
        to({ brightness: 1, saturation: 1, scale: 0.95 }, 160),
      ],
      resting: [visible('chosen', false), to({ brightness: 0.6, saturation: 0.5, scale: 1 }, 200)],
    },
  },
  button(
    'itemBtn',
    { size: full },
    looks(
      { id: 'itemKind', size: full },
      Object.fromEntries(Object.entries(kinds).map(([kind, colours]) => [kind, card(colours, { edge: 'gold', size: full })])),
    ),
    holder('skuHolder', { at: 'top', y: 12, size: [92, 80] }),
    text('', 'label', { id: 'skuTxt', at: 'bottom', y: -7, size: ['90%', 56], fontSize: 25, wrap: true }),
    container({ id: 'chosen', at: 'top right', x: 10, y: -10, size: [52, 52], hidden: true }, tick(52)),
  ),
);
const slot = looks(
  { id: 'slot', size: [92, 92] },
  {
    empty: container({}, sprite('BuildYourOffer/slot', { size: full })),
    filled: container({}, card(golden, { edge: 'gold', size: full }), holder('slotHolder', { size: [74, 74] })),
  },
);

export default [
  scene('BuildYourOffer/sceneBuildYourOffer@.object', bench),
  scene('BuildYourOffer/sceneItem.object', item),
  scene('BuildYourOffer/sceneSlot.object', slot),
];

import { button, column, container, full, holder, list, type Look, on, par, scene, sprite, text, to } from '../../engine/scenes/source.ts';
import { captionButton, closeButton } from '../../framework/look/buttons.ts';
import { halo, sideBar } from '../../framework/look/parts.ts';
import { scrollBarScenes } from '../../framework/look/scroll-bar.ts';
import { card, themes } from '../../framework/look/theme.ts';

const face = (places: Record<'image' | 'words' | 'buy' | 'left', Look>) => [
  button(
    'itemTouch',
    { size: full },
    card(themes.ruby, { edge: 'gold' }),
    container(places.image, halo(160, '#ffe9a0'), holder('backgroundHolder')),
    container(
      places.words,
      text('', 'label', { id: 'itemTxt', size: full, wrap: true, fontSize: 24 }),
      column({ id: 'itemBenefits', fit: 1 }),
    ),
    text('', 'label-small', { id: 'availabilityTxt', tint: '#ffe46a', size: [110, 22], ...places.left }),
  ),
  captionButton('btnBuy', '', { textId: 'txtBuy', size: [132, 50], ...places.buy }),
  container({ id: 'couponBadge', at: 'top left', size: [44, 44] }, sprite('ui/burst-green', { size: full }), text('%', 'label-burst')),
];

const [rowLength, gap] = [116, 6];
const jumpFrom = (y: number) => [to({ alpha: 1, scale: 1 }), to({ y: [y, 0] }, 260)];

/** It comes when its item stands, and goes before it leaves. */
const badge = (isOn: boolean, ms = 0) => on('couponBadge', to({ scale: isOn ? 1 : 0 }, ms, 'spring'));

const tabItem = container(
  {
    id: 'item',
    size: ['100%', rowLength],
    states: {
      VISIBLE: [to({ alpha: 1, scale: 1, y: 0 }), badge(true)],
      APPEAR: [badge(false), par(to({ alpha: [0, 1] }, 160), to({ scale: [0.8, 1] }, 300, 'spring')), badge(true, 200)],
      JUMP_UP: jumpFrom(rowLength + gap),
      JUMP_DOWN: jumpFrom(-rowLength - gap),
      DISAPPEAR: [badge(false), to({ alpha: 0, scale: 0.8 }, 280, 'in')],
    },
  },
  face({
    image: { at: 'left', x: 14, size: [88, 88] },
    words: { at: 'top right', x: -12, y: 6, size: [264, 54] },
    buy: { at: 'bottom right', x: -10, y: -7 },
    left: { at: 'bottom', x: -22, y: -20 },
  }),
);

/** It is laid out at both edges of the screen by one rail, which is mirrored for the left one; the card is mirrored back. */
const sideBanner = container(
  { id: 'sideBanner', safe: true, states: { RIGHT: [], LEFT: [to({ scaleX: -1 }), on('bannerFace', to({ scaleX: -1 }))] } },
  container(
    {
      id: 'bannerPlace',
      at: 'right',
      x: -12,
      size: [230, 270],
      upright: { y: -384, size: [420, 200] },
      // In a machine it fits between the screen's edge and the reels, or above them when upright.
      states: { LOBBY: to({ x: 0, y: 0, scale: 1 }), GAME: to({ x: 22, y: -50, scale: 0.8 }) },
    },
    container(
      {
        id: 'bannerCard',
        alpha: 0,
        states: {
          show: [badge(false), to({ alpha: 1 }), to({ x: [280, 0] }, 420, 'spring'), badge(true, 200)],
          hide: [badge(false), to({ x: 280 }, 200, 'in')],
        },
      },
      container(
        { id: 'bannerFace' },
        halo(0, '#0a0220', { size: ['190%', '180%'], alpha: 0.85 }), // it lies on tiles as colourful as itself
        face({
          image: { at: 'top', y: 12, size: [104, 104], upright: { at: 'left', x: 24, y: -14, size: [116, 116] } },
          words: { y: 16, size: [204, 62], upright: { at: 'top right', x: -44, y: 22, size: [232, 80] } },
          buy: { at: 'bottom', y: -12, upright: { x: 66, y: -18, scale: 1.35 } },
          left: { at: 'bottom', y: -64, upright: { at: 'bottom left', x: 10, y: -16, scale: 1.35 } },
        }),
        closeButton('btnCloseBanner', { x: 8, y: -12, size: 44, upright: { scale: 1.35 } }),
      ),
    ),
  ),
);

export default [
  scene(
    'Tabs/MonetizationTab/sceneMonetizationTab.object',
    container(
      {},
      list('monetizationItems', { size: full, margin: [0, 0, 12, 0], gap, rowLength, snap: 'edge' }),
      sideBar('monetizationItems', { id: 'scrollBar', track: 'ui/progress-track' }),
      text('store_noOffers', 'body', { id: 'noItemsTxt', size: full, margin: 20, wrap: true, hidden: true }),
    ),
  ),
  scene('Tabs/MonetizationTab/sceneMonetizationTabItem.object', tabItem),
  ...scrollBarScenes('Tabs/MonetizationTab'),
  scene('SideBanner/sceneSideBanner.object', sideBanner),
];

import {
  button,
  type Child,
  clip,
  column,
  container,
  full,
  holder,
  list,
  type Look,
  on,
  par,
  scene,
  sprite,
  text,
  to,
} from '../../engine/scenes/source.ts';
import { captionButton, closeButton } from '../../framework/look/buttons.ts';
import { halo, rays, sideBar } from '../../framework/look/parts.ts';
import { scrollBarScenes } from '../../framework/look/scroll-bar.ts';
import { card, themes } from '../../framework/look/theme.ts';

const face = (places: Record<'image' | 'words' | 'buy' | 'left', Look>, ground?: Child) => [
  button(
    'itemTouch',
    { size: full },
    ground,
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
  face(
    {
      image: { at: 'left', x: 14, size: [88, 88] },
      words: { at: 'top right', x: -12, y: 6, size: [264, 54] },
      buy: { at: 'bottom right', x: -10, y: -7 },
      left: { at: 'bottom', x: -22, y: -20 },
    },
    card(themes.ruby, { edge: 'gold' }),
  ),
);

/**
 * It is laid out at both edges of the screen by one rail, which is mirrored for the left one; the face is mirrored back. In the lobby
 * it fills the room between the bars, and upright the upper end of it, so that it cuts off tiles as the edge of the screen does. In a
 * machine it stands beside the reels, or above them when upright, and below the jackpots.
 */
const sideBanner = container(
  { id: 'sideBanner', safe: true, states: { RIGHT: [], LEFT: [to({ scaleX: -1 }), on('bannerFace', to({ scaleX: -1 }))] } },
  holder('lobbyPlace', {
    at: 'top right',
    size: [284, '100%'], // a gap to the tiles
    margin: [0, 46, 0, 118],
    narrow: { size: [328, '100%'] }, // as wide as the missions
    upright: { at: 'top', margin: [0, 94, 0, 0], size: ['100%', 196] },
  }),
  holder('gamePlace', {
    at: 'top right',
    x: 14,
    y: 50,
    size: [268, 548], // down to below the tiles there: none peeks out
    scale: 0.75,
    narrow: { y: 98, size: [138, 470] }, // the reels leave less room at their sides
    upright: { at: 'top', x: 0, y: 252, size: [672, 196], scale: 0.76 },
  }),
  container(
    {
      id: 'bannerCard',
      alpha: 0,
      states: {
        show: [badge(false), to({ alpha: 1 }), to({ x: [760, 0] }, 420, 'spring'), badge(true, 200)],
        hide: [badge(false), to({ x: 760 }, 240, 'in')],
      },
    },
    // Beyond the edge of the screen, notch and all.
    card(
      themes.ruby,
      { edge: 'gold', margin: [0, 0, -160, 0], upright: { margin: [-60, 0, -60, 0] } },
      clip({ margin: 8 }, rays(1100, '#ff8a6c', { x: -80, y: -60, alpha: 0.4, upright: { x: -230, y: 0 } })),
    ),
    container(
      { id: 'bannerFace', x: 10, upright: { x: 0 } }, // in the middle of all that is seen, up to the edge of the screen
      face({
        image: {
          at: 'top',
          y: 100,
          size: [170, 170],
          narrow: { y: 142, size: ['56%', '22%'], scale: 1.5 },
          upright: { at: 'left', x: 0, y: 6, size: [150, 150] },
        },
        words: {
          y: 44,
          size: ['67%', 60],
          scale: 1.4,
          narrow: { y: 74, size: ['56%', 60] },
          upright: { x: -46, y: 10, size: [200, 60], scale: 1.3 },
        },
        buy: { at: 'bottom', y: -26, size: ['80%', 78], upright: { at: 'right', x: -38, y: 14, size: [191, 72] } },
        left: { at: 'bottom', y: -110, scale: 1.3, upright: { x: -46, y: -22 } },
      }),
      text('monetization_offer', 'title', {
        acceptTouch: false,
        at: 'top',
        x: -4,
        y: 14,
        size: ['66%', 76],
        wrap: true,
        fontSize: 34,
        narrow: { y: 50, size: ['66%', 66] }, // below the close button
        upright: { x: -46, y: 14, size: [300, 46] },
      }),
      closeButton('btnCloseBanner', { x: -6, y: 8, size: 44, upright: { x: 0, y: 6, scale: 1.2 } }),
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

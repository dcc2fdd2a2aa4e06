import { button, clip, container, full, holder, list, row, scene, sprite, text, to } from '../../engine/scenes/source.ts';
import { arena } from '../../framework/look/arena.ts';
import { captionButton, mark } from '../../framework/look/buttons.ts';
import { showingOnly, timerChip } from '../../framework/look/controls.ts';
import { badge, sideBar } from '../../framework/look/parts.ts';
import { card, themes, well } from '../../framework/look/theme.ts';

const center = arena(
  {
    theme: themes.jungle,
    title: 'coupons_title',
    hero: 'StoreCoupons/tickets',
    side: text('coupons_hint', 'label', { size: full, margin: 14, wrap: true, fontSize: 29 }),
    timer: false,
    info: false,
  },
  well(
    {},
    list('coupons', { size: full, margin: [12, 12, 21, 12], gap: 12, rowLength: 150, growsFew: 1.6 }),
    sideBar('coupons', { track: 'ui/progress-track', x: -3 }),
    text('coupons_none', 'label', { id: 'noCouponsTxt', size: ['80%', 120], wrap: true, hidden: true }),
  ),
);

const item = card(
  themes.candy,
  { id: 'coupon', edge: 'gold', size: full, minSize: [0, 150], states: showingOnly({ inactive: ['activateBtn'], active: ['activeMark'] }) },
  clip({ margin: 6 }, holder('couponBackground')),
  holder(
    'couponIcon',
    { at: 'left', x: 20, size: [104, 104], upright: { x: 8, size: [126, 126] } },
    sprite('StoreCoupons/tag', { size: full }),
  ),
  // Stays together in the middle of a high card.
  container(
    { size: ['100%', 150], upright: { size: ['100%', 166] } },
    text('', 'amount', { id: 'couponValueTxt', at: 'top left', x: 140, y: 17, size: [200, 66], fontSize: 58, align: 'left' }),
    text('', 'body', { id: 'couponTxt', size: full, margin: [142, 84, 216, 10], align: 'top left', wrap: true }),
    timerChip({ at: 'top right', x: -18, y: 14, size: [214, 46] }),
    captionButton('activateBtn', 'coupons_activate', { at: 'bottom right', x: -18, y: -14, size: [186, 66] }),
    row(
      { id: 'activeMark', at: 'bottom right', x: -34, y: -28, gap: 6 },
      mark('check', 36, { tint: '#b9f95a' }),
      text('store_active', 'label', { tint: '#d8ff9a' }),
    ),
  ),
);

const couponsButton = button(
  'couponsBtn',
  { size: [64, 64] },
  sprite('ui/round-purple', { size: full }),
  container(
    { id: 'couponsIndication', states: { noActive: to({ angle: 0, scale: 1 }), active: to({ angle: -14, scale: 1.15 }, 300, 'spring') } },
    sprite('StoreCoupons/ticket', { size: [46, 46] }),
  ),
  badge('couponsCount', '1', { at: 'top right', x: 6, y: -4, hidden: true }, 'green'),
  badge('couponsWaiting', '!', { at: 'top right', x: 6, y: -4, hidden: true }),
);

export default [
  scene('StoreCoupons/ArenaPopup/sceneCouponsArena@.object', center),
  scene('StoreCoupons/ArenaPopup/sceneCouponItem.object', item),
  scene('StoreCoupons/sceneCouponsButton.object', couponsButton),
];

import {
  button,
  column,
  container,
  forever,
  full,
  holder,
  row,
  scene,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../framework/look/arena.ts';
import { closeButton } from '../../framework/look/buttons.ts';
import { priceButton, timerChip } from '../../framework/look/controls.ts';
import { floating, glint, halo, rays } from '../../framework/look/parts.ts';
import { arriving } from '../../framework/look/popups.ts';
import { themes } from '../../framework/look/theme.ts';

const theme = { ...themes.ruby, accent: '#8a34e0' };
const heroPlace = { at: 'left', x: -70, y: -50, size: [520, 410], upright: { at: 'top', x: 0, y: 66, size: [436, 342] } } as const;

const aboveExtras = (y: number) => [to({ y }), visible('plusTxt')];

const offerPopup = container(
  {
    id: 'personalOffer',
    size: [980, 606],
    x: 10,
    y: 20,
    fit: 0.9,
    upright: { size: [620, 1090], x: 0 },
    states: arriving('ribbon', 'hero', 'content'),
  },
  themedFrame(theme, container(heroPlace, rays(1300, theme.glow, { alpha: 0.45 }), halo(640, theme.glow)), holder('customBackground')),
  container({ id: 'hero', ...heroPlace }, holder('offerHero', floating(8)), glint(96, { x: 90, y: -80 }, 2800)),
  column(
    { at: 'bottom left', x: 90, y: -40, gap: 8, upright: { at: 'top', x: 0, y: 410 } },
    timerChip(),
    text('', 'label', { id: 'limitTxt', size: [280, 32], tint: '#ffe46a' }),
  ),
  themedRibbon(theme, '', { at: 'top', y: -54, size: [600, 88], upright: { size: [500, 88] } }),
  container(
    { id: 'content', at: 'bottom right', x: -24, y: -24, size: [520, 526], upright: { at: 'bottom', x: 0, size: [540, 566] } },
    container(
      {
        id: 'benefitsLayout',
        at: 'top',
        size: ['100%', 156],
        states: { alone: to({ y: 66 }), withOneExtra: aboveExtras(34), withTwoExtras: aboveExtras(31), withExtras: aboveExtras(9) },
      },
      column({ id: 'mainBenefits', fit: 0.96 }),
      text('+', 'title', {
        id: 'plusTxt',
        at: 'bottom',
        y: 38,
        size: [60, 44],
        fontSize: 44,
        hidden: true,
        upright: { y: 46 },
      }),
    ),
    priceButton('buyBtn', { at: 'bottom', y: 6, size: [320, 88] }),
    container(
      { id: 'couponAppliedBadge', at: 'bottom left', x: -14, size: [104, 88], angle: -8, hidden: true },
      sprite('ui/burst-green', { size: [92, 92] }),
      text('offers_coupon', 'label-burst', { y: -8, size: [72, 24] }),
      text('', 'label-burst', { id: 'couponTimeTxt', y: 14, size: [68, 20] }),
    ),
    holder('extraBenefits', { at: 'bottom', y: -138, size: [420, 194], upright: { y: -142 } }),
  ),
  row({ id: 'lootBoxHolder', at: 'top left', x: -12, y: -12 }),
  closeButton(),
);

const dealButton = button(
  'dealBtn',
  { size: [92, 60] },
  container(
    { state: 'call', states: { call: forever(to({ scale: 1.08 }, 200), to({ scale: 1 }, 360, 'spring'), wait(4000)) } },
    sprite('ui/button-gold-small', { size: full }),
    text('offers_deal', 'button-gold', { at: 'top', y: 2, size: [76, 28], fontSize: 25 }),
    text('', 'caption-dark', { id: 'dealTimeTxt', at: 'top', y: 29, size: [74, 24], fontSize: 21 }),
  ),
);

export default [scene('PersonalOffers/scenePersonalOffer@.object', offerPopup), scene('DealButton/sceneDealButton.object', dealButton)];

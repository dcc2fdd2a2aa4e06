import { type Child, container, full, holder, type Look, on, row, type SourceNode, sprite, text, to } from '../../engine/scenes/source.ts';
import { captionButton, roundButton } from './buttons.ts';
import { priceButton } from './controls.ts';
import { glint, halo, rays, withIcon } from './parts.ts';
import { type Ground, present } from './popups.ts';

const wearing = (colour: string) => [
  on('saleBurst', to({ picture: `ui/burst-${colour}` })),
  to({ visible: true }),
  to({ scale: [0, 1] }, 360, 'spring'),
];

/** Tells by how much a sale or a coupon has raised an amount, in `txtPercent`. */
export const saleBadge = (size: number, look: Look = {}): SourceNode =>
  container(
    {
      id: 'saleBadge',
      size: [size, size],
      angle: 10,
      state: 'NONE',
      states: { NONE: to({ visible: false }), DISCOUNT: wearing('red'), COUPON: wearing('green'), DISCOUNT_AND_COUPON: wearing('gold') },
      ...look,
    },
    sprite('ui/burst-red', { id: 'saleBurst', size: full }),
    text('', 'label-burst', { id: 'txtPercent', size: full, margin: size * 0.02, fontSize: size * 0.34 }),
  );

/** Sells a bonus on the screen on which it is played, with `leaveSale` beside it. `line` is a key; `more` belongs to a single option. */
export const saleOnScreen = (line: string, ...more: Child[]): SourceNode =>
  container(
    {
      id: 'offer',
      hidden: true,
      states: { Show: [to({ visible: true }), to({ y: [80, 0], alpha: [0, 1] }, 320)], Hide: to({ visible: false }) },
    },
    row(
      { at: 'top', y: 6, size: ['own', 42], gap: 14, fit: 0.97, upright: { y: 0 } },
      text(line, 'label', { id: 'offerTxt', size: ['own', 38], fontSize: 28 }),
      captionButton('buyBtnSb', '', { colour: 'blue', size: [150, 44], textId: 'buyTxtSb', hidden: true }),
    ),
    holder('paymentOfferBoxHolder', { at: 'top', y: 46, size: [590, 350], upright: { size: [690, 340] } }),
    container(
      { id: 'singleOffer', hidden: true, at: 'top', y: 76, size: [420, 290] },
      text(line, 'title', { at: 'top', size: [480, 120], wrap: true, fontSize: 42 }),
      more,
      priceButton('buyBtn', { at: 'bottom', size: [330, 100] }),
    ),
  );

/** Is there only while the player may leave. */
export const leaveSale = roundButton('closeBtn', 'close', {
  colour: 'red',
  at: 'top right',
  x: -16,
  y: 14,
  size: 62,
  safe: true,
  hidden: true,
  states: { Up: to({ visible: true }), Empty: to({ visible: false }) },
});

/** Asks once more before a bonus is gone for good: its icon, what it could bring, and the price. The texts are keys. */
export const lastOffer = (ground: Ground, title: string, line: string, leave: string): SourceNode =>
  present(
    { size: [780, 470], title, ground },
    container(
      { at: 'left', x: 12, y: -36, size: [264, 264] },
      rays(430, '#fff0a0', { alpha: 0.7 }),
      halo(360, '#ffe25a'),
      holder('heroIcon', { size: full }),
      glint(80, { x: 90, y: -86 }, 2200),
    ),
    container(
      { at: 'right', x: -6, y: -38, size: [390, 250] },
      text(line, 'label', { at: 'top', size: ['100%', 90], wrap: true, fontSize: 29 }),
      container(
        { at: 'bottom', size: ['100%', 112] },
        sprite('ui/field', { size: full }),
        withIcon('ui/coin', 62, text('', 'amount', { id: 'maxWinTxt', size: ['own', 80], fontSize: 50 })),
      ),
    ),
    priceButton('buyBtn', { at: 'bottom right', x: -12, y: 6, size: [330, 92] }),
    captionButton('leaveBtn', leave, { colour: 'blue', at: 'bottom left', x: 8, y: 2, size: [260, 76] }),
  );

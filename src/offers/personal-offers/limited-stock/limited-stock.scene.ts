import { container, forever, full, holder, looks, row, scene, sprite, text, to, wait } from '../../../engine/scenes/source.ts';
import { themedFrame } from '../../../framework/look/arena.ts';
import { closeButton } from '../../../framework/look/buttons.ts';
import { priceButton, timerChip } from '../../../framework/look/controls.ts';
import { glint, halo } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { saleBadge } from '../../../framework/look/sale.ts';
import { card } from '../../../framework/look/theme.ts';

/** A stall on the harbour's market. */
const theme = { light: '#38b888', dark: '#0a4450', accent: '#ff8a1c', glow: '#fff4b0' };
const goods = { light: '#fff2d0', dark: '#f0b860', accent: '#ff3a58', glow: '#ffffff' };

const stall = container(
  { size: [940, 520], y: 44, fit: 0.9, upright: { size: [620, 900], y: 40 }, states: arriving('awning', 'hero', 'content') },
  themedFrame(theme, halo(900, theme.glow, { y: 40, alpha: 0.5 })),
  container(
    { id: 'awning', at: 'top', y: -84, size: ['108%', 176] },
    sprite('LimitedStockOffer/awning', { size: full }),
    container(
      { at: 'top', y: 22, size: [560, 88], upright: { size: [500, 80] } },
      sprite('LimitedStockOffer/sign', { size: full }),
      text('limitedStock_title', 'title', { id: 'titleTxt', size: full, margin: [36, 8, 36, 10] }),
    ),
  ),
  container(
    {
      id: 'hero',
      at: 'bottom left',
      x: -64,
      y: 26,
      size: [300, 300],
      narrow: { x: -34, size: [270, 270] },
      upright: { at: 'top', x: 0, y: 86, size: [270, 270] },
    },
    sprite('LimitedStockOffer/shelf', { at: 'bottom', y: 14, size: ['150%', 30], gone: true, upright: { gone: false } }),
    sprite('LimitedStockOffer/crate', { size: full, stretch: 'fit' }),
    glint(70, { x: 60, y: -80 }, 2600),
    looks(
      { id: 'stock', at: 'top right', x: 14, y: -34, size: [150, 150], angle: 8, upright: { x: 112, y: 10 } },
      {
        unlimited: container({}),
        left: container(
          { states: { call: forever(to({ scale: 1.07 }, 240), to({ scale: 1 }, 400, 'spring'), wait(2200)) }, state: 'call' },
          sprite('ui/burst-red', { size: full }),
          text('limitedStock_only', 'label-burst', { y: -38, size: [100, 24], fontSize: 22 }),
          text('', 'title', { id: 'leftTxt', y: 2, size: [90, 60], fontSize: 58 }),
          text('limitedStock_left', 'label-burst', { y: 40, size: [90, 22], fontSize: 20 }),
        ),
        soldOut: container(
          {},
          sprite('ui/burst-red', { size: full, saturation: 0.2 }),
          text('limitedStock_soldOut', 'label-burst', { size: [110, 60], wrap: true, fontSize: 27 }),
        ),
      },
    ),
  ),
  container(
    { id: 'content', at: 'bottom right', x: -30, y: -26, size: [660, 372], upright: { at: 'bottom', x: 0, y: -26, size: [560, 480] } },
    container(
      { at: 'top', size: ['100%', 220], upright: { size: ['100%', 274] } },
      row({ id: 'skusLayout', at: 'bottom', gap: 18, fit: 1 }),
    ),
    sprite('LimitedStockOffer/shelf', { at: 'top', y: 216, size: ['104%', 30], upright: { y: 270 } }),
    timerChip({ at: 'bottom left', y: -18, size: [230, 46], upright: { at: 'bottom', y: -104 } }),
    container(
      { at: 'bottom right', size: [330, 88], upright: { at: 'bottom' } },
      priceButton('buyBtn', { size: [330, 88] }),
      saleBadge(88, { at: 'top left', x: -36, y: -30 }),
    ),
  ),
  row({ id: 'lootBoxHolder', at: 'bottom right', x: 14, y: 14 }),
  closeButton('closeBtn', { x: 20, y: -8 }),
);

const sku = container(
  { id: 'sku', size: [190, 214] },
  card(
    goods,
    { edge: 'gold', size: full },
    halo(190, '#ffffff', { y: -20 }),
    holder('holder_sku', { at: 'top', y: 14, size: [130, 126] }),
    container(
      { at: 'bottom', y: -12, size: ['86%', 50] },
      sprite('ui/field', { size: full }),
      text('', 'number', { id: 'txt_number', size: full, margin: [12, 3, 12, 5], wrap: true }),
    ),
  ),
);

export default [scene('LimitedStockOffer/sceneLimitedStockOffer@.object', stall), scene('LimitedStockOffer/sceneSKU.object', sku)];

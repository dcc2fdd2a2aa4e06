import {
  button,
  clip,
  column,
  container,
  forever,
  full,
  holder,
  par,
  row,
  scene,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { priceButton } from '../../framework/look/controls.ts';
import { glint, halo, rays } from '../../framework/look/parts.ts';
import { card, golden, type Theme, themes } from '../../framework/look/theme.ts';

const sizes = { Small: [200, 330], Middle: [220, 360], Large: [250, 400] } as const;

const extra = (group: number) =>
  row(
    { id: `group${group}`, gap: 6 },
    text('+', 'label', { id: `plus${group}` }),
    holder(`extraSku${group}`, { size: [36, 36] }),
    text('', 'label-small', { id: `extraAmountTxt${group}`, size: [104, 30], align: 'left', fontSize: 24 }),
  );

const choosing = (isSelected: boolean) =>
  par(to({ scale: isSelected ? 1.04 : 0.96 }, 220, 'spring'), visible('selectedLook', isSelected), visible('unselectedLook', !isSelected));

const item = (theme: Theme, size: readonly [number, number]) =>
  container(
    { id: 'offerItem', at: 'bottom', size, states: { unselected: choosing(false), selected: choosing(true) } },
    button(
      'offerItemBtn',
      { size: full },
      card(theme, { id: 'unselectedLook' }, clip({ margin: 4 }, holder('unselectedBgHolder'))),
      card(
        golden,
        { id: 'selectedLook', edge: 'gold' },
        clip({ margin: 5 }, rays(600, '#ffffff', { y: -70, alpha: 0.4 }), holder('selectedBgHolder')),
        glint(70, { at: 'top right', x: 20, y: -20 }, 2400),
      ),
      column(
        { margin: [18, 10, 18, 104], size: full, collapseEmptyText: true },
        text('', 'label', { id: 'offerItemTxt', size: ['100%', 30] }),
        container({ size: ['100%', '100%'] }, halo(size[0], theme.glow), holder('mainSku', { size: full, margin: [0, 6, 0, 6] })),
        text('', 'label', { id: 'mainSkuTxt', size: ['100%', 42], fontSize: 34 }),
        [0, 1].map(extra),
      ),
    ),
    container(
      {
        at: 'bottom',
        y: -12,
        size: [size[0] - 28, 66],
        state: 'sweep',
        states: { sweep: forever(to({ brightness: 1.2 }, 240), to({ brightness: 1 }, 400), wait(2600)) },
      },
      priceButton('buyBtn', { size: [size[0] - 28, 66] }),
    ),
  );

export default [
  scene('PaymentOfferBox/scenePaymentOfferBox.object', row({ id: 'offerItems', gap: 12, fit: 0.96 })),
  ...Object.entries({ '': themes.royal, Pachinko: themes.candy }).flatMap(([skin, theme]) =>
    Object.entries(sizes).map(([name, size]) => scene(`PaymentOfferBox/scenePaymentOfferItem${name}${skin}.object`, item(theme, size))),
  ),
];

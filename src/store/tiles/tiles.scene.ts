import {
  button,
  clip,
  column,
  container,
  full,
  holder,
  type Look,
  on,
  par,
  row,
  scene,
  sprite,
  text,
  to,
  toggle,
  visible,
} from '../../engine/scenes/source.ts';
import { mark, roundButton } from '../../framework/look/buttons.ts';
import { crossedOut, showingOnly, timerChip } from '../../framework/look/controls.ts';
import { floating, glint, halo, rays } from '../../framework/look/parts.ts';
import { saleBadge } from '../../framework/look/sale.ts';

const grounds = {
  blue: ['#4aa8ff', '#1238a8'],
  purple: ['#bc6cff', '#4414a8'],
  pink: ['#ff6c9c', '#a00c58'],
  teal: ['#2cd8c0', '#08587c'],
  gold: ['#ffc838', '#c8480c'],
} as const;

type Places = Record<
  'tile' | 'icon' | 'title' | 'amount' | 'captions' | 'caption' | 'sale' | 'benefits' | 'buy' | 'wheel' | 'timer' | 'limit',
  Look
>;

/** Half of a column lying, half of a row upright, where tall phones have room for higher rows. */
const standard: Places = {
  tile: { size: ['100%', 268], minSize: [324, 268], narrow: { minSize: [296, 268] }, upright: { size: [324, '100%'] } },
  icon: { margin: [4, 104, 148, 6], size: full, upright: { margin: [4, 112, 60, 82] } },
  title: { gone: true },
  amount: { at: 'top', y: 27, size: [284, 44], narrow: { size: [268, 44] } },
  captions: { at: 'top', x: 4, y: 66, size: ['own', 36], flow: 'right', gap: 8, fit: 0.88 },
  caption: { size: ['own', 26] },
  sale: { at: 'top left', x: -4, y: 98, angle: -10, scale: 0.8 },
  benefits: { at: 'bottom right', x: -10, y: -84, size: [148, 68], upright: { at: 'bottom left', x: 10, y: -12, size: [146, 66] } },
  buy: { at: 'bottom right', x: -12, y: -12, size: [140, 66], upright: { size: [152, 66] } },
  wheel: { at: 'bottom left', x: -28, y: 8, upright: { at: 'top right', x: 0, y: -50 } },
  timer: { at: 'bottom left', x: 0, y: -4, scale: 0.72, upright: { y: -74 } },
  limit: { at: 'top right', x: -16, y: 96, size: [150, 20] },
};
const booster: Places = {
  ...standard,
  icon: {
    at: 'bottom left',
    x: 22,
    y: -52,
    size: [124, 124],
    narrow: { x: 14, size: [108, 108] },
    upright: { y: 0, margin: [0, 74, 0, 46], size: ['42%', '100%'] },
  },
  title: { at: 'top', y: 14, size: [284, 44], narrow: { size: [268, 44] } },
  amount: { at: 'top right', x: -16, y: 70, size: [150, 50] },
  captions: { at: 'top right', x: -14, y: 84, size: [156, 80] },
  caption: { size: full },
};
/** A whole column, or a whole row. */
const large: Places = {
  tile: {
    size: ['100%', 548],
    minSize: [324, 548],
    narrow: { minSize: [296, 548] },
    upright: { size: [660, '100%'], minSize: [660, 268] },
  },
  icon: { at: 'top', y: 66, size: [260, 190], upright: { at: 'left', x: 10, y: -4 } },
  title: { at: 'top', y: 18, size: [280, 46], upright: { x: 130, y: 12, size: [340, 44] } },
  amount: { at: 'top', y: 256, size: [290, 54], upright: { x: 130, y: 56 } },
  captions: { at: 'top', y: 306, size: ['own', 38], flow: 'right', gap: 14, fit: 0.92, upright: { x: 130, y: 106, fit: 0.5 } },
  caption: { size: ['own', 28] },
  sale: { at: 'top right', x: -12, y: 74, upright: { at: 'top left', x: 196, y: 22 } },
  benefits: { at: 'top', y: 350, size: [220, 60], upright: { at: 'bottom', x: 40, y: -20, size: [170, 64] } },
  buy: { at: 'bottom', y: -16, size: [250, 74], upright: { at: 'bottom right', x: -14, y: -14, size: [176, 72] } },
  wheel: { at: 'left', x: -50 },
  timer: { at: 'bottom', x: -32, y: -100, scale: 0.8, upright: { at: 'bottom left', x: 30, y: -14 } },
  limit: { at: 'top left', x: 18, y: 68, size: [110, 22], upright: { y: 16 } },
};
const small: Places = {
  ...large,
  tile: { size: [216, 548], upright: { size: [660, 136] } },
  icon: { at: 'top', y: 126, size: [184, 184], upright: { at: 'left', x: 18, y: 0, size: [116, 116] } },
  title: { at: 'top', y: 24, size: [180, 84], upright: { x: -40, y: 12, size: [280, 36] } },
  amount: { at: 'top', y: 336, size: [184, 54], upright: { x: -40, y: 48, size: [280, 50] } },
  captions: { at: 'top', y: 392, size: [180, 28], upright: { x: -40, y: 96 } },
  caption: { size: full },
  benefits: { gone: true },
  timer: { ...large.timer, x: 0 },
  buy: { at: 'bottom', y: -16, size: [184, 74], upright: { at: 'right', x: -18, y: 0 } },
};

const skin = (iconScale: number, hasBox: boolean) => [on('mainIconSkin', to({ scale: iconScale })), visible('benefitBox', hasBox)];
const skins = { WITHOUT_BENEFIT_BOX: skin(1.04, false), BENEFIT_BOX: skin(1, true), FEATURED: skin(1.1, true) };

const optionView = (name: string, places: Places) =>
  scene(
    `PaymentPageOption/scenePaymentPageOption${name}.object`,
    container(
      {
        id: 'tile',
        ...places.tile,
        state: 'show',
        states: { show: par(to({ scale: [0.9, 1] }, 240, 'spring'), to({ alpha: [0, 1] }, 120)) },
      },
      container(
        {
          id: 'availability',
          states: { enabled: to({ saturation: 1, brightness: 1 }), disabled: to({ saturation: 0.1, brightness: 0.75 }) },
        },
        container(
          {
            id: 'ground',
            states: Object.fromEntries(
              Object.entries(grounds).map(([state, [light, dark]]) => [
                state,
                [on('dark', to({ tint: dark })), on('light', to({ tint: light }))],
              ]),
            ),
          },
          sprite('kit/card', { id: 'dark', size: full }),
          sprite('kit/card-light', { id: 'light', size: full }),
        ),
        clip(
          { margin: 5 },
          container(places.icon, rays(760, '#ffffff', { alpha: 0.3, turnMs: 60_000 }), halo(300, '#fff0b0', { alpha: 0.55 })),
          holder('dynamicBg'),
        ),
        container(
          { id: 'tileKind', states: showingOnly({ option: ['optionLook'], inApp: ['inAppLook'] }) },
          clip({ id: 'inAppLook', margin: 5 }, holder('inAppContainer'), button('inAppCta', { size: full })),
          sprite('kit/card-edge', { size: full }),
          container(
            { id: 'optionLook', states: skins },
            container(
              { id: 'benefitLarge_0', ...places.icon },
              container({ id: 'mainIconBgAnim' }, halo(260, '#fffbd0', { blend: 'add', alpha: 0.5 })),
              container({ id: 'mainIconSkin' }, holder('mainIcon', floating(4))),
              glint(56, { at: 'top right', x: -26, y: 20 }, 3400),
            ),
            text('', 'title', { id: 'txtTitle', fontSize: 34, wrap: true, ...places.title }),
            container(
              { id: 'txtContainer', ...places.amount },
              button('touch_numbers', { size: full }, text('', 'amount', { id: 'txtAmount', size: full, fontSize: 45 })),
            ),
            container(
              places.captions,
              text('', 'label-small', { id: 'txtCaption', wrap: true, ...places.caption }),
              crossedOut(text('', 'label-small', { id: 'txtWas', fontSize: 32 }), { id: 'was', hidden: true, fit: 1 }),
            ),
            saleBadge(80, places.sale),
            text('', 'label-small', { id: 'txtLimit', tint: '#ffe46a', ...places.limit }),
            button(
              'btnBenefits',
              { hidden: true, ...places.benefits },
              sprite('kit/well', { id: 'benefitBox', size: full }),
              row({ id: 'benefitsRow', y: -5, gap: 4, fit: 0.86 }),
            ),
            container(
              places.buy,
              button(
                'btnBuy',
                { size: full },
                sprite('ui/button-green', { id: 'btnBuyBackground', size: full }),
                column(
                  { size: full, margin: [12, 0, 12, 7], gap: -12 },
                  crossedOut(text('', 'label-small', { id: 'txt_oldPrice', fontSize: 24 }), { id: 'oldPrice', y: -4, hidden: true }),
                  container(
                    { size: ['100%', 42] },
                    ['txtBuy', 'txtBuy_glimBucks'].map((id) => text('', 'button', { id, size: full, fontSize: 32 })),
                  ),
                ),
              ),
              holder('luckySpinHolder', { size: [46, 46], ...places.wheel }),
              toggle(
                'ckx_empty',
                { size: [46, 46], on: true, hidden: true, ...places.wheel },
                sprite('ui/wheel', { size: [46, 46], saturation: 0 }),
                container({}, sprite('ui/wheel', { size: full }), mark('check', 28)),
              ),
            ),
          ),
          roundButton('btnMuteOn', 'sound', { at: 'top right', x: -10, y: 10, size: 48, hidden: true }),
          roundButton('btnMuteOff', 'mute', { at: 'top right', x: -10, y: 10, size: 48, hidden: true }),
        ),
        timerChip(places.timer),
        container(
          { id: 'ribbonBadge', at: 'top', y: -14, size: [168, 34] },
          sprite('ui/badge-red', { size: full }),
          text('', 'label-small', { id: 'txtRibbon', size: full, margin: [16, 3, 16, 5], fontSize: 24 }),
        ),
      ),
    ),
  );

export default [optionView('Standard', standard), optionView('Large', large), optionView('Small', small), optionView('Booster', booster)];

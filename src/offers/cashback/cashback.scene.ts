import { button, column, container, full, looks, on, par, row, scene, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { showingOnly, tipArrow } from '../../framework/look/controls.ts';
import { halo } from '../../framework/look/parts.ts';
import { card, themes } from '../../framework/look/theme.ts';

/** Green as coins that come back. */
const theme = { ...themes.jungle, light: '#2fae62', dark: '#08443c' };
const shown = [to({ visible: true }), par(to({ scale: [0.7, 1] }, 220, 'spring'), to({ alpha: [0, 1] }, 120))];
const hidden = [to({ alpha: 0 }, 140, 'in'), to({ visible: false })];

const coinsOf = (id: string) =>
  row({ gap: 6, size: ['own', 34] }, sprite('ui/coin', { size: [28, 28] }), text('0', 'amount', { id, fontSize: 28 }));
const titleOf = (caption: string, id?: string) => text(caption, 'label', { ...(id && { id }), size: ['up to 208', 32], fontSize: 24 });
const cashbackIcon = (name: string) => sprite(`Cashback/${name}`, { size: full });

const panel = container(
  { id: 'cashbackPanel', size: [104, 112] },
  button(
    'cashbackBtn',
    { size: full },
    container(
      {
        id: 'balanceAnimation',
        at: 'top',
        size: [100, 96],
        state: 'none',
        states: {
          none: to({ scale: 1, angle: 0 }),
          showCashbackBalanceUpdatedAnimation: [to({ scale: 1.14 }, 120), to({ scale: 1 }, 300, 'spring')],
          showPaybackBalanceUpdatedAnimation: [
            to({ scale: 1.16, angle: -10 }, 120),
            to({ angle: 8 }, 120),
            to({ scale: 1, angle: 0 }, 300, 'spring'),
          ],
        },
      },
      looks(
        { id: 'cashbackIcon', size: full },
        {
          regular: looks(
            { id: 'regularIconContainer', size: full },
            { UNKNOWN: cashbackIcon('bronze'), BRONZE: cashbackIcon('bronze'), SILVER: cashbackIcon('silver'), GOLD: cashbackIcon('gold') },
          ),
          payback: looks(
            { id: 'paybackIconContainer', size: full },
            {
              ShowPaybackDeluxe: cashbackIcon('payback'),
              ShowPaybackDeluxeInactive: sprite('Cashback/payback', { size: full, saturation: 0.15, brightness: 0.75 }),
            },
          ),
          golden: container(
            {
              id: 'goldenBonusIconAnimations',
              size: full,
              state: 'ShowStatic',
              states: {
                ShowStatic: [on('shine', to({ alpha: 0 })), to({ scale: 1 })],
                ShowAnimation: [
                  on('shine', to({ alpha: 1 }, 160), wait(500), to({ alpha: 0 }, 400)),
                  to({ scale: 1.18 }, 160),
                  to({ scale: 1 }, 340, 'spring'),
                ],
              },
            },
            halo(170, '#ffe46a', { id: 'shine', alpha: 0 }),
            cashbackIcon('golden'),
          ),
        },
      ),
    ),
    container(
      {
        id: 'timerContainer',
        at: 'bottom',
        size: [100, 26],
        state: 'HideTimer',
        states: { ShowTimer: to({ visible: true }), HideTimer: to({ visible: false }) },
      },
      sprite('ui/field', { size: full }),
      text('', 'label-small', { id: 'timerTxt', size: full, margin: [6, 1, 6, 2] }),
    ),
  ),
);

const tooltip = container(
  {
    id: 'cashbackTooltip',
    size: [360, 'own'],
    state: 'Default',
    states: {
      Default: to({ visible: false }),
      ShowTooltip: shown,
      ShowTooltipPromo: shown,
      HideTooltip: hidden,
      HideTooltipPromo: hidden,
    },
  },
  button(
    'tooltipBtn',
    { size: ['100%', 'own'] },
    card(theme, { edge: 'gold' }),
    tipArrow(theme),
    column(
      { size: ['100%', 'own'], margin: [18, 14, 18, 16], gap: 6 },
      row({ id: 'regularLine', size: ['own', 34], gap: 8 }, titleOf('cashback_title'), coinsOf('cashbackAmountTxt')),
      row(
        { id: 'promoLine', size: ['own', 34], gap: 8 },
        row(
          {
            id: 'secondLineTitle',
            size: ['own', 32],
            state: 'payback',
            states: showingOnly({ payback: ['paybackTitle'], disabled: ['disabledTitle'], golden: ['goldenTitle'] }),
          },
          titleOf('cashback_payback', 'paybackTitle'),
          titleOf('cashback_disabled', 'disabledTitle'),
          titleOf('cashback_golden', 'goldenTitle'),
        ),
        coinsOf('secondLineCoinsAmountTxt'),
      ),
      text('', 'small', { id: 'messageTxt', size: ['100%', 54], wrap: true }),
    ),
  ),
);

export default [scene('Cashback/sceneCashbackPanel@.object', panel), scene('Cashback/sceneCashbackTooltip@.object', tooltip)];

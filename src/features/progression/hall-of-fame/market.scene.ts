import { button, container, full, holder, list, looks, scene, sprite, text, to } from '../../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { closeButton } from '../../../framework/look/buttons.ts';
import { timerChip } from '../../../framework/look/controls.ts';
import { field, halo, withIcon } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card, golden, seasonGround } from '../../../framework/look/theme.ts';
import { tick } from '../../../framework/look/tiles.ts';
import { marble, token, velvet } from './theme.ts';

const market = scene(
  'HallOfFame/Market/sceneMarket@.object',
  container(
    {
      size: [1100, 610],
      y: 20,
      fit: 0.95,
      narrow: { size: [900, 610], fit: 0.95 },
      upright: { size: [660, 650], fit: 0.95 },
      states: arriving('ribbon', 'marketContent'),
    },
    themedFrame(marble, seasonGround('bgHolder', {}, sprite('HallOfFame/stall', { size: full, stretch: 'pan', align: 'top' }))),
    container(
      { id: 'marketContent', margin: [18, 108, 18, 18], upright: { margin: [18, 132, 18, 24] } },
      list('rewards', { flow: 'right', columns: 2, size: full, gap: 10, rowLength: 252, upright: { flow: 'right', columns: 2, gap: 10 } }),
    ),
    timerChip({ at: 'top left', x: 26, y: 58, upright: { x: 26, y: 68 } }),
    field(
      { at: 'top right', x: -30, y: 58, size: [200, 46], upright: { x: -26, y: 68 } },
      withIcon(token, 40, text('0', 'amount', { id: 'balanceTxt', fontSize: 32 })),
    ),
    // Over the ribbon of the hall, in which it opens.
    themedRibbon(marble, 'hallOfFame_market', {
      at: 'top',
      x: 150,
      y: -48,
      size: [650, 92],
      narrow: { x: 110, size: [530, 92] },
      upright: { x: 0, y: -44, size: [480, 88] },
    }),
    closeButton(),
  ),
);

const shown = (id: string) => ({ id, state: 'Default', states: { Default: to({ visible: false }), Show: to({ visible: true }) } });

const reward = scene(
  'HallOfFame/Market/sceneRewardView.object',
  container(
    { size: [252, 224] },
    card(velvet, { edge: 'gold' }),
    container(shown('timeLimitedEffect'), card(golden, { edge: 'gold' })),
    halo(190, velvet.glow, { at: 'top', y: -8, alpha: 0.6 }),
    holder('skuIconHolder', { at: 'top', y: 36, size: [104, 74] }),
    text('', 'label', { id: 'skuTxt', at: 'top', y: 108, size: [232, 34], fontSize: 25 }),
    looks(
      { id: 'counterStates', at: 'top left', x: 8, y: 8, size: [62, 32] },
      { Default: container({}), Limited: card(marble), TimeLimited: card(velvet) },
    ),
    text('', 'label-small', { id: 'counterTxt', at: 'top left', x: 8, y: 8, size: [62, 32] }),
    text('∞', 'label-small', { id: 'unlimitedIcon', at: 'top left', x: 8, y: 8, size: [62, 32], fontSize: 24 }),
    container(
      { ...shown('rewardTimer'), at: 'top right', x: -8, y: 8, size: [98, 32] },
      sprite('ui/field', { size: full }),
      text('', 'label-small', { id: 'rewardTimerTxt', size: full, margin: [8, 2, 8, 3] }),
    ),
    looks(
      { id: 'checkBtnContainer', at: 'bottom', y: -12, size: [206, 62] },
      {
        BtnPurchase: button(
          'purchaseBtn',
          { size: full },
          looks(
            { id: 'purchaseBtnStates' },
            {
              Diss: sprite('ui/button-blue', { size: full, saturation: 0.2, brightness: 0.8 }),
              Up: sprite('ui/button-green', { size: full }),
            },
          ),
          withIcon(token, 38, text('0', 'label', { id: 'priceTxt', fontSize: 31 }), { y: -3 }),
        ),
        Check: tick(56),
      },
    ),
    container(
      { ...shown('limitTooltip'), at: 'bottom', y: -78, size: [236, 62] },
      card(marble, { edge: 'gold' }),
      text('hallOfFame_notEnough', 'label-small', { size: full, margin: 10, wrap: true }),
    ),
  ),
);

export default [market, reward];

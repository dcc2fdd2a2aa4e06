import { button, container, full, holder, on, par, raise, scene, sprite, text, to, wait } from '../../../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../../../framework/look/arena.ts';
import { closeButton } from '../../../../framework/look/buttons.ts';
import { showingOnly } from '../../../../framework/look/controls.ts';
import { halo, withIcon } from '../../../../framework/look/parts.ts';
import { arriving } from '../../../../framework/look/popups.ts';
import { card, golden, well } from '../../../../framework/look/theme.ts';
import { tick } from '../../../../framework/look/tiles.ts';
import { way } from '../bar/bar.scene.ts';
import { barWidths, powerful, stadium } from '../theme.ts';

/** The awning rolls down over the stall, then the goods come. */
const market = container(
  {
    id: '_dashMarket',
    states: {
      opening: [
        on('awning', par(to({ alpha: [0, 1] }, 200), to({ scaleY: [0, 1] }, 700, 'spring'))),
        raise('showInnerMarket'),
        wait(200),
        raise('showSku'),
      ],
      opened: [on('awning', to({ alpha: 1, scaleY: 1 })), raise('showInnerMarket'), raise('showSku')],
      closing: raise('hideSku'),
    },
  },
  container(
    { id: 'innerMarket', hidden: true, margin: [34, 84, 34, 30] },
    well({ size: full }),
    container({
      id: 'shelves',
      hidden: true,
      flow: 'down',
      columns: 3,
      gap: 14,
      size: ['own', 'own'],
      fit: 0.96,
      upright: { columns: 2, scale: 1.18 },
    }),
  ),
  sprite('Dashes/awning', { id: 'awning', at: 'top', y: 12, size: ['97%', 78], pivot: 'top' }),
);

const shelf = container(
  { id: 'shelf', size: [216, 186], state: 'open', states: showingOnly({ open: ['buyBtn'], dear: ['buyBtn', 'dear'], sold: ['sold'] }) },
  card(powerful, { edge: 'gold' }),
  halo(150, powerful.glow, { at: 'top', alpha: 0.6 }),
  holder('rewardIcon', { at: 'top', y: 12, size: [86, 80] }),
  text('', 'label-small', { id: 'rewardTxt', at: 'top', y: 94, size: ['90%', 30], fontSize: 24 }),
  button(
    'buyBtn',
    { at: 'bottom', y: -10, size: [130, 50] },
    sprite('ui/button-gold-small', { size: full }),
    withIcon('Dashes/token', 34, text('', 'button-gold', { id: 'costTxt', fontSize: 27 }), { size: ['own', 40] }),
  ),
  sprite('ui/lock', { id: 'dear', at: 'top right', x: 8, y: -8, size: [42, 42] }),
  tick(52, { id: 'sold', at: 'bottom', y: -8 }),
);

const item = container(
  { size: [barWidths.market, 424] },
  way(stadium),
  button(
    'marketBtn',
    { size: [176, 400] },
    card(golden, { edge: 'gold' }),
    sprite('Dashes/market', { at: 'top', y: 34, size: [140, 140] }),
    text('dashes_market', 'label', { at: 'top', y: 190, size: ['90%', 70], wrap: true, fontSize: 30 }),
    withIcon('Dashes/token', 44, text('', 'label', { id: 'tokensTxt', fontSize: 32 }), {
      id: 'tokens',
      at: 'bottom',
      y: -40,
      size: ['own', 50],
    }),
    sprite('ui/lock', { id: 'marketLock', at: 'bottom', y: -34, size: [64, 64] }),
  ),
);

export default [
  scene(
    'DashesFacelift/DashMarket/sceneDashMarket@.object',
    container(
      { size: [820, 600], fit: 0.94, upright: { size: [620, 860] }, states: arriving('ribbon') },
      themedFrame(stadium),
      market,
      themedRibbon(stadium, 'dashes_market', { at: 'top', y: -50, size: [520, 88] }),
      container(
        { at: 'bottom', y: 26, size: [190, 58] },
        card(golden, { edge: 'gold' }),
        withIcon('Dashes/token', 42, text('', 'label', { id: 'tokensTxt', fontSize: 32 }), { size: ['own', 46] }),
      ),
      closeButton(),
    ),
  ),
  scene('DashesFacelift/DashMarket/sceneDashMarketShelf.object', shelf),
  scene('DashesFacelift/DashMarket/sceneDashMarketItem.object', item),
];

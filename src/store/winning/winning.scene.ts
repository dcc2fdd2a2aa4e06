import { column, container, full, holder, looks, row, scene, type SourceNode, sprite, text } from '../../engine/scenes/source.ts';
import { themedRibbon } from '../../framework/look/arena.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { showingOnly } from '../../framework/look/controls.ts';
import { confetti } from '../../framework/look/particles.ts';
import { floating, glint, progressBar, withIcon } from '../../framework/look/parts.ts';
import { onStage, stage } from '../../framework/look/popups.ts';
import { themes } from '../../framework/look/theme.ts';
import { rewardTile } from '../../framework/look/tiles.ts';

const part = (name: string, root: SourceNode) => scene(`FeatureToolkit/WinningScreen/scene${name}.object`, root);
const own = ['own', 'own'] as const;

const prizes = column(
  { id: 'layout', size: [1100, 'own'], gap: 28, fit: 1, narrow: { size: [890, 'own'] }, upright: { size: [690, 'own'], gap: 22 } },
  column(
    { size: own },
    text('', 'label', { id: 'subTitleTxt', size: [760, 'own'], wrap: true, fontSize: 32, upright: { size: [660, 'own'] } }),
  ),
  // Lying, the items stand beside the treasure, so that it can be large.
  row(
    { id: 'treasure', size: own, gap: 32, fit: 1, upright: { size: ['100%', 'own'], flow: 'down', gap: 22 } },
    holder('customView', { size: own }),
    column(
      { id: 'mainSku', size: own },
      container(
        { size: [316, 243], upright: { size: [600, 460] }, ...floating(6) },
        holder('mainSkuIcon', {}, sprite('ui/coins-6', { size: full, stretch: 'fit' })),
        glint(90, { x: 120, y: -100 }, 2400),
      ),
      text('', 'amount', { id: 'mainSkuTxt', fontSize: 60 }),
    ),
    column({ id: 'skuRows', size: own, gap: 16, upright: { size: ['100%', 'own'] } }),
  ),
  withIcon('ui/coin', 72, text('', 'amount', { id: 'coinsTxt', fontSize: 80 }), {
    id: 'coinsRow',
    fit: 1,
    upright: { scale: 1.3, fit: 0.74 },
  }),
);

const buttons = container(
  { at: 'bottom', size: ['100%', 164], upright: { size: ['100%', 196] } },
  container(
    { id: 'btnDecriptionStates', states: showingOnly({ HideDecription: [], ShowDecription: ['btnDecriptionTxt'] }) },
    text('', 'label', { id: 'btnDecriptionTxt', at: 'top', size: [640, 32], fontSize: 25 }),
  ),
  row(
    { at: 'bottom', y: -30, gap: 24, upright: { scale: 1.3, fit: 0.73 } },
    captionButton('closeBtn', 'winning_later', { colour: 'blue', textId: 'closeBtnTxt', size: [220, 72] }),
    container(
      { id: 'progressBtnStates', size: [340, 90], states: showingOnly({ HideProgress: [], ShowProgress: ['countdown'] }) },
      captionButton('okBtn', 'winning_collect', { textId: 'okBtnTxt', size: [340, 90] }),
      container({ id: 'countdown', at: 'bottom', y: 28, size: [200, 16] }, progressBar('collectProgress', { size: full, colour: 'gold' })),
    ),
  ),
);

const popup = container(
  { states: onStage('head', 'layout') },
  looks({ id: 'bgStates' }, { Regular: stage('blue'), Premium: stage('red') }),
  confetti(), // behind what can be read
  container(
    { safe: true, upright: { margin: [0, 150, 0, 150] } },
    container({ id: 'head', at: 'top', size: [660, 104] }, themedRibbon(themes.house, 'winning_title', { at: 'top', size: [640, 88] })),
    container({ margin: [0, 116, 0, 164], upright: { margin: [0, 112, 0, 204] } }, prizes),
    buttons,
  ),
);

export default [
  part('WinningPopup@', popup),
  part('ImageHolder', container({ id: 'imageItem', size: [620, 104] }, holder('imageHolder'))),
  part(
    'SKUsHolder',
    container({ id: 'skuHolder', size: own, upright: { size: ['100%', 206] } }, row({ id: 'skuHolderLayout', gap: 18, fit: 1 })),
  ),
  part('Sku', rewardTile(themes.house, { size: [156, 180], letters: 38, upright: { size: [158, 206] } })),
];

import { column, container, full, holder, scene, sprite, text } from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';
import { timerChip } from '../../framework/look/controls.ts';
import { floating, halo } from '../../framework/look/parts.ts';
import { card, themes, well } from '../../framework/look/theme.ts';
import { milestone, track } from '../../framework/look/tiles.ts';

export default [
  scene(
    'PurchaseBar/scenePreviewPanel.object',
    well(
      {},
      column(
        { at: 'left', x: 16, gap: 8 },
        text('purchaseBar_title', 'title', { size: [190, 38], fontSize: 30 }),
        text('', 'body', { id: 'progressTxt', size: [190, 56], wrap: true }),
        timerChip({ size: [186, 42] }),
      ),
      container({ margin: [214, 0, 0, 0] }, track()),
      roundButton('btnClosePanel', 'close', { at: 'top right', x: 8, y: -8, size: 40 }),
    ),
  ),
  scene(
    'PurchaseBar/scenePreview.object',
    container(
      { size: [720, 484], upright: { size: [688, 196] } },
      card(themes.house, { edge: 'gold', size: full, upright: { gone: true } }),
      halo(330, themes.house.glow, { at: 'top', y: 0, upright: { gone: true } }),
      sprite('ui/bag', { at: 'top', y: 34, size: [200, 200], ...floating(5, 1700), upright: { gone: true } }),
      holder('barHolder', { at: 'bottom', y: -16, size: [688, 196], upright: { y: 0 } }),
    ),
  ),
  scene('PurchaseBar/sceneMilestone.object', milestone(themes.house)),
];

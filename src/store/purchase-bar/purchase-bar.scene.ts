import { column, container, scene, text } from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';
import { timerChip } from '../../framework/look/controls.ts';
import { themes, well } from '../../framework/look/theme.ts';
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
  scene('PurchaseBar/sceneMilestone.object', milestone(themes.house)),
];

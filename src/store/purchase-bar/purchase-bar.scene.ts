/*
 * Lays out the purchase bar as a list of named scenes: two panels with a milestone track, a larger
 * preview, and a single milestone. Both panels set title, progress and timer beside the track, and
 * the preview keeps an empty holder for a bar. Values under `upright` replace the ones next to
 * them when the layout is upright.
 */
import { clip, column, container, full, fullAt, holder, scene, sprite, text } from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';
import { timerChip } from '../../framework/look/controls.ts';
import { floating, halo, rays } from '../../framework/look/parts.ts';
import { card, themes, well } from '../../framework/look/theme.ts';
import { milestone, track } from '../../framework/look/tiles.ts';

/**
 * The offsets depend on each other. In the panels the texts start at 16 and are 190 wide, so they
 * end at 206, just before the track's margin of 214. The upright full panel puts them in a row
 * above the track instead: 10 plus the tallest, 56, stays within the top margin of 74. In the
 * preview, the art ends at 260 and the holder begins at 484 - 16 - 196 = 272.
 */
export default [
  scene(
    'PurchaseBar/scenePreviewPanel.object',
    well(
      {},
      column(
        { at: 'left', x: 16, gap: 8, upright: { x: 12, scale: 0.82 } },
        text('purchaseBar_title', 'title', { size: [190, 38], fontSize: 30 }),
        text('', 'body', { id: 'progressTxt', size: [190, 56], wrap: true }),
        timerChip({ size: [186, 42] }),
      ),
      container({ margin: [214, 0, 0, 0], upright: { margin: [174, 0, 0, 0] } }, track()),
    ),
  ),
  scene(
    'PurchaseBar/scenePanel.object',
    well(
      {},
      column(
        { at: 'left', x: 16, size: ['own', 'own'], gap: 8, upright: { at: 'top', x: -14, y: 10, flow: 'right', gap: 10 } },
        text('purchaseBar_title', 'title', { size: [190, 38], fontSize: 30, upright: { size: [164, 38] } }),
        text('', 'body', { id: 'progressTxt', size: [190, 56], wrap: true }),
        timerChip({ size: [186, 42], upright: { size: [174, 42] } }),
      ),
      container(
        { margin: [214, 0, 34, 0], upright: { margin: [0, 74, 0, 0] } },
        container({ upright: fullAt(1.15) }, track({ size: full })),
      ),
      roundButton('btnClosePanel', 'close', { at: 'top right', x: 8, y: -8, size: 40 }),
    ),
  ),
  scene(
    'PurchaseBar/scenePreview.object',
    container(
      { size: [720, 484], upright: { size: [688, 196] } },
      card(themes.house, { edge: 'gold', size: full, upright: { gone: true } }),
      clip(
        { margin: 8, upright: { gone: true } },
        rays(1100, themes.house.glow, { y: -90, alpha: 0.4 }),
        halo(520, themes.house.glow, { y: -90 }),
      ),
      container(
        { at: 'top', y: 24, size: [660, 236], upright: { gone: true } },
        sprite('ui/gem', { at: 'bottom left', x: 40, size: [180, 180], stretch: 'fit' }),
        sprite('ui/coins-5', { at: 'bottom right', x: -10, size: [240, 190], stretch: 'fit' }),
        sprite('ui/bag', { size: [226, 226], ...floating(5, 1700) }),
      ),
      holder('barHolder', { at: 'bottom', y: -16, size: [688, 196], upright: { y: 0 } }),
    ),
  ),
  scene('PurchaseBar/sceneMilestone.object', milestone(themes.house, { upright: { size: [118, 184] } })),
];

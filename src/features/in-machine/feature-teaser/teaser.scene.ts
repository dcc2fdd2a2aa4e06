/*
 * Lays out the teaser's toast: a tilted picture, a title above a line of text, and a floating lock
 * at the right.
 */
import { holder, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { floating } from '../../../framework/look/parts.ts';
import { themes } from '../../../framework/look/theme.ts';
import { toast, toastCard } from '../../../framework/look/toast.ts';

/**
 * Picture, title and line are empty here and are filled by their ids when the toast is shown.
 */
export default scene(
  'FeatureTeaser/sceneTeaser.object',
  toast(
    toastCard(themes.night, holder('image', { size: [108, 108], angle: -8 })),
    text('', 'amount', { id: 'titleTxt', at: 'left', x: 122, y: -17, size: [340, 38], fontSize: 32, align: 'left' }),
    text('', 'caption', { id: 'lineTxt', at: 'left', x: 122, y: 19, size: [340, 28], fontSize: 22, align: 'left' }),
    sprite('ui/lock', { at: 'right', x: -18, size: [68, 68], stretch: 'fit', ...floating(4) }),
  ),
);

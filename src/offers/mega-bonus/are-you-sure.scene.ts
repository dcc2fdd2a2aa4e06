import { container, full, holder, scene, sprite, text } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { priceButton } from '../../framework/look/controls.ts';
import { glint, halo, rays, withIcon } from '../../framework/look/parts.ts';
import { present } from '../../framework/look/popups.ts';

export default scene(
  'MegaBonus/AreYouSure/scenePopup@.object',
  present(
    { size: [780, 470], title: 'golden_sure_title', ground: 'pink' },
    container(
      { at: 'left', x: 2, y: -16, size: [290, 290] },
      rays(430, '#fff0a0', { alpha: 0.7 }),
      halo(360, '#ffe25a'),
      holder('heroIcon', { size: full }),
      glint(80, { x: 90, y: -86 }, 2200),
    ),
    container(
      { at: 'right', x: -6, y: -24, size: [390, 250] },
      text('golden_sure_line', 'label', { at: 'top', size: ['100%', 90], wrap: true, fontSize: 29 }),
      container(
        { at: 'bottom', size: ['100%', 112] },
        sprite('ui/field', { size: full }),
        withIcon('ui/coin', 62, text('', 'amount', { id: 'maxWinTxt', size: ['own', 80], fontSize: 50 })),
      ),
    ),
    priceButton('buyBtn', { at: 'bottom right', x: -12, y: 6, size: [330, 92] }),
    captionButton('leaveBtn', 'golden_sure_leave', {
      colour: 'blue',
      at: 'bottom left',
      x: 8,
      y: 2,
      size: [260, 76],
    }),
  ),
);

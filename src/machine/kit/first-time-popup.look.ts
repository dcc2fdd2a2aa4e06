import { looks, sprite, text } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import type { KitLook } from '../look/kit.ts';
import { present } from '../look/popups.ts';

export const firstTimePopup: KitLook<'firstTimePopup'> = ({ scene, pages }, theme) => ({
  scenes: {
    [scene]: present(
      theme,
      'machine_how_it_works',
      captionButton('btn_backToGame', 'popups_btnName_Ok', { at: 'bottom', y: 34, size: [280, 84] }),
      sprite(`symbols/${theme}-1`, { y: -110, scale: 1.3 }),
      looks(
        { id: 'pages' },
        Object.fromEntries(
          pages.map((page, i) => [`dialog_${i}`, text(page, 'body', { y: 50, size: [540, 150], wrap: true, fontSize: 36 })]),
        ),
      ),
    ),
  },
});

import { row, scene, sprite, text, full } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { message } from '../../framework/look/popups.ts';
import { card, type Theme } from '../../framework/look/theme.ts';
import { picture } from '../map.look.ts';

/** How a map is played, in three pictures. */
export const info = (folder: string, theme: Theme, title: string, steps: readonly (readonly [icon: string, words: string])[]) =>
  scene(
    `ProgressMapsModule/${folder}/scene_info.object`,
    message(
      { size: [1000, 560], title, close: 'closeBtn', ground: 'blue', upright: { size: [650, 900] } },
      row(
        { size: full, gap: 14, margin: [0, 16, 0, 0], upright: { size: full, flow: 'down' } },
        steps.map(([icon, words]) =>
          card(
            theme,
            { size: ['33%', '100%'], upright: { size: ['100%', '33%'] } },
            halo(190, '#ffffff', { at: 'top', y: 10, alpha: 0.4, upright: { at: 'left', x: -5, y: 0 } }),
            sprite(picture(icon), { at: 'top', y: 26, size: [140, 140], upright: { at: 'left', x: 20, y: 0 } }),
            text(words, 'body', {
              at: 'bottom',
              y: -14,
              size: [280, 220],
              wrap: true,
              fontSize: 27,
              upright: { at: 'right', x: -16, y: 0, size: [330, 160], scale: 1.22 },
            }),
          ),
        ),
      ),
    ),
  );

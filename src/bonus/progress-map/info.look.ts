import { row, scene, sprite, text, full } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { message } from '../../framework/look/popups.ts';
import { card, type Theme } from '../../framework/look/theme.ts';
import { picture } from '../map.look.ts';

/** How a map is played, in three pictures. */
export const info = (folder: string, theme: Theme, steps: readonly (readonly [icon: string, words: string])[]) =>
  scene(
    `ProgressMapsModule/${folder}/scene_info.object`,
    message(
      { size: [1000, 560], title: 'bonus_help', close: 'closeBtn', ground: 'blue', upright: { size: [650, 900] } },
      row(
        { size: full, gap: 14, margin: [0, 16, 0, 0], upright: { size: full, flow: 'down' } },
        steps.map(([icon, words]) =>
          card(
            theme,
            { size: ['33%', '100%'], upright: { size: ['100%', '33%'] } },
            halo(250, '#ffffff', { at: 'top', y: 0, alpha: 0.4, upright: { at: 'left', x: -24, y: 0 } }),
            sprite(picture(icon), { at: 'top', y: 22, size: [190, 190], upright: { at: 'left', x: 10, y: 0, size: [150, 150] } }),
            text(words, 'body', {
              at: 'bottom',
              y: -14,
              size: [256, 200],
              wrap: true,
              fontSize: 28,
              upright: { at: 'right', x: -16, y: 0, size: [330, 160], scale: 1.22 },
            }),
          ),
        ),
      ),
    ),
  );

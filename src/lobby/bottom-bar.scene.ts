import { column, container, forever, full, looks, row, scene, sprite, text, to } from '../engine/scenes/source.ts';
import { captionButton } from '../framework/look/buttons.ts';
import { field, glint, halo } from '../framework/look/parts.ts';

/** The lower bar: the timed bonus on its hill, and the icons of features on both sides. */
export default scene(
  'BottomBar2023/scenePanel@.object',
  container(
    { at: 'bottom', size: ['100%', 116] },
    sprite('lobby/bar', { id: 'ground', at: 'bottom', size: ['100%', 84] }),
    row({ id: 'leftLayout', at: 'bottom left', x: 28, y: -6, gap: 28, size: ['own', 92], safe: true }),
    row({ id: 'rightLayout', at: 'bottom right', x: -28, y: -6, gap: 28, size: ['own', 92], safe: true }),
    container(
      { at: 'bottom', size: [440, 116] },
      sprite('lobby/hill', { size: full }),
      looks(
        { id: 'bonus', size: full },
        {
          TIMER: row(
            { gap: 12, size: ['own', 'own'], y: 8 },
            sprite('ui/chest', { size: [76, 76] }),
            column(
              { gap: 2, size: [190, 'own'] },
              text('', 'caption', { id: 'nextTxt', size: ['100%', 22] }),
              field({ size: ['100%', 42] }, text('', 'number', { id: 'timerTxt', size: full, margin: [12, 2, 12, 4], fontSize: 28 })),
            ),
          ),
          READY: row(
            { gap: 8, size: ['own', 'own'], y: 6 },
            container({ size: [84, 84] }, halo(150, '#ffe46a', { alpha: 0.6 }), sprite('ui/chest-open', { id: 'bonusIcon', size: full })),
            container(
              {
                size: [220, 80],
                states: { breathe: forever(to({ scale: 1.03 }, 1200, 'linear'), to({ scale: 1 }, 1200, 'linear')) },
                state: 'breathe',
              },
              captionButton('collectBtn', '', {
                colour: 'gold',
                textId: 'collectTxt',
                size: full,
                fontSize: 34,
                below: text('', 'caption', { id: 'bonusTxt', size: ['100%', 20] }),
              }),
              glint(50, { at: 'top right', x: -6, y: 2 }),
            ),
          ),
        },
      ),
    ),
  ),
);

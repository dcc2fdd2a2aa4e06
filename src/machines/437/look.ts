import { container, looks, on, par, repeat, sound, sprite, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flyingIcon } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look } from '../../machine/look/parts.ts';

const faces = [1, 2, 3, 4, 5, 6];

export const look: Look = (theme) => ({
  scenes: {
    [flyIconScene]: flyingIcon(`symbols/${theme}-bead`, '#8affea'),
    'slot/popups/number_diceDrawing/scene.object': container(
      {
        ...likeSymbol,
        states: {
          draw: [
            sound(`${theme}/dice`),
            par(
              on('die', to({ y: [-190, 0], scale: [1.5, 1] }, 420, 'in')),
              on('tumbling', to({ alpha: 1 }), repeat(3, to({ angle: 120 }, 140, 'linear'), to({ angle: 0 })), to({ alpha: 0 })),
            ),
            par(flare(420), burst(110), on('die', to({ scale: [1.3, 1] }, 320, 'spring'))),
            wait(260),
          ],
        },
      },
      halo(210, '#8affea'),
      flash('#8affea'),
      container(
        { id: 'die' },
        looks(
          { id: 'number' },
          Object.fromEntries(faces.map((face) => [String(face), sprite(`${theme}/die-${face}`, { size: [126, 126] })])),
        ),
        sprite(`${theme}/die-5`, { id: 'tumbling', size: [130, 130], alpha: 0 }),
      ),
      sparks,
    ),
  },
});

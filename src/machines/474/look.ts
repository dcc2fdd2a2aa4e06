import { container, forever, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look } from '../../machine/look/parts.ts';
import { jumpScene, landingScene } from './wilds.ts';

const sun = '#ffe6b0';

export const look: Look = (theme) => ({
  scenes: {
    [jumpScene]: container(
      { states: { turn: [sound(`${theme}/wind`), forever(to({ angle: 13 }, 260), to({ angle: -13 }, 260))] }, pivot: 'top' },
      halo(170, sun),
      sprite(`symbols/${theme}-jumper`, { size: [120, 120] }),
    ),
    [landingScene]: container(
      {
        ...likeSymbol,
        states: {
          land: [
            sound(`${theme}/wind`, 0.6),
            on(
              'wild',
              par(to({ y: [-420, 0], alpha: [0, 1] }, 620, 'linear'), [
                to({ angle: 14 }, 200),
                to({ angle: -12 }, 220),
                to({ angle: 0 }, 200),
              ]),
            ),
            par(sound('scatter-2'), flare(420), burst(110), on('wild', to({ scaleY: 0.8 }, 70), to({ scaleY: 1 }, 240, 'spring'))),
          ],
        },
      },
      flash(sun),
      sprite(`symbols/${theme}-landed`, { id: 'wild' }),
      sparks,
    ),
    'slot/popups/softLanding/scene.object': container(
      {
        ...likeSymbol,
        states: {
          draw: [
            sound('scatter-3'),
            par(on('balloon', to({ y: [120, 0], scale: [0.4, 1.5] }, 480, 'spring')), flare(480), burst(120)),
            wait(600),
          ],
        },
      },
      halo(200, sun),
      flash(sun),
      container(
        { id: 'balloon' },
        sprite(`symbols/${theme}-3`, { size: [140, 140] }),
        text('', 'shout', {
          id: 'number',
          size: [150, 100],
          fontSize: 92,
          states: Object.fromEntries([1, 2, 3, 4, 5, 6].map((n) => [String(n), []])),
        }),
      ),
      sparks,
    ),
  },
});

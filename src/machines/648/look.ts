import { container, on, par, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look } from '../../machine/look/parts.ts';
import { hint, line, mainButton, pair, present } from '../../machine/look/popups.ts';
import { cardScene, frameScene, startScene } from './secrets.ts';

export const look: Look = (theme) => ({
  scenes: {
    [startScene]: present(
      theme,
      'machine_congratulations',
      mainButton('btn_start'),
      line('machine_you_won'),
      pair('648-card-moon', { y: -30 })[0],
      pair('648-card-sun', { y: -30 })[1],
      text('', 'shout', { id: 'txt_freeSpins', size: [260, 200], y: -50, fontSize: 170 }),
      line('machine_free_spins', { at: 'bottom', y: -64, fontSize: 46, size: ['100%', 54] }),
      hint('machine_sun_hint'),
    ),
    // It trembles, stands on its edge, and what it hides is there.
    [cardScene]: container(
      {
        states: {
          open: [
            on('card', to({ angle: -4 }, 60), to({ angle: 4 }, 60), to({ angle: -3 }, 60), to({ angle: 0 }, 60)),
            sound('scatter-1', 0.7),
            on('card', to({ scaleX: 0.04 }, 200, 'in'), to({ alpha: 0 })),
            sound('scatter-3'),
            par(flare(600), burst(150)),
          ],
        },
      },
      container(likeSymbol, sprite('symbols/648-card-back', { id: 'card' })),
      flash('#d0a0ff'),
      sparks,
    ),
    [frameScene]: container(
      {
        states: {
          static: on('flash', to({ alpha: 0 })),
          show: [sound('scatter-2'), par(to({ scale: [1.4, 1], alpha: [0, 1] }, 320, 'spring'), flare(500), burst(130)), wait(200)],
        },
      },
      glowingFrame('#ffe46a', { margin: -1 }),
      sprite('ui/lock', { at: 'top right', x: -4, y: 4, size: [34, 34] }),
      flash(),
      sparks,
    ),
  },
});

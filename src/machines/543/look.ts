import { container, full, on, par, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look } from '../../machine/look/parts.ts';
import { topMostHolder } from '../../machine/presentation.ts';
import { dieScene, totalScene } from './dice.ts';

const felt = '#9affc8';

export const look: Look = (theme) => {
  const rolling = (die: string) => [
    sound(`${theme}/rattle`),
    par(
      on('blue', to({ alpha: die === 'blue' ? 1 : 0 })),
      on('gold', to({ alpha: die === 'gold' ? 1 : 0 })),
      on('die', repeat(3, to({ angle: [-40, 40], y: -26 }, 110), to({ angle: [40, -40], y: 0 }, 110)), to({ angle: 0 }, 80)),
    ),
    par(flare(520), burst(120), on('value', to({ scale: [0.2, 1], alpha: [0, 1] }, 300, 'spring'))),
    wait(360),
  ];
  return {
    // The wheel covers the whole machine.
    around: { inside: { [topMostHolder]: container({ id: 'holder_feature' }) } },
    scenes: {
      [dieScene]: container(
        { states: { multiplier: rolling('blue'), jackpot: rolling('gold') } },
        sprite('ui/panel-teal', { size: full, alpha: 0.9 }),
        glowingFrame(felt, { margin: -2 }),
        flash(felt),
        container(
          { id: 'die', ...likeSymbol },
          sprite(`symbols/${theme}-blue-die`, { id: 'blue' }),
          sprite(`symbols/${theme}-gold-die`, { id: 'gold', alpha: 0 }),
        ),
        text('', 'shout', { id: 'value', at: 'bottom', y: 6, size: ['90%', 74], fontSize: 66, alpha: 0 }),
        sparks,
      ),
      [totalScene]: container(
        {
          states: {
            show: [sound('scatter-2'), to({ scale: [0.4, 1] }, 320, 'spring'), wait(200)],
            add: [sound('scatter-3'), to({ scale: [0.4, 1.7] }, 460, 'spring'), wait(420)],
          },
        },
        halo(300, '#0c3c28', { alpha: 0.8 }),
        rays(260, felt),
        text('', 'shout', { id: 'value', size: [240, 140], fontSize: 120 }),
      ),
    },
  };
};

import { container, full, on, par, repeat, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, small } from '../../machine/look/parts.ts';
import { scatterRevealPath } from './extra-free-spins.ts';
import { jackpotIconAnimationPath } from './jaguars.ts';
import { scatterComePath, scatterLandingPath } from './scatters.ts';

const amber = '#ffc05a';
const night = '#8affc8';

export const look: Look = (theme) => {
  const landing = (strength: number) => [sound('scatter-1', 0.6), par(flare(380), burst(80 * strength, 380))];
  return {
    around: {
      left: container(
        {
          id: 'prowler',
          size: [176, 150],
          narrow: small,
          states: {
            leap: [
              par(
                [to({ y: -46, angle: -9 }, 190, 'out'), to({ y: 0, angle: 5 }, 190, 'in')],
                [to({ scale: 1.14 }, 190), to({ scale: 1 }, 190)],
              ),
              to({ angle: 0, scaleY: 0.93 }, 70),
              to({ scaleY: 1 }, 160, 'spring'),
            ],
          },
        },
        halo(210, amber, { alpha: 0.55 }),
        sprite(`${theme}/prowler`, { size: full, stretch: 'fit' }),
      ),
    },
    scenes: {
      [scatterLandingPath]: container({ states: { land: landing(1), land_fs: landing(1.6) } }, flash(amber), sparks),
      [scatterComePath]: container(
        {
          ...likeSymbol,
          states: {
            come: [
              sound('scatter-3'),
              par(
                on(
                  'symbol',
                  to({ scale: 1.5 }, 260, 'spring'),
                  repeat(2, to({ angle: -8 }, 80), to({ angle: 8 }, 80)),
                  to({ angle: 0, scale: 1 }, 200),
                ),
                flare(700),
              ),
            ],
          },
        },
        flash(amber),
        container({ id: 'symbol' }, rays(240, amber), sprite(`symbols/${theme}-scatter`)),
      ),
      [scatterRevealPath]: container(
        {
          ...likeSymbol,
          states: {
            reveal: [
              sound('scatter-2'),
              on('leaf', to({ scaleX: 0 }, 150)),
              par(on('value', to({ scaleX: [0, 1] }, 260, 'spring')), flare(560), burst(130)),
              wait(560),
            ],
          },
        },
        halo(210, '#0c3828', { alpha: 0.9 }),
        flash(night),
        sprite(`symbols/${theme}-scatter`, { id: 'leaf' }),
        text('', 'shout', { id: 'value', size: [150, 120], fontSize: 104, scale: 1 }),
        sparks,
      ),
      [jackpotIconAnimationPath]: container(
        {
          states: {
            roar: [
              sound('win-3', 0.6),
              par(
                flare(700),
                burst(130),
                on(
                  'jaguar',
                  to({ scale: 1.35 }, 170),
                  repeat(3, to({ angle: -7 }, 50), to({ angle: 7 }, 50)),
                  to({ angle: 0, scale: 1 }, 220),
                ),
              ),
            ],
          },
        },
        glowingFrame(amber),
        flash(amber),
        container({ id: 'jaguar', ...likeSymbol }, sprite(`symbols/${theme}-jaguar`)),
        sparks,
      ),
    },
  };
};

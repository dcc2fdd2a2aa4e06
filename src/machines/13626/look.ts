import { container, full, on, par, sound, sprite, type States, text, to, visible, wait } from '../../engine/scenes/source.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, small } from '../../machine/look/parts.ts';
import { levels, twinkScene } from './levels.ts';

const showing = (level: number) =>
  par(to({ visible: level > 0 }), ...levels.map((each) => on(`shelf_${each}`, to({ alpha: each <= level ? 1 : 0.25 }))));
const number = (level: number) => par(...levels.map((each) => visible(`number_${each}`, each === level)));
const states: States = Object.assign(
  {},
  ...levels.map((level) => ({
    [`static_${level}`]: [showing(level), number(level)],
    [`activation_${level}`]: [
      showing(level),
      number(level),
      sound('scatter-3'),
      par(flare(500), burst(110), [to({ scale: 1.22 }, 150), to({ scale: 1 }, 320, 'spring')]),
    ],
    [`deactivation_${level}`]: [wait(90), showing(level - 1), number(level - 1)],
  })),
);

export const look: Look = (theme) => ({
  around: {
    left: container(
      { id: 'cg_indicator', size: [168, 124], narrow: small, hidden: true, states },
      sprite(`${theme}/panel`, { size: full }),
      levels.map((level) =>
        sprite(`symbols/${theme}-bear-${level}`, {
          id: `shelf_${level}`,
          at: 'top',
          x: (level - 2) * 48,
          y: 12,
          size: [46, 46],
          narrow: { x: (level - 2) * 30, y: 8, size: [30, 30] },
        }),
      ),
      levels.map((level) => text(String(level), 'shout', { id: `number_${level}`, at: 'bottom', y: -10, size: ['90%', 54], fontSize: 50 })),
      flash(),
      sparks,
    ),
  },
  scenes: {
    [twinkScene]: container(
      {
        ...likeSymbol,
        states: {
          show: [
            sound('coin', 0.7),
            par(flare(380), burst(120, 380), on('star', par(to({ scale: [0.3, 1.6], angle: [0, 90] }, 360), to({ alpha: [1, 0] }, 360)))),
          ],
        },
      },
      sprite('fx/glint', { id: 'star', size: [120, 120], alpha: 0, blend: 'add' }),
      flash('#fff2b0'),
      sparks,
    ),
  },
});

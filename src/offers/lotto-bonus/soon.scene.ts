import { container, full, on, par, row, scene, sound, sprite, text, to, visible, wait } from '../../engine/scenes/source.ts';
import { mark } from '../../framework/look/buttons.ts';
import { halo } from '../../framework/look/parts.ts';
import { card } from '../../framework/look/theme.ts';
import { showThemes } from './show.ts';

/** One for each day. The operators may ask for fewer. */
const days = [0, 4, 2, 5, 1, 3, 6].map((look, i) =>
  container(
    {
      size: [78, 78],
      states: {
        open: [on('dayBall', to({ saturation: 0, alpha: 0.45 })), visible('dayTick', false)],
        done: [
          visible('dayTick', false),
          wait(240 + i * 160),
          sound('coin', 0.6),
          on('dayBall', to({ saturation: 1, alpha: 1 }), to({ scale: [0.4, 1] }, 320, 'spring')),
          visible('dayTick'),
        ],
      },
    },
    sprite(`LottoBonus/Soon/ball-${look}`, { id: 'dayBall', size: full }),
    container({ id: 'dayTick', size: [36, 36] }, mark('check', 34, { tint: '#148a24' })),
  ),
);

export default scene(
  'LottoBonus/Soon/sceneLottoSoon.object',
  container(
    {},
    container(
      {
        at: 'bottom',
        y: -128,
        size: [620, 196],
        upright: { y: -316 }, // the bar is higher there
        safe: true,
        states: { show: [sound('popup-open'), par(to({ y: [60, 0] }, 300, 'spring'), to({ alpha: [0, 1] }, 140))] },
        state: 'show',
      },
      halo(760, showThemes.free.glow, { alpha: 0.35 }),
      card(showThemes.free, { edge: 'gold' }),
      text('', 'title', { id: 'soonTxt', at: 'top', y: 16, size: [580, 52], fontSize: 36 }),
      row({ id: 'days', at: 'bottom', y: -24, gap: 8, fit: 0.96 }, days),
    ),
  ),
);

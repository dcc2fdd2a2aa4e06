import {
  button,
  type Child,
  container,
  forever,
  full,
  on,
  par,
  row,
  scene,
  sound,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';

const choice = (id: number, name: string, felt: string, ...picture: Child[]) =>
  button(
    `choice_${id}`,
    { size: [300, 340], narrow: { size: [300, 420] }, upright: { size: [670, 330] } },
    halo(420, '#ffe9a0', { id: `light_${id}`, alpha: 0 }),
    sprite(`Casino/felt-${felt}`, { size: full }),
    container(
      { size: full, margin: [20, 20, 20, 74], upright: { at: 'left', x: 10, size: ['46%', '100%'], margin: 16, scale: 1.12 } },
      picture,
    ),
    text(name, 'title', {
      at: 'bottom',
      y: -30,
      size: ['86%', 52],
      fontSize: 40,
      upright: { at: 'right', x: -74, y: 0, size: ['34%', 60], scale: 1.25 },
    }),
  );

const ids = [1, 2, 3];
const chosen = (id: number) => [
  sound('Casino/win'),
  par(
    on(`light_${id}`, to({ alpha: [0, 1] }, 200)),
    on(`choice_${id}`, to({ scale: 1.12 }, 320, 'spring')),
    ...ids.filter((other) => other !== id).map((other) => on(`choice_${other}`, to({ alpha: 0, scale: 0.8 }, 260))),
  ),
];

export default scene(
  'Casino/ChooseGame/scene@.object',
  container(
    {
      id: 'chooseGame',
      states: {
        show: [
          sound('popup-open'),
          par(to({ alpha: [0, 1] }, 180), ...ids.map((id) => on(`choice_${id}`, to({ scale: [0.6, 1] }, 300 + 90 * id, 'spring')))),
        ],
        hide: to({ alpha: 0 }, 220),
        ...Object.fromEntries(ids.map((id) => [`chosen_${id}`, chosen(id)])),
      },
    },
    // Larger than its box, which a table may hold.
    container({ scale: 1.3 }, container({ size: [1600, 1600], fit: 'cover' }, sprite('Casino/hall', { size: full }))),
    halo(1300, '#ffd890', { alpha: 0.35 }),
    container(
      { size: [1060, 580], fit: 0.96, narrow: { size: [960, 620], scale: 1.24 }, upright: { size: [680, 1270], y: 50 } },
      text('', 'title', { id: 'chooseTxt', at: 'top', size: ['100%', 70], fontSize: 52 }),
      text('', 'label', { id: 'chooseChipsTxt', at: 'top', y: 78, size: ['100%', 40], fontSize: 30 }),
      row(
        { at: 'bottom', size: ['own', 'own'], gap: 40, narrow: { gap: 24 }, upright: { flow: 'down', gap: 34 } },
        choice(
          1,
          'casino_roulette_title',
          'green',
          sprite('Casino/disc', { size: [210, 210], states: { turn: forever(to({ angle: [0, 360] }, 16_000, 'linear')) }, state: 'turn' }),
        ),
        choice(
          2,
          'casino_sicbo_title',
          'violet',
          [5, 2, 6].map((face, i) =>
            sprite(`Casino/die-${face}`, { size: [116, 116], x: [-56, 58, 0][i]!, y: [26, 34, -48][i]!, ...floating(5, 2600, i / 3) }),
          ),
        ),
        choice(
          3,
          'baccarat_title',
          'blue',
          range(3).map((i) =>
            container(
              { size: [104, 146], x: -52 + 52 * i, y: 6 * Math.abs(i - 1), angle: -14 + 14 * i },
              sprite(i === 1 ? 'Casino/card' : 'Casino/card-back', { size: full }),
              i === 1 && sprite('Casino/suit-heart', { size: [62, 62] }),
            ),
          ),
        ),
      ),
    ),
  ),
);

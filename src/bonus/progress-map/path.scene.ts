import {
  button,
  container,
  forever,
  full,
  list,
  on,
  par,
  scene,
  sound,
  type SourceNode,
  sprite,
  type Step,
  text,
  to,
} from '../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../framework/look/buttons.ts';
import { asTyped, halo, rays } from '../../framework/look/parts.ts';
import { stage } from '../../framework/look/popups.ts';
import { card, themes } from '../../framework/look/theme.ts';
import { portrait } from '../../framework/look/tiles.ts';
import { range } from '../../runtime/numbers.ts';
import { chooseTitle, gameInfo, mapPicture, picture, tabletHeight, wholeMap } from '../map.look.ts';
import { info } from './info.look.ts';
import { hasGame, jumpMs, jumps, roadWidth, stepCount, windowWidth, xOf } from './path.ts';

const theme = themes.candy;
const height = 430;
/** Upright, the road winds through the whole height of the screen. */
const uprightHeight = 1000;
const shine = forever(to({ scale: 1.08 }, 420, 'linear'), to({ scale: 1 }, 420, 'linear'));
/** The road goes up and down. */
const yOf = (step: number) => Math.round(34 + 40 * Math.sin(step * 1.1));
const uprightYOf = (step: number) => [-210, 20, 250, 20][step % 4]!;
const narrowYOf = (step: number) => Math.round(60 + 120 * Math.sin(step * 1.1));
const roadX = (step: number, isUpright = false) => xOf(step, isUpright) - roadWidth(isUpright) / 2;
const inRoad = (step: number, y = 0) => ({
  x: roadX(step),
  y: yOf(step) + y,
  narrow: { y: narrowYOf(step) + y },
  upright: { x: roadX(step, true), y: uprightYOf(step) + y },
});
/** A point on the way from one value to the next. */
const between = (from: number, to: number, part: number) => from + (to - from) * part;
/** The same on a way that swings from one side to the other. */
const swinging = (from: number, to: number, part: number) => between(from, to, (1 - Math.cos(part * Math.PI)) / 2);

/** From one step to the next. Upright, the way is longer. */
const dots = (i: number): SourceNode[] =>
  range(9).map((nth) => {
    const dot = nth - 4;
    const isOnlyUpright = Math.abs(dot) > 1;
    const [part, uprightPart] = [0.5 + dot * 0.14, 0.5 + dot * 0.095];
    return sprite(picture('dot-gold'), {
      x: between(roadX(i), roadX(i + 1), part),
      y: between(yOf(i), yOf(i + 1), part),
      size: [16, 16],
      gone: isOnlyUpright,
      narrow: { y: between(narrowYOf(i), narrowYOf(i + 1), part), size: [20, 20] },
      upright: {
        gone: false,
        x: between(roadX(i, true), roadX(i + 1, true), uprightPart),
        y: swinging(uprightYOf(i), uprightYOf(i + 1), uprightPart),
        size: [20, 20],
      },
    });
  });

const step = (i: number): SourceNode[] => {
  const size = hasGame(i) ? 170 : 124;
  return [
    button(
      `item_${i}`,
      {
        size: [size, size],
        ...inRoad(i),
        states: {
          default: [on('glow', to({ alpha: 0 })), on('thing', to({ brightness: 0.8, saturation: 0.75 }))],
          open: [on('glow', to({ alpha: 1 })), on('thing', to({ brightness: 1, saturation: 1 })), shine],
          passed: [on('glow', to({ alpha: 0 })), on('thing', to({ brightness: 1, saturation: 1 }))],
        },
      },
      container({ id: 'glow', alpha: 0 }, rays(size * 1.8, '#fff2a0', { alpha: 1 }), halo(size * 1.4, '#ffe46a')),
      container(
        { id: 'thing', size: full, upright: { scale: hasGame(i) ? 1 : 0.9 } },
        sprite(picture(hasGame(i) ? 'step-gold' : 'step'), { size: full }),
        hasGame(i)
          ? sprite(picture('present'), { y: -size * 0.12, size: [size * 0.6, size * 0.6] })
          : text(String(i), 'label', { y: -4, size: [70, 44], fontSize: 38 }),
      ),
    ),
    container({ id: `stand_${i}`, size: [2, 2], ...inRoad(i, -62) }),
    button(`user_${i}`, { size: [64, 64], ...inRoad(i, 100), hidden: true }, portrait(`face_${i}`, 64)),
  ];
};

/** The figure hops, leaps high, turns about, and arrives with a somersault. */
const jumpsOfHero: readonly Step[] = [
  on('figure', to({ y: -70, angle: 10 }, jumpMs * 0.47), to({ y: 0, angle: 0 }, jumpMs * 0.53, 'in')),
  on('figure', to({ scaleY: 0.7, scaleX: 1.15 }, 120), to({ y: -130, scaleY: 1.15, scaleX: 0.9 }, 260), to({ y: 0, scale: 1 }, 320, 'in')),
  on('figure', par([to({ y: -80 }, 330), to({ y: 0 }, 370, 'in')], [to({ scaleX: -1 }, 330, 'linear'), to({ scaleX: 1 }, 370, 'linear')])),
  on('figure', par([to({ y: -120 }, 330), to({ y: 0 }, 370, 'in')], to({ angle: [0, 360] }, jumpMs, 'linear')), to({ angle: 0 })),
];
const jumpOf = (step: number) => (step + jumps - 1) % jumps;
const steps = range(stepCount);
const lands = on('figure', to({ scale: 1.3 }, 180), to({ scale: 1 }, 360, 'spring'));

const sounds = container({
  id: 'sounds',
  size: [0, 0],
  states: Object.fromEntries(steps.map((i) => [`sound_${i}`, sound(picture(`jump-${jumpOf(i)}`))])),
});

const hero: SourceNode = container(
  {
    id: 'hero',
    size: [110, 110],
    state: 'idle',
    states: {
      idle: on('figure', forever(to({ y: -8 }, 700, 'linear'), to({ y: 0 }, 700, 'linear'))),
      ...Object.fromEntries(steps.map((i) => [`anim_${i}`, [jumpsOfHero[jumpOf(i)]!, lands]])),
    },
  },
  sprite(picture('hero'), { id: 'figure', size: full }),
);

export default [
  info('progressMap_3', theme, [
    ['hero', 'progressMap_path_1'],
    ['present', 'progressMap_path_2'],
    ['members', 'progressMap_path_3'],
  ]),
  scene(
    'ProgressMapsModule/progressMap_3/scene@.object',
    container(
      {},
      stage('blue'),
      sounds,
      container(
        wholeMap,
        container(
          {
            size: [windowWidth(false), height],
            y: 6,
            narrow: { y: -5, size: [windowWidth(false), tabletHeight] },
            upright: { size: [windowWidth(true), uprightHeight], y: 30 },
          },
          mapPicture('hills'),
          list(
            'slider',
            { size: full, flow: 'right' },
            container(
              {
                id: 'road',
                size: [roadWidth(false), height],
                narrow: { size: [roadWidth(false), tabletHeight] },
                upright: { size: [roadWidth(true), uprightHeight] },
              },
              range(stepCount - 1).flatMap(dots),
              steps.map(step),
              hero,
            ),
          ),
          sprite('kit/frame', { size: full, margin: -8 }),
        ),
        text('progressMap_path', 'title', { at: 'top', y: 20, size: [460, 64], fontSize: 48, upright: { y: 12, size: [460, 80] } }),
        chooseTitle('progressMap_step', { y: -158, size: [400, 50], narrow: { y: -296 }, upright: { y: -546, size: [460, 60] } }),
        roundButton('infoBtn', 'info', { at: 'top right', x: -26, y: 18, size: 68, upright: { y: 26 } }),
        captionButton('btn_clans', 'progressMap_members', {
          colour: 'blue',
          at: 'bottom left',
          x: 60,
          y: -16,
          size: [240, 72],
          upright: { x: 30, y: -40, size: [320, 88] },
        }),
        captionButton('btn_backToGame', 'progressMap_back', {
          at: 'bottom right',
          x: -50,
          y: -16,
          size: [220, 72],
          upright: { x: -30, y: -40, size: [280, 88] },
        }),
        container(
          {
            id: 'clanList',
            size: [280, 'own'],
            minSize: [280, 96],
            y: -110,
            hidden: true,
            states: {
              default: to({ visible: false }),
              show: [to({ visible: true }), par(to({ alpha: [0, 1] }, 140), to({ scale: [0.6, 1] }, 300, 'spring'))],
              hide: [to({ alpha: 0 }, 140), to({ visible: false })],
            },
          },
          card(theme, { size: full, edge: 'gold' }),
          container({ id: 'clanUsers', size: ['own', 'own'], margin: 16, flow: 'down', gap: 6 }),
        ),
      ),
      gameInfo('progressMap_game', 520, 'present', [220, 220]),
    ),
  ),
  scene(
    'ProgressMapsModule/sceneClanUser.object',
    container(
      { size: [248, 64] },
      portrait('PlaceAvatarContainer', 60, { at: 'left' }),
      text('', 'label', { id: 'name_txt', at: 'right', size: [176, 40], fontSize: 26, align: 'left', ...asTyped }),
    ),
  ),
];

import {
  button,
  container,
  forever,
  full,
  on,
  par,
  progress,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { counter, heading, nods, roundStage } from '../look.ts';
import { goals, multiplierGoals } from './crystals.ts';

const assets = 'RoundCrystals';
const tones = ['pink', 'blue', 'green'];
/** They grow in a bow round the dragon. */
const bow = [[-500, 60], [-400, -96], [-262, 70], [-176, -110], [20, -134], [196, -110], [270, 70], [408, -96], [510, 60]] as const; // prettier-ignore
/** Upright, on the ledges of two towers, and one between them. */
const tall = [[-264, -330], [264, -330], [-264, -146], [264, -146], [-264, 38], [264, 38], [-264, 222], [264, 222], [0, 222]] as const; // prettier-ignore
const towers = new Set([0, 1, 8]);

const crystal = (i: number): SourceNode =>
  button(
    `item_${i}`,
    {
      size: [150, 156],
      touchable: false,
      x: bow[i]![0],
      y: bow[i]![1],
      upright: { x: tall[i]![0], y: tall[i]![1] },
      states: {
        default: [
          on('value', to({ alpha: 0 }, 120)),
          on('whole', to({ visible: true, alpha: 1, brightness: 1 }), to({ scaleY: [0.2, 1] }, 420, 'spring')),
          visible('shards', false),
        ],
        hit: [sound(`${assets}/hit`), to({ angle: 7 }, 50), to({ angle: -6 }, 70), to({ angle: 0 }, 60)],
        break: [
          sound(`${assets}/break`),
          on('flash', to({ alpha: [1, 0], scale: [0.4, 1.5] }, 420)),
          visible('whole', false),
          on('shards', to({ visible: true }), to({ scale: [0.5, 1] }, 260, 'spring')),
          on('value', to({ alpha: 1 }, 100)),
        ],
        dim: par(on('whole', to({ brightness: 0.5 }, 240)), on('value', to({ alpha: 0.75 }, 240))),
      },
    },
    halo(210, ['#ff7ad0', '#6ac8ff', '#7affa0'][i % 3]!, { alpha: 0.35 }),
    container(
      { states: { idle: nods(i, 1.5) }, state: 'idle' },
      sprite(`${assets}/crystal-${tones[i % 3]}`, { id: 'whole', size: full, pivot: 'bottom' }),
    ),
    sprite(`${assets}/shards-${tones[i % 3]}`, { id: 'shards', size: full, hidden: true }),
    halo(220, '#ffffff', { id: 'flash', alpha: 0, blend: 'add' }),
    text('', 'amount', { id: 'value', y: 8, size: [140, 62], fontSize: 52, alpha: 0 }),
  );

/** What a crystal grows on. Its foot is in the floor. */
const pillar = (i: number): SourceNode => {
  const under = ([x, y]: readonly [number, number], ground: number) => ({
    x,
    y: (y + 42 + ground) / 2,
    size: [96, ground - y - 42] as const,
  });
  return sprite(`${assets}/pillar`, { ...under(bow[i]!, 400), upright: towers.has(i) ? under(tall[i]!, 640) : { gone: true } });
};
const [long, tallest] = [770, 600];
const across = (goal: number, length: number) => (goal / 900 - 0.5) * length;

const hoard = container(
  { at: 'bottom', y: -26, size: [long, 96], upright: { size: [tallest, 96], y: -190 } },
  sprite('ui/progress-track', { size: ['100%', 40] }),
  progress('progress', 'ui/progress-gold', { size: ['100%', 40], margin: [4, 4, 4, 4], value: 0 }),
  goals.map((goal) =>
    container({ id: `goal_${goal}`, size: [10, 10], x: across(goal, long), y: -52, upright: { x: across(goal, tallest) } }),
  ),
  multiplierGoals.map((goal, i) =>
    container(
      {
        id: `multiplier_${i}`,
        size: [78, 78],
        x: across(goal, long),
        upright: { x: across(goal, tallest) },
        states: {
          default: [on('lit', to({ alpha: 0 })), to({ scale: 1 }, 120)],
          anim: [on('lit', to({ alpha: 1 })), forever(to({ scale: 1.16 }, 320), to({ scale: 1 }, 320))],
        },
      },
      halo(150, '#ffd84a', { id: 'lit', alpha: 0 }),
      sprite(`${assets}/medal-${i + 2}`, { size: full }),
    ),
  ),
  container(
    { id: 'goal_indicator', size: [104, 62], y: -52, states: { show_big: [to({ scale: 1.35 }, 260, 'spring')] } },
    sprite(`${assets}/pointer`, { size: full }),
    text('', 'amount', { id: 'txt_goal', y: -7, size: [84, 38], fontSize: 32 }),
  ),
);

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    { assets, opens: ['crystals', 'dragon'], hero: `${assets}/dragon`, tint: '#7affd8', ribbon: 'gold' },
    ['progress', 'goal'].map((name) =>
      container({
        id: `sound_${name}`,
        size: [0, 0],
        states: { default: to({ alpha: 1 }), play: [sound(`${assets}/${name}`), wait(900)] },
      }),
    ),
    heading('round_crystals', { size: [720, 74], fontSize: 56, upright: { y: 74, size: [680, 100] } }),
    container(
      { id: 'crystals', y: -20, upright: { y: -60 } },
      [1, 3, 4, 5, 7, 0, 2, 6, 8].map((i) => pillar(i)),
      bow.map((_, i) => crystal(i)),
    ),
    sprite(`${assets}/floor`, { at: 'bottom', y: 250, upright: { y: 70 } }),
    container(
      {
        id: 'dragon',
        y: 96,
        x: 10,
        size: [250, 190],
        upright: { y: -130, x: -29, scale: 1.25 },
        states: { goal: [sound('level-up'), to({ y: -34, scale: 1.12 }, 180), to({ y: 0, scale: 1 }, 320, 'spring')] },
      },
      halo(340, '#8affd0', { alpha: 0.5 }),
      sprite(`${assets}/dragon`, { size: [176, 176], x: -44, ...floating(5, 1700) }),
      container(
        { x: 104, y: -56, size: [150, 92] },
        sprite(`${assets}/bubble`, { size: full }),
        text('round_need', 'body', { y: -24, size: [130, 28], fontSize: 23 }),
        text('', 'amount', { id: 'txt_need', y: 6, size: [126, 44], fontSize: 40 }),
      ),
    ),
    hoard,
    counter({
      id: 'txt_rounds',
      caption: 'round_blows',
      ground: 'teal',
      at: 'bottom left',
      x: 14,
      y: -30,
      width: 170,
      upright: { at: 'bottom', x: -180, y: -66 },
    }),
    counter({
      id: 'txt_points',
      caption: 'round_points',
      ground: 'pink',
      at: 'bottom right',
      x: -14,
      y: -30,
      width: 170,
      upright: { at: 'bottom', x: 180, y: -66 },
    }),
  ),
);

import { container, forever, full, on, par, sound, type SourceNode, sprite, text, to } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { coinShower } from '../../framework/look/particles.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { likeSymbol, type Look } from '../../machine/look/parts.ts';
import { present } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { bonusNodes, bonusScene, introScene, noon, reels, winScene } from './clockwork.ts';

const hours = Array.from({ length: noon }, (_, i) => i + 1);
const hand = (hour: number) => 30 * hour;
const lit = (hour: number) => par(...hours.map((each) => on(`lamp_${each}`, to({ alpha: each <= hour ? 1 : 0.12 }, 160))));

/** Each reel's clock shows a time of its own, and its gear turns at a pace of its own. */
const bonusIcon = (node: number): SourceNode => {
  const reel = node % reels;
  if (node >= reels)
    return container(
      likeSymbol,
      sprite('348/gear', {
        size: [146, 146],
        states: { turn: forever(to({ angle: [0, reel % 2 ? -360 : 360] }, 3600 + 900 * reel, 'linear')) },
        state: 'turn',
      }),
    );
  return container(
    likeSymbol,
    sprite('348/dial', { size: [146, 146] }),
    sprite('348/hand', { size: [16, 92], angle: hand(2 + 5 * reel) }),
    sprite('348/hand', {
      size: [12, 124],
      states: { tick: forever(to({ angle: [60 * reel, 60 * reel + 360] }, 6000 - 700 * reel, 'linear')) },
      state: 'tick',
    }),
    sprite('348/word', { size: [146, 146] }),
  );
};

/** The clock that strikes the treasure. */
const panel = container(
  { size: [176, 244], narrow: { size: [108, 196] }, upright: { size: [320, 118] } },
  sprite('348/panel', { size: full }),
  container(
    {
      id: 'clock',
      at: 'top',
      y: 6,
      size: [160, 160],
      narrow: { scale: 0.62, y: -20 },
      upright: { at: 'left', x: -2, y: 0, scale: 0.68 },
      states: {
        ...Object.fromEntries([0, ...hours].map((hour) => [`static_${hour}`, par(on('hour_hand', to({ angle: hand(hour) })), lit(hour))])),
        ...Object.fromEntries(
          hours.map((hour) => [
            `hour_${hour}`,
            [
              sound(hour === noon ? 'big-win' : 'scatter-1', 0.8),
              par(
                on('hour_hand', to({ angle: [hand(hour - 1), hand(hour)] }, 260, 'spring')),
                lit(hour),
                on('face', to({ scale: 1.1 }, 110), to({ scale: 1 }, 200)),
              ),
            ],
          ]),
        ),
      },
    },
    container(
      { id: 'face' },
      sprite('348/dial', { size: full }),
      hours.map((hour) =>
        sprite('fx/bulb-lit', {
          id: `lamp_${hour}`,
          x: 56 * Math.sin((hour * Math.PI) / 6),
          y: -56 * Math.cos((hour * Math.PI) / 6),
          size: [26, 26],
          alpha: 0.12,
        }),
      ),
      sprite('348/hand', { id: 'hour_hand', size: [16, 112] }),
    ),
  ),
  container(
    { at: 'bottom', y: -12, size: [152, 56], narrow: { size: [96, 44] }, upright: { at: 'right', x: -14, y: 0, size: [186, 62] } },
    sprite('ui/meter-purple', { size: full }),
    text('', 'amount', { id: 'pool', size: full, margin: [10, 4, 10, 8], fontSize: 30 }),
  ),
);

/** The doors of the great clock open, and it strikes. */
const intro = container(
  {
    states: {
      show: [
        par(to({ alpha: [0, 1] }, 160), on('great', to({ scale: [0.4, 1] }, 420, 'spring'))),
        sound('scatter-3'),
        on('bell', to({ angle: 22 }, 140), to({ angle: -22 }, 260), to({ angle: 18 }, 260), to({ angle: 0 }, 160)),
      ],
      default: [par(on('great', to({ scale: 2.4 }, 320, 'in')), to({ alpha: 0 }, 320, 'in'))],
    },
  },
  worldStage('348', '#8a6a5a', '#ffc060'),
  container(
    { id: 'great' },
    halo(680, '#ffe46a'),
    sprite('348/dial', { size: [420, 420] }),
    sprite('348/hand', { size: [44, 300] }),
    sprite('348/bell', { id: 'bell', y: -226, size: [150, 150], pivot: 'top' }),
    text('machine_noon', 'shout', { y: 214, size: [760, 130], fontSize: 104, upright: { scale: 0.8 } }),
  ),
);

const sum = (id: string, caption: string, y: number, fontSize: number): SourceNode[] => [
  text(caption, 'label', { at: 'top left', x: 16, y, size: [230, 56], fontSize: 28, align: 'left' }),
  text('', 'amount', { id, at: 'top right', x: -16, y, size: [280, 56], fontSize, align: 'right' }),
];

export const look: Look = (theme) => ({
  around: { left: panel },
  scenes: {
    ...Object.fromEntries(bonusNodes.map((node) => [bonusScene(node), bonusIcon(node)])),
    [introScene]: intro,
    [winScene]: present(
      theme,
      'machine_noon',
      captionButton('back_to_game', 'machine_collect', { at: 'bottom', y: 34, size: [280, 84] }),
      coinShower(24),
      rays(520, '#fff6b8', { alpha: 0.4 }),
      sum('progressive_text', 'machine_wound_up', 40, 44),
      text('', 'shout', { id: 'mult_text', y: -14, size: [260, 120], fontSize: 104 }),
      container(
        { at: 'bottom', y: -56, size: [560, 92] },
        sprite('ui/panel-purple', { size: full }),
        sum('total_win_text', 'machine_total_win', 16, 54),
      ),
    ),
  },
});

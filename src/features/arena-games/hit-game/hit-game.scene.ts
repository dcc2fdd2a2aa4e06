import {
  column,
  container,
  forever,
  full,
  holder,
  on,
  par,
  particles,
  row,
  scene,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { page } from '../../../framework/look/arena.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { confetti } from '../../../framework/look/particles.ts';
import { halo, landscape, rays } from '../../../framework/look/parts.ts';
import { pageArriving } from '../../../framework/look/popups.ts';
import { card, golden, type Theme } from '../../../framework/look/theme.ts';

/** A funfair when its lamps go on. */
const fair: Theme = { light: '#f05a3c', dark: '#5c1048', accent: '#2a8ae0', glow: '#ffe9a0' };

const rung = container(
  {
    id: 'row',
    size: [140, 50],
    state: 'dark',
    states: {
      dark: [visible('lit', false), visible('won', false)],
      lit: [on('lit', to({ visible: true }), to({ alpha: [1, 0.55] }, 500))],
      won: [visible('won'), forever(to({ scale: 1.14 }, 260), to({ scale: 1.02 }, 260))],
    },
  },
  card({ ...fair, light: '#7a3cb0', dark: '#3c1468' }),
  card(fair, { id: 'lit', hidden: true }),
  card({ ...fair, light: '#3cc060', dark: '#0c5c30' }, { id: 'won', hidden: true, edge: 'gold' }), // its number is golden
  text('', 'amount', { id: 'multiplierTxt', size: full, margin: 6, fontSize: 32 }),
);

/** What the hammer strikes off the pad, to both sides. */
const sparks = particles(
  { id: 'sparks', at: 'bottom', y: 20, hidden: true },
  {
    pictures: ['fx/glint'],
    initialParticleCount: 46,
    positionVariance: { x: 60, y: 6 },
    angle: -90,
    angleVariance: 74,
    speed: 620,
    speedVariance: 320,
    airResistance: 2,
    gravity: { x: 0, y: 900 },
    lifeTime: 620,
    lifeTimeVariance: 240,
    keys: [
      { at: 0, size: 0.8, sizeVariance: 0.4, color: '#fff6b0' },
      { at: 0.6, color: '#ffb02e' },
      { at: 1, size: 0.2, color: '#ff5a1c00' },
    ],
  },
);
/** They rain from the bell for as long as the player looks at the prize. */
const stars = particles(
  { id: 'stars', at: 'top', y: -10, hidden: true },
  {
    pictures: ['ui/star'],
    initialParticleCount: 10,
    emissionRate: 12,
    positionVariance: { x: 120, y: 20 },
    angle: -90,
    angleVariance: 80,
    speed: 340,
    speedVariance: 120,
    gravity: { x: 0, y: 420 },
    lifeTime: 1800,
    keys: [
      { at: 0, size: 0.2, rotateVariance: 180 },
      { at: 0.2, size: 0.3, sizeVariance: 0.12 },
      { at: 0.8, rotateVariance: 200 },
      { at: 1, size: 0.24, color: '#ffffff00', rotateVariance: 260 },
    ],
  },
);

const striker = container(
  {
    id: 'tower',
    at: 'bottom',
    x: 10,
    y: -30,
    size: [300, 540],
    scale: 0.96,
    upright: { x: 162, y: -260, scale: 1.28 },
    state: 'still',
    states: { still: [visible('sparks', false), visible('stars', false)], struck: visible('sparks'), won: visible('stars') },
  },
  sprite('HitGame/Main/tower', { size: full }),
  stars, // behind the numbers
  column({ id: 'rows', gap: 4, y: 2 }),
  sprite('HitGame/Main/bell', {
    id: 'bell',
    at: 'top',
    y: -56,
    pivot: 'top',
    states: {
      still: to({ angle: 0 }),
      rings: [to({ angle: 26 }, 90), to({ angle: -24 }, 130), to({ angle: 18 }, 130), to({ angle: -10 }, 120), to({ angle: 0 }, 120)],
    },
  }),
  sprite('HitGame/Main/pad', { at: 'bottom', y: 66 }),
  sprite('HitGame/Main/puck', { id: 'puck', y: 208, scale: 0.8 }),
  sparks,
);

const striking = container(
  { id: 'hero', at: 'bottom left', x: 70, y: -10, size: [330, 330], upright: { x: -5, y: -143, scale: 0.95 } },
  halo(380, fair.glow, { alpha: 0.45 }),
  sprite('kit/disc', { id: 'shadow', at: 'bottom', y: -34, size: [210, 34], tint: '#2a0828', alpha: 0.4 }),
  container(
    {
      id: 'kangaroo',
      size: [290, 290],
      pivot: 'bottom',
      state: 'waits',
      states: {
        waits: [on('hammer', to({ angle: 102 })), forever(to({ scaleY: 1.03 }, 520), to({ scaleY: 0.98 }, 520))],
        strikes: [
          par(to({ y: -120, x: 90 }, 300, 'out'), on('hammer', to({ angle: -70 }, 300), wait(60))),
          par(to({ y: 0, x: 130 }, 160, 'in'), on('hammer', to({ angle: 102 }, 160, 'in'))),
          to({ scaleY: 0.86 }, 60),
          to({ scaleY: 1 }, 200, 'spring'),
        ],
        cheers: [
          par(to({ x: 0 }, 300), on('hammer', to({ angle: 102 }, 300))),
          forever(to({ y: -46 }, 190, 'out'), to({ y: 0 }, 190, 'in'), wait(160)),
        ],
      },
    },
    sprite('HitGame/Main/kangaroo', { size: full }),
    sprite('HitGame/Main/hammer', { id: 'hammer', x: 37, y: -34, scale: 0.9, pivot: 'bottom', angle: 102 }),
  ),
);

/** Before the balloon of a narrow landscape, not beside it. */
const onTheGround = { y: 34, size: [350, 116] } as const;
const belowTheTower = { scale: 1.24, y: -24 } as const;
const side = container(
  {
    id: 'phase',
    at: 'right',
    x: -40,
    size: [330, 520],
    upright: { at: 'bottom', x: 0, y: 10, size: [660, 1040] },
    state: 'ready',
    states: {
      ready: [visible('hitBtn'), visible('collectBtn', false), visible('winBox', false), visible('confetti', false)],
      flies: visible('hitBtn', false),
      won: [
        visible('hitBtn', false),
        visible('confetti'),
        on('winBox', to({ visible: true }), to({ scale: [0.3, 1] }, 420, 'spring')),
        on('collectBtn', to({ visible: true }), to({ scale: [0, 1] }, 300, 'spring')),
      ],
    },
  },
  confetti({ id: 'confetti', hidden: true, y: 200 }), // behind the numbers
  container(
    { upright: { at: 'top left', x: 6, y: 130, flow: 'down', gap: 24, size: ['own', 'own'] } },
    container(
      { at: 'top', y: 20, size: [330, 130], upright: { at: 'middle', y: 0, size: [310, 130] } },
      card(fair, { edge: 'gold' }),
      text('hit_base', 'label-small', { at: 'top', y: 12, size: ['90%', 28], fontSize: 23 }),
      row(
        { gap: 8, y: 16, fit: 0.88 },
        holder('baseIcon', { size: [40, 40] }),
        text('', 'amount', { id: 'fullBaseValueTxt', size: ['own', 50], fontSize: 38 }),
      ),
    ),
    container(
      { id: 'winBox', y: 10, size: [330, 150], hidden: true, upright: { y: 0, size: [310, 150] } },
      rays(460, '#ffe070', { alpha: 0.6 }),
      card(golden, { edge: 'gold' }),
      text('hit_win', 'label', { at: 'top', y: 10, size: ['90%', 34], fontSize: 28 }),
      text('', 'label', { id: 'winTxt', at: 'bottom', y: -26, size: ['90%', 56], fontSize: 46 }),
    ),
  ),
  captionButton('hitBtn', 'hit_go', {
    colour: 'red',
    at: 'bottom',
    y: -20,
    size: [280, 110],
    fontSize: 56,
    narrow: onTheGround,
    upright: belowTheTower,
  }),
  captionButton('collectBtn', 'arena_collect', {
    at: 'bottom',
    y: -20,
    size: [280, 96],
    hidden: true,
    narrow: onTheGround,
    upright: belowTheTower,
  }),
);

const game = page(
  fair,
  { states: pageArriving('titleTxt', 'hero', 'tower', 'phase') },
  landscape('HitGame/Main/fair'),
  container(
    { size: [1180, 620], fit: 0.98, upright: { size: [690, 1200], fit: 0.98 } },
    card(
      { ...fair, light: '#7a3cb0', dark: '#3c1468' },
      {
        id: 'titleTxt',
        edge: 'gold',
        at: 'top left',
        x: 40,
        y: 20,
        size: [350, 164],
        upright: { at: 'top', size: [480, 106], x: 0, y: 14 },
      },
      text('hit_title', 'title', { size: full, margin: [18, 12, 18, 12], wrap: true, fontSize: 58 }),
    ),
    striker,
    striking,
    text('', 'amount', {
      id: 'baseValueTxt',
      at: 'bottom',
      x: 10,
      y: -19,
      size: [112, 36],
      fontSize: 32,
      upright: { x: 162, y: -207, scale: 1.2 },
    }),
    side,
  ),
);

export default [scene('HitGame/Main/sceneHitGame@.object', game), scene('HitGame/Main/sceneHitGameRow.object', rung)];

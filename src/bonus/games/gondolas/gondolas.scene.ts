import {
  button,
  type Child,
  column,
  container,
  forever,
  full,
  type Look,
  looks,
  on,
  par,
  repeat,
  row,
  scene,
  sound,
  type SourceNode,
  speaker,
  sprite,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { cover, floating, halo, rays } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { finale, helpButtons, helpPage, numberReel, scenery, world } from '../../look/parts.ts';

const assets = 'canal_carnival_bonus';
const [sectors, small] = [8, 0.25];

/** One of ten wheels, small while it hangs on the big one. */
function gondola(i: number): SourceNode {
  const angle = (i / 10) * 2 * Math.PI;
  const button_ = button(
    `spinBtn_${i}`,
    {
      size: [190, 190],
      touchable: false,
      states: {
        up: to({ alpha: 1, scale: 1 }),
        timer: forever(to({ scale: 1.08 }, 420), to({ scale: 1 }, 420)),
        down: to({ brightness: 0.7 }, 80),
        hide: to({ alpha: 0 }, 120),
      },
    },
    sprite(`${assets}/go`, { size: full }),
    text('gondola_go', 'button', { size: full, margin: [20, 10, 20, 16], fontSize: 62 }),
  );
  return container(
    {
      id: `wheel_${i}`,
      x: 262 * Math.sin(angle),
      y: -262 * Math.cos(angle),
      size: [600, 600],
      state: 'up',
      states: {
        up: on(`seat_${i}`, to({ scale: small })),
        growth: [sound(`${assets}/arrives`), on(`seat_${i}`, to({ scale: 0.72 }, 560, 'spring'))],
        disabled: to({ brightness: 0.35 }, 300),
        hide: to({ alpha: 0 }, 200),
      },
    },
    container(
      { id: `seat_${i}` },
      halo(800, '#1a0640', { alpha: 0.9 }),
      container(
        { id: `disc_${i}` },
        sprite(`${assets}/disc`, { size: full }),
        range(sectors).map((sector) =>
          container(
            { angle: (360 * sector) / sectors },
            text('', 'label', { id: `prize_${i}_${sector}`, y: -204, size: [130, 74], fontSize: 66 }),
          ),
        ),
      ),
      sprite(`${assets}/beam`, {
        id: `beam_${i}`,
        size: full,
        alpha: 0,
        blend: 'add',
        states: { win: [repeat(3, to({ alpha: 0.95 }, 110), to({ alpha: 0.15 }, 130)), to({ alpha: 0.8 }, 120)] },
      }),
      sprite(`${assets}/rim`, { size: full }),
      button_,
      sprite(`${assets}/pointer`, { id: `pointer_${i}`, at: 'top', y: -42, size: [80, 110], pivot: 'top' }),
    ),
  );
}

const betLabel = (id: string, look: Look): SourceNode =>
  looks(
    { id, ...look },
    {
      average_bet: text('gondola_average_bet', 'caption', { size: full, fontSize: 23 }),
      bet: text('gondola_bet', 'caption', { size: full, fontSize: 23 }),
    },
  );
const panel = (caption: Child, value: SourceNode, look: Look = {}): SourceNode =>
  container(
    { size: [250, 92], ...look },
    sprite('ui/panel-purple', { size: full }),
    container({ at: 'top', y: 8, size: [226, 28] }, caption),
    value,
  );
const flight = { static: to({ scale: 1 }), default: to({ alpha: 0 }), show: to({ alpha: [0, 1], scale: [0.4, 1.2] }, 300, 'spring') };
const flying = {
  ...flight,
  fly: to({ x: [-320, 0], scale: [1.8, 1] }, 480, 'in'),
  fly_toMultiplier: to({ x: [-320, 0], scale: [2, 1] }, 480, 'in'),
};

const additional = column(
  {
    id: 'additionalPanel',
    x: 460,
    gap: 14,
    size: ['own', 'own'],
    hidden: true,
    states: { show: [to({ visible: true }), to({ alpha: [0, 1] }, 300)] },
    narrow: { x: 350, scale: 0.86 },
    upright: { x: 0, y: 500, columns: 2 },
  },
  panel(betLabel('average_bet_label', { size: full }), text('', 'amount', { id: 'average_bet', y: 14, size: [220, 48], fontSize: 42 })),
  panel(
    text('gondola_counts', 'caption', { size: full, fontSize: 23 }),
    text('', 'amount', { id: 'total_multiplier', y: 14, size: [220, 48], fontSize: 42, states: flying }),
  ),
  panel(
    text('gondola_wheels_left', 'caption', { size: full, fontSize: 23 }),
    container(
      { id: 'wheelRemaining', y: 14, size: [220, 48], states: flying },
      text('', 'amount', { id: 'txt_remaining', size: full, fontSize: 42 }),
    ),
  ),
  panel(
    text('gondola_prizes', 'caption', { size: full, fontSize: 23 }),
    container(
      {
        id: 'prizes',
        y: 14,
        size: [220, 48],
        states: { static: to({ scale: 1 }), win: [sound('coins'), to({ scale: 1.35 }, 140), to({ scale: 1 }, 300, 'spring')] },
      },
      text('', 'amount', { id: 'txt_prizes', size: full, fontSize: 42 }),
    ),
  ),
);

/** It doesn't tell what it brings. */
const mysteryTicket = 3;
/** A ticket says how many wheels turn, and how often they count. */
const ticket = (i: number, colour: string): SourceNode =>
  button(
    `item_${i}`,
    { size: [240, 300], touchable: false, states: { bigHide: [sound('level-up'), to({ scale: 1.5, alpha: 0 }, 520, 'out')] } },
    container(
      floating(6, 2600 + i * 300),
      sprite(`${assets}/ticket-${colour}`, { size: full }),
      text('gondola_wheels', 'label', { at: 'top', y: 26, size: [200, 44], fontSize: 34 }),
      text('', 'shout', {
        id: `count_${i}`,
        ...(i === mysteryTicket ? { y: 32, size: [200, 160], fontSize: 150 } : { y: 4, size: [200, 120], fontSize: 116 }),
      }),
      text('', 'label', { id: `times_${i}`, at: 'bottom', y: -20, size: [190, 64], fontSize: 56 }),
    ),
  );

const choice = container(
  {
    id: 'choice',
    hidden: true,
    states: {
      show: [to({ visible: true }), par(to({ alpha: [0, 1] }, 220), on('tickets', to({ y: [500, 0] }, 620, 'spring')))],
      hide: [to({ alpha: 0 }, 220), to({ visible: false })],
    },
  },
  cover('#12042c'),
  scenery(assets, { brightness: 0.6 }),
  rays(1700, '#ff7ad9', { alpha: 0.25 }),
  container(
    { size: [1180, 640], fit: 0.96, narrow: { size: [1100, 720] }, upright: { size: [720, 1300] } },
    text('gondola_choose', 'shout', {
      at: 'top',
      y: 6,
      size: [1000, 110],
      fontSize: 76,
      wrap: true,
      upright: { y: 40, scale: 1.3, size: [520, 180] },
    }),
    row(
      { at: 'top', y: 122, gap: 12, size: ['own', 44], upright: { y: 300, scale: 1.4 } },
      betLabel('average_bet_label_start', { size: [150, 40] }),
      text('', 'amount', { id: 'count_bet', size: ['own', 44], fontSize: 38 }),
    ),
    row(
      {
        id: 'tickets',
        at: 'bottom',
        y: -60,
        gap: 36,
        size: ['own', 'own'],
        narrow: { y: -110, gap: 20 },
        upright: { flow: 'down', columns: 2, y: -30, scale: 1.28 },
      },
      ['blue', 'gold', 'red', 'purple'].map((colour, i) => ticket(i, colour)),
    ),
  ),
);

const mystery = container(
  { id: 'mystery', hidden: true, states: { show: [to({ visible: true }), to({ alpha: [0, 1] }, 200)], hide: to({ visible: false }) } },
  cover('#12042c'),
  halo(900, '#ff5ac0'),
  row(
    { gap: 30, size: ['own', 'own'] },
    numberReel('mysteryWheelCount', 'counter', 10, 'counter_end'),
    sprite(`${assets}/hero`, { size: [170, 170] }),
    numberReel('mysteryMultiplier', 'mysteryMultiplier', 14, 'mysteryMultiplier_end'),
  ),
);

export default scene(
  'MultiWheel/Gondolas/game/scene@.object',
  container(
    {},
    world(assets),
    speaker('sound_wheelBg', `${assets}/music`, { loop: true, category: 'music' }),
    container(
      { id: 'main_mc', states: { transition: [to({ scale: [1.5, 1], alpha: [0, 1] }, 700), wait(120)], game: to({ alpha: 1, scale: 1 }) } },
      container(
        { x: -130, size: [700, 700], narrow: { x: -130, scale: 0.9 }, upright: { x: 0, y: -20 } },
        rays(1300, '#ffb0e8', { alpha: 0.45 }),
        sprite(`${assets}/stand`, { y: 360, size: [600, 760], upright: { size: [440, 760] } }),
        sprite(`${assets}/big-wheel`, { size: full }),
        container({ id: 'wheelPinCenter', size: [2, 2] }),
        range(10).map(gondola),
      ),
      additional,
      text('', 'amount', {
        id: 'average_betFly',
        x: 460,
        y: -160,
        size: [220, 60],
        fontSize: 54,
        alpha: 0,
        states: flight,
        narrow: { x: 350 },
        upright: { x: -130, y: 440 },
      }),
      text('', 'shout', { id: 'total_win', at: 'bottom', y: -8, size: [700, 90], fontSize: 80 }),
    ),
    sprite(`${assets}/popcorn`, { at: 'bottom left', x: 10, y: -6, size: [140, 140], ...floating(5) }),
    choice,
    mystery,
    helpButtons(),
    helpPage('gondola_help', 'gondola_help_reward', [`${assets}/ticket-gold`, `${assets}/hero`, 'ui/coins-4']),
    finale(
      { hero: `${assets}/hero`, tint: '#ff7ad9', ribbon: 'purple' },
      looks(
        { id: 'EndPopupBonusCrazeId', at: 'top right', x: -108, y: 4, size: [150, 150], upright: { x: -20, y: 40, scale: 1.4 } },
        {
          default: container({}),
          show: container(
            {},
            sprite('ui/burst-gold', { size: full }),
            text('gondola_reward', 'label-burst', { size: [120, 60], fontSize: 26 }),
          ),
        },
      ),
    ),
  ),
);

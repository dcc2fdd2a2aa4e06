import {
  button,
  container,
  fill,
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
  sprite,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { cover, floating, halo } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { beams, moment } from '../../look/moment.ts';
import {
  finale,
  numberReel,
  opening,
  safeRoom,
  scenery,
  soundState,
  startPopup,
  tallSafeRoom,
  world,
  worldWith,
} from '../../look/parts.ts';

const chosen = {
  win: [sound('level-up'), to({ scale: 1.16 }, 200, 'spring'), repeat(2, to({ brightness: 1.3 }, 120), to({ brightness: 1 }, 160))],
  left: to({ brightness: 0.45, scale: 0.88 }, 260),
};

// --- banners in a castle -------------------------------------------------------------------------------------------

const banners = 'BonusBanners';
const banner = (i: number): SourceNode =>
  button(
    `item_${i}`,
    {
      x: (i - 2) * 226,
      y: Math.abs(i - 2) * -16 + 24,
      size: [210, 420],
      narrow: { x: (i - 2) * 180, scale: 0.82 },
      upright: { x: (i < 3 ? i - 1 : i - 3.5) * 236, y: i < 3 ? -190 : 262, scale: 0.98 },
      touchable: false,
      states: chosen,
    },
    container(
      {
        states: {
          wave: [
            wait(i * 260),
            repeat(Infinity, to({ skewX: 2.5 }, 900, 'linear'), to({ skewX: -2.5 }, 1800, 'linear'), to({ skewX: 0 }, 900, 'linear')),
          ],
        },
        state: 'wave',
      },
      sprite(`${banners}/banner-${i}`, { size: full }),
      text('', 'shout', { id: `fs_count_${i}`, y: -76, size: [170, 120], fontSize: 106 }),
      text('calls_free_spins', 'label', { y: 2, size: [170, 40], fontSize: 28 }),
      text('', 'amount', { id: `multiplier_count_${i}`, y: 70, size: [170, 76], fontSize: 68 }),
    ),
  );
/** Stands in the ground behind its banner. */
const pole = (i: number): SourceNode =>
  sprite(`${banners}/pole`, {
    x: (i - 2) * 226,
    y: 36,
    size: [60, 570],
    narrow: { x: (i - 2) * 180, y: 52, size: [60, 510] },
    upright: { x: (i < 3 ? i - 1 : i - 3.5) * 236, y: i < 3 ? 99 : 294, size: [60, i < 3 ? 1050 : 590] },
  });
const castle = container(
  { id: 'game', states: { gameIntro: opening('heading', 'banners').show } },
  world(banners),
  range(5).map((i) => soundState(`sound_click_${i}`, `${banners}/horn-${i}`)),
  container(
    safeRoom,
    text('calls_banners', 'shout', {
      id: 'heading',
      at: 'top',
      y: 6,
      size: [900, 100],
      fontSize: 66,
      upright: { y: 50, size: [500, 170] },
      wrap: true,
    }),
    container({ id: 'banners', y: 34, upright: { y: 30 } }, range(5).map(pole), range(5).map(banner)),
  ),
  container(
    { id: 'mystery', hidden: true, states: { show: [to({ visible: true }), to({ alpha: [0, 1] }, 200)], hide: to({ visible: false }) } },
    cover('#1c0a3c'),
    halo(900, '#c88aff'),
    row(
      { gap: 30, size: ['own', 'own'] },
      numberReel('mysteryFSCount', 'FS_counter', 9, 'FS_counter_end'),
      numberReel('mysteryMultiplier', 'multi_counter', 9, 'multi_counter_end'),
    ),
  ),
  finale({ hero: `${banners}/hero`, tint: '#ffd858', title: 'calls_free_spins', ribbon: 'gold' }),
);

// --- balloons over the clouds --------------------------------------------------------------------------------------

const balloons = 'BonusBalloons';
const places = [[-460, 30], [-240, -70], [0, 40], [240, -70], [460, 30]] as const; // prettier-ignore
const uprightPlaces = [[-200, -330], [200, -260], [0, -20], [-200, 250], [200, 310]] as const; // prettier-ignore
const balloon = (i: number): SourceNode =>
  button(
    `item_${i}`,
    {
      x: places[i]![0],
      y: places[i]![1],
      size: [230, 340],
      narrow: { x: places[i]![0] * 0.79, scale: 0.78 },
      upright: { x: uprightPlaces[i]![0], y: uprightPlaces[i]![1] },
      touchable: false,
      states: {
        win: [sound('level-up'), to({ scale: 1.2 }, 260, 'spring'), wait(240)],
        left: par(to({ y: -900 }, 900, 'in'), to({ alpha: 0 }, 900, 'in')),
      },
    },
    container(
      floating(14, 2800 + i * 420),
      sprite(`${balloons}/balloon-${i}`, { size: full }),
      text('', 'amount', { id: 'freespins_text', y: -56, size: [180, 72], fontSize: 56 }),
    ),
  );
const farBalloon = (i: number, ms: number, place: Look): SourceNode =>
  container(place, sprite(`${balloons}/balloon-${i}`, { size: full, ...floating(12, ms) }));
const sky = container(
  { id: 'game', states: opening('heading', 'balloons') },
  world(balloons),
  container(
    tallSafeRoom,
    container({ id: 'balloons', y: 36 }, range(5).map(balloon)),
    text('calls_balloons', 'shout', {
      id: 'heading',
      at: 'top',
      y: 6,
      size: [900, 100],
      fontSize: 64,
      upright: { y: 70, size: [520, 180] },
      wrap: true,
    }),
    // White words would be lost on the clouds.
    container(
      { at: 'bottom', y: -14, size: [900, 62], upright: { y: -30, size: [600, 108] } },
      sprite('ui/panel-purple', { size: full }),
      text('calls_balloons_hint', 'label', { size: full, margin: [28, 8, 28, 12], wrap: true, fontSize: 31 }),
    ),
  ),
  container(
    {
      id: 'won',
      hidden: true,
      states: {
        show: [to({ visible: true }), sound('big-win'), par(to({ alpha: [0, 1] }, 200), on('win_icon', to({ y: [-500, 0] }, 800, 'out')))],
        hide: [to({ alpha: 0 }, 180), to({ visible: false })],
      },
    },
    cover('#2c1c6c'),
    scenery(balloons, { tint: '#b4a0ff' }),
    beams('#ffd0f0', 0.3),
    farBalloon(0, 4200, { at: 'top right', x: -36, y: 40, size: [122, 180], upright: { x: -20, y: 620, size: [150, 222] } }),
    farBalloon(2, 3600, {
      at: 'bottom left',
      x: 36,
      y: -36,
      size: [108, 160],
      upright: { at: 'top left', x: 20, y: 560, size: [122, 180] },
    }),
    container(
      { ...moment.page, size: [960, 640] },
      looks(
        { id: 'win_icon', x: -250, size: [230, 340], scale: 1.85, upright: { at: 'top', x: 0, y: 0, scale: 1.85 } },
        Object.fromEntries(range(5).map((i) => [`balloon_${i}`, sprite(`${balloons}/balloon-${i}`, { size: full })])),
      ),
      text('', 'shout', {
        id: 'txt_freeSpins',
        x: 220,
        y: -150,
        size: [250, 120],
        fontSize: 112,
        scale: 2,
        upright: { x: 0, y: 110, scale: 2 },
      }),
      text('calls_free_spins', 'title', {
        id: 'txt',
        x: 220,
        y: 40,
        size: [300, 60],
        fontSize: 48,
        scale: 1.7,
        upright: { x: 0, y: 310, scale: 1.8, size: [380, 60] },
      }),
      captionButton('btn_start', 'bonus_start', {
        ...moment.button,
        x: 220,
        y: -70,
        scale: 1.3,
        upright: { ...moment.button.upright, x: 0 },
      }),
    ),
  ),
);

// --- sun and moon --------------------------------------------------------------------------------------------------

const heavens = 'BonusSunAndMoon';
const half = (i: number): SourceNode =>
  button(
    `item_${i}`,
    {
      x: i ? 300 : -300,
      y: 20,
      size: [480, 560],
      narrow: { x: i ? 236 : -236, scale: 0.92 },
      upright: { x: 0, y: i ? 330 : -250, scale: 0.98 },
      touchable: false,
      states: { ...chosen, win: [chosen.win, wait(300)] },
    },
    halo(640, i ? '#6a8aff' : '#ffd040', { alpha: 0.7 }),
    sprite(`${heavens}/${i ? 'moon' : 'sun'}`, { at: 'top', size: [270, 270], ...floating(9, i ? 3600 : 2800) }),
    container(
      { at: 'bottom', size: [430, 280] },
      sprite(i ? 'ui/panel-blue' : 'ui/panel-gold', { size: full }),
      row(
        { at: 'top', y: 18, gap: 20, size: ['own', 88] },
        text('', 'shout', { id: `txt_freeSpins_${i}`, size: ['own', 88], fontSize: 80 }),
        text('calls_free_spins', 'label', { size: ['own', 50], fontSize: 38 }),
      ),
      text('', 'label', { id: `txt_game_${i}`, y: 24, size: [390, 42], fontSize: 30 }),
      text('', 'label', { id: `txt_wild_${i}`, y: 82, size: [390, 42], fontSize: 30 }),
    ),
  );
const dayAndNight = container(
  { id: 'game', states: opening('heading', 'halves') },
  worldWith('bg_sound', heavens),
  container(
    {
      id: 'background',
      states: {
        day: on('light', to({ tint: '#ffd040' }), to({ alpha: 0.6 }, 500)),
        night: on('light', to({ tint: '#0a1450' }), to({ alpha: 0.7 }, 500)),
      },
    },
    fill('#ffffff', { id: 'light', alpha: 0 }),
  ),
  soundState('vo_make_a_choice', `${heavens}/choose`),
  container(
    tallSafeRoom,
    text('calls_sun_or_moon', 'shout', { id: 'heading', at: 'top', y: 2, size: [760, 90], fontSize: 64, upright: { y: 70 } }),
    container({ id: 'halves', y: 20 }, range(2).map(half)),
  ),
);
const start = startPopup(
  {
    assets: heavens,
    title: 'calls_sun_or_moon',
    hint: 'calls_feature_hint',
    ground: '#0a1450',
    tint: '#a8c0ff',
    button: ['btn_close', 'calls_choose'],
    arrives: to({ angle: [-180, 0] }, 900, 'out'),
  },
  sprite(`${heavens}/sun`, { x: -115, size: [220, 220], upright: { x: -76, y: -48, scale: 0.84 } }),
  sprite(`${heavens}/moon`, { x: 115, size: [220, 220], upright: { x: 76, y: 48, scale: 0.84 } }),
);

export default [
  scene(`${banners}/scene@.object`, castle),
  scene(`${balloons}/scene@.object`, sky),
  scene(`${heavens}/scene@.object`, dayAndNight),
  scene(`${heavens}/sceneStart@.object`, start),
];

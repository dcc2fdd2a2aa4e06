import { container, full, holder, on, par, raise, row, scene, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays, withIcon } from '../../framework/look/parts.ts';
import { bulbs } from '../../framework/look/popups.ts';
import { lastOffer, leaveSale, saleOnScreen } from '../../framework/look/sale.ts';
import { card } from '../../framework/look/theme.ts';
import { resultPanel, showScreen, showThemes, shuffleBox, winNumber } from './show.ts';

const theme = showThemes.deluxe;

/** Light runs down the globe, and each row of balls is worth more when it has passed. */
const sweep = container(
  {
    id: 'fx_ball_number',
    alpha: 0,
    states: {
      default: to({ alpha: 0 }),
      multiply: [
        to({ alpha: [0, 0.9], y: -210 }, 100),
        [0, 1, 3, 5, 7, 9].map((ball) => [
          sound('LottoBonus/badge', 0.3),
          raise(`animationDoneBall${ball}`),
          to({ y: -130 + ball * 38 }, 130, 'linear'),
        ]),
        to({ alpha: 0 }, 120),
      ],
    },
  },
  halo(560, '#ffe98a', { blend: 'add', scale: 1 }),
);

/** Large balls that multiply all that the others have won. The last is the best. */
const strongBalls = row(
  { id: 'strongBalls', at: 'bottom', y: -10, gap: 4, upright: { y: -24 } },
  ['BallAnimation_1', 'BallAnimation_2', 'BallAnimation_max'].map((id, i) =>
    container(
      { size: [i === 2 ? 116 : 96, 116] },
      holder(id, {
        size: i === 2 ? [116, 116] : [96, 96],
        states: { init: to({ alpha: 0 }), showStatic: [to({ alpha: 1 }), to({ scale: [0, 1] }, 380, 'spring')] },
        state: 'init',
      }),
    ),
  ),
);

const winUpTo = container(
  { id: 'intro', at: 'top', y: 96, size: [560, 154], upright: { y: 0, size: [660, 124] } },
  card(theme, { edge: 'gold' }, rays(600, '#ffffff', { alpha: 0.16 })),
  container({ upright: { gone: true } }, bulbs([560, 154], 40)),
  container(
    { at: 'left', x: 22, size: [146, 120], upright: { size: [146, 104] } },
    text('', 'title', { id: 'ballsCountTxt', at: 'top', size: [120, 80], fontSize: 76 }),
    text('lotto_balls', 'label', { at: 'bottom', size: ['100%', 34], fontSize: 28 }),
  ),
  container(
    { at: 'right', x: -22, size: [360, 116], upright: { size: [440, 104] } },
    text('lotto_win_up_to', 'label', { at: 'top', size: ['100%', 34], fontSize: 28 }),
    withIcon('ui/coin', 60, text('', 'shout', { id: 'introWinTxt', size: ['own', 76], fontSize: 62 }), {
      at: 'bottom',
      size: ['own', 76],
      fit: 1,
    }),
  ),
  container(
    { id: 'extraBall', at: 'top left', x: -30, y: -36, size: [104, 104], angle: -10, hidden: true },
    sprite('ui/burst-green', { size: full }),
    text('lotto_extra_ball', 'label-burst', { size: full, margin: 16, wrap: true }),
  ),
);

const shuffle = shuffleBox(
  'deluxe',
  { id: 'buy_btn_anim', at: 'top', y: 60, size: [420, 240] },
  text('lotto_yours', 'title', { at: 'top', size: [540, 70], fontSize: 46 }),
);

const places = [1, 2, 3, 4, 5];
/** So many of the places, from the first. */
const shown = (count: number) =>
  places.map((place) =>
    on(
      `TextAnimation${place}`,
      to({ visible: place <= count, scale: 0 }),
      place <= count ? [wait(440 + place * 260), sound('LottoBonus/drawn', 0.6), to({ scale: 1 }, 380, 'spring')] : [],
    ),
  );
const ballStates = (prefix: string, scale: number) =>
  Object.fromEntries(
    places.map((count) => [`${prefix}${count}`, [to({ scale: count === places.length ? 1 : scale }), par(...shown(count))]]),
  );

const result = resultPanel(
  'deluxe',
  [570, 346],
  { at: 'top', y: 4, upright: { size: [660, 340] } },
  row(
    { id: 'ball_states', at: 'top', y: 18, gap: 4, states: { ...ballStates('balls', 1.2), ...ballStates('strongBalls', 1.4) } },
    places.map((place) => holder(`TextAnimation${place}`, { size: [106, 106] })),
  ),
  text('lotto_you_win', 'label', { y: -14, size: ['90%', 40], fontSize: 30 }),
  winNumber({ y: 52 }),
);

const deluxe = container(
  { size: [176, 58] },
  sprite('ui/ribbon-gold', { size: full }),
  text('lotto_deluxe', 'label', { size: full, margin: [38, 4, 38, 8], fontSize: 30 }),
);
const column = container(
  { x: 318, size: [590, 690], upright: { x: 0, y: 398, size: [690, 500] } },
  container({ at: 'top', x: 124, y: 10, size: [176, 58], narrow: { x: 140 }, upright: { gone: true } }, deluxe),
  winUpTo,
  container(
    { at: 'top', y: 266, size: ['100%', 424], upright: { y: 134, size: ['100%', 390] } },
    holder('stampCardProgressBox', { at: 'top', y: -30, size: ['100%', 40] }),
    saleOnScreen('lotto_offer', holder('extraBenefitsBox', { y: 10, size: [420, 70] })),
    shuffle,
    result,
  ),
);

const screen = showScreen(
  'deluxe',
  {
    x: -300,
    marquee: { at: 'top', x: 188, y: 4, scale: 0.92, upright: { x: 0, y: 131, scale: 1.1 } },
    globe: { upright: { x: 0, y: -180, scale: 0.9 } },
    inGlobe: sweep,
    introEnds: ['badgesAnim'],
  },
  [
    container(
      { x: -300, y: 8, size: [600, 690], upright: { x: 0, y: -180 } },
      strongBalls,
      row({ id: 'clubIndication', at: 'bottom left', x: 20, y: -56, gap: 8 }),
      holder('lotoBonusBadgesHolder', { y: -40, size: [520, 130] }),
    ),
    column,
  ],
  [
    holder('disclaimerContainer', {
      at: 'bottom',
      x: 318,
      y: 20,
      size: [560, 24],
      safe: true,
      narrow: { x: 235, y: 2, scale: 0.8 },
      upright: { x: 0, y: -4 },
    }),
    container({ at: 'top', y: 88, size: [176, 58], safe: true, gone: true, upright: { gone: false } }, deluxe),
    leaveSale,
  ],
);

export default [
  scene('LottoBonus/DeluxeBonusScreen/scene@.object', screen),
  scene('LottoBonus/AreYouSure/scenePopup@.object', lastOffer('teal', 'lotto_sure_title', 'lotto_sure_line', 'lotto_sure_leave')),
];

import { container, forever, full, holder, on, par, raise, row, scene, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { glint, halo, rays, withIcon } from '../../framework/look/parts.ts';
import { bulbs } from '../../framework/look/popups.ts';
import { card } from '../../framework/look/theme.ts';
import { ballsArrive, curtainRises, globe, marquee, purse, resultPanel, showThemes, skipButton, stageOf, winNumber } from './show.ts';

const theme = showThemes.free;

const winUpTo = container(
  { id: 'intro', at: 'left', x: 0, y: 50, size: [336, 330], upright: { at: 'top', x: 0, y: 176, size: [620, 150] } },
  card(theme, { edge: 'gold' }, rays(460, '#ffffff', { alpha: 0.14 })),
  container({ upright: { gone: true } }, bulbs([336, 330], 42)),
  text('lotto_win_up_to', 'label', {
    at: 'top',
    y: 24,
    size: ['90%', 36],
    fontSize: 28,
    upright: { at: 'top left', x: 24, y: 18, size: [250, 34] },
  }),
  text('', 'shout', {
    id: 'maxMultiplierTxt',
    y: -20,
    size: [300, 130],
    fontSize: 116,
    upright: { at: 'right', x: -16, y: 0, size: [270, 120] },
  }),
  container(
    { at: 'bottom', y: -28, size: [300, 66], upright: { at: 'bottom left', x: 20, y: -18 } },
    sprite('ui/field', { size: full }),
    withIcon('ui/coin', 48, text('', 'amount', { id: 'introWinTxt', size: ['own', 54], fontSize: 32 })),
  ),
);

const shuffle = container(
  {
    id: 'shuffle',
    at: 'right',
    y: 20,
    size: [336, 360],
    hidden: true,
    upright: { at: 'bottom', y: -40, size: [620, 260] },
    states: {
      Show: [to({ visible: true }), to({ alpha: [0, 1], y: [40, 0] }, 300)],
      Hide: [to({ alpha: 0 }, 140), to({ visible: false })],
    },
  },
  text('lotto_hint', 'title', { at: 'top', size: ['100%', 130], wrap: true, fontSize: 44, upright: { size: ['100%', 70] } }),
  container(
    {
      y: 32,
      size: [320, 116],
      upright: { y: 20 },
      state: 'call',
      states: { call: forever(to({ scale: 1.05 }, 500), to({ scale: 1 }, 500)) },
    },
    halo(460, theme.glow, { alpha: 0.5 }),
    captionButton('btnShuffle', 'lotto_shuffle', { size: [320, 116], fontSize: 52 }),
  ),
  row({ id: 'clubIndication', at: 'bottom', gap: 8, upright: { at: 'bottom left', x: 20, y: -30 } }),
);

/** Stands in front of the globe, whose other balls have come to rest. */
const drawn = resultPanel(
  'free',
  [404, 430],
  { at: 'right', x: 6, y: 20, upright: { at: 'bottom', x: 0, y: -70, size: [620, 370] } },
  container(
    {
      id: 'ballFinish',
      at: 'top',
      y: -76,
      size: [230, 230],
      states: {
        default: [sound('LottoBonus/drawn'), to({ scale: [0.2, 1] }, 460, 'spring'), forever(to({ y: -8 }, 900), to({ y: 0 }, 900))],
      },
    },
    halo(420, '#ffe25a', { alpha: 0.8 }),
    holder('finishBall', { size: full }),
    glint(80, { x: 84, y: -84 }, 2400),
  ),
  text('lotto_you_win', 'label', { y: -38, size: ['90%', 40], fontSize: 32 }),
  winNumber({ y: 24 }),
  holder('badgesHolder', { at: 'bottom', y: -62, size: ['96%', 86] }),
);

export default scene(
  'LottoBonus/FreeBonusScreen/scene@.object',
  container(
    { states: curtainRises() },
    stageOf('free', 0),
    container(
      {
        id: 'lottobonus',
        size: [1240, 706],
        fit: 1,
        upright: { size: [706, 1330] },
        states: {
          introAnimationLottoBonus: [
            par(
              on('globe', to({ scale: [0.4, 1] }, 520, 'spring')),
              on('intro', to({ scale: 0 }), wait(320), to({ scale: [0.4, 1] }, 400, 'spring')),
              ballsArrive,
            ),
            raise('show_clubV2Panel'),
            raise('hideIntroSkipBtn'),
            raise('introAnimFinished'),
          ],
          shuffleAnimationLottoBonus: [on('globe', forever(to({ angle: 0.7 }, 60), to({ angle: -0.7 }, 60)))],
          summaryAnimationLottoBonus: [on('globe', to({ angle: 0 }, 80)), on('result', to({ visible: true })), raise('showOutroSkipBtn')],
        },
      },
      marquee({ at: 'left', x: -2, y: -196, upright: { at: 'top', x: 0, y: 66, scale: 1.2 } }),
      globe('free', { y: 8, upright: { y: 0, scale: 0.98 } }),
      winUpTo,
      shuffle,
      drawn,
    ),
    purse,
    skipButton,
  ),
);

import {
  apart,
  container,
  forever,
  frames,
  full,
  holder,
  looks,
  on,
  par,
  raise,
  row,
  scene,
  sound,
  sprite,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { floating, glint, halo, withIcon } from '../../../framework/look/parts.ts';
import { stage } from '../../../framework/look/popups.ts';
import { card, golden, themes } from '../../../framework/look/theme.ts';
import { toast, toastCard } from '../../../framework/look/toast.ts';

const notification = container(
  {
    id: 'levelUpContainer',
    size: [560, 96],
    states: {
      show: [
        par(
          to({ y: [-60, 0] }, 340, 'spring'),
          to({ alpha: [0, 1] }, 140),
          on('star', to({ scale: [2, 1], angle: [-90, 0] }, 420, 'spring')),
        ),
        wait(300),
        raise('StartCoinsAnimation'),
        wait(2000),
        raise('AnimationFinished'),
      ],
      hide: par(to({ y: -40 }, 180, 'in'), to({ alpha: 0 }, 180, 'in')),
    },
  },
  toastCard(themes.royal, sprite('ui/star', { id: 'star', size: [124, 124] }), glint(56, { at: 'top right' }, 1400)),
  text('levelUp_title', 'caption', { at: 'left', x: 120, y: -23, size: [200, 34], fontSize: 28, align: 'left' }),
  text('', 'title', { id: 'newLevelTxt', at: 'left', x: 120, y: 14, size: [190, 50], fontSize: 42, align: 'left' }),
  container({ at: 'left', x: 326, y: -24, size: [196, 36] }, row({ id: 'extraPoints', at: 'left', gap: 12, fit: 1 })),
  container(
    {
      id: 'reward',
      at: 'left',
      x: 326,
      y: 15,
      size: [214, 52],
      state: 'alone',
      states: { alone: to({ y: -15, scale: 1.1 }), belowPoints: to({ y: 0, scale: 1 }) },
    },
    sprite('ui/coin', { id: 'coinIcon', at: 'left', size: [48, 48] }),
    text('', 'amount', { id: 'rewardTxt', at: 'left', x: 56, size: [150, 50], fontSize: 40, align: 'left' }),
  ),
  captionButton('shareBtn', 'toast_share', {
    colour: 'blue',
    at: 'bottom right',
    x: -8,
    y: 38,
    size: [120, 50],
    narrow: { at: 'top right', x: -44, y: -38 },
  }),
  closeButton('closeBtn', { x: 14, y: -10, size: 44 }),
);

const bigLevel = toast(
  toastCard(themes.lava, holder('coinsHolder')),
  text('levelUp_bigLevel', 'title', { at: 'left', x: 126, size: [200, 50], fontSize: 38, align: 'left' }),
  withIcon('ui/coin', 46, text('', 'amount', { id: 'coinsRewardTxt', size: [156, 50], fontSize: 38, align: 'left' }), {
    at: 'right',
    x: -16,
  }),
);

const rewardCard = container(
  {
    size: [224, 186],
    upright: { size: [224, 330] },
    state: 'show',
    states: { show: [to({ scale: [0, 0] }), wait(380), to({ scale: 1 }, 320, 'spring')] },
  },
  looks(
    { id: 'cardLook' },
    {
      item: card({ ...themes.house, light: '#d070ff', dark: '#6318c0' }, { edge: 'gold' }),
      coins: card({ ...golden, light: '#ffc83a', dark: '#c85a08' }, { edge: 'gold' }),
      maxBet: card(
        { ...themes.candy, light: '#ff78a8', dark: '#a80c50' },
        { edge: 'gold' },
        sprite('LevelUp/max-bet', { at: 'top', y: 12, size: [98, 98], upright: { y: 44, size: [160, 160] } }),
      ),
    },
  ),
  halo(190, '#ffffff', { y: -30, alpha: 0.3 }),
  holder('rewardIcon', { at: 'top', y: 12, size: [130, 98], upright: { y: 44, size: [196, 160] } }),
  text('', 'title', { id: 'rewardTxt', at: 'bottom', y: -36, size: [196, 42], fontSize: 36, upright: { y: -58 } }),
  text('', 'label-small', { id: 'rewardNameTxt', at: 'bottom', y: -12, size: [196, 26], upright: { y: -24 } }),
);

const turn = [1, 2, 3, 4, 5, 6, 5, 4, 3, 2].map((i) => `fx/coin-${i}`);
const fallingCoin = (i: number) =>
  frames(turn, {
    x: (i % 2 ? 1 : -1) * (150 + ((i * 137) % 560)),
    size: [44 + ((i * 7) % 30), 44 + ((i * 7) % 30)],
    angle: i * 47,
    state: 'fall',
    states: {
      fall: par(forever(to({ frame: [0, turn.length] }, 700 + (i % 5) * 90, 'linear')), [
        to({ y: [-860 + ((i * 331) % 1500), 860] }, 3400 - ((i * 331) % 1500) * 2, 'linear'),
        forever(to({ y: [-860, 860] }, 3400, 'linear')),
      ]),
    },
  });

const springs = (id: string) => on(id, par(to({ scale: [0.3, 1] }, 380, 'spring'), to({ alpha: [0, 1] }, 120)));
const superLevel = container(
  {
    states: {
      show: [
        sound('level-up'),
        par(to({ alpha: [0, 1] }, 140), apart(110, springs('stars'), springs('ribbon'), wait(0), springs('collect'))),
      ],
      hide: to({ alpha: 0 }, 200, 'in'),
    },
  },
  stage(
    'blue',
    Array.from({ length: 26 }, (_, i) => fallingCoin(i)),
  ),
  container(
    { size: [740, 690], fit: 0.96, upright: { size: [740, 1240] } },
    container(
      { id: 'stars', at: 'top', size: [540, 300], upright: { y: 60, scale: 1.8 } },
      [-1, 1].map((side) =>
        container(
          { x: side * 198, y: 22, size: [128, 128], angle: side * 14, upright: { x: side * 130, y: -112 } },
          sprite('ui/star', { size: full, ...floating(6, 2600, (side + 1) / 3) }),
        ),
      ),
      sprite('LevelUp/star', { y: 4, size: [320, 320] }),
      text('', 'label', { id: 'superLevelTxt', y: 16, size: [130, 96], fontSize: 84 }),
      glint(100, { x: 94, y: -58 }, 1800),
      glint(70, { x: -80, y: -92 }, 2700),
    ),
    container(
      { id: 'ribbon', at: 'top', y: 246, size: [640, 88], scale: 1.16, upright: { y: 488, size: [640, 112] } },
      sprite('ui/ribbon-red', { size: full }),
      text('levelUp_title', 'title', { size: full, margin: [72, 8, 72, 10] }),
    ),
    container({ at: 'top', y: 380, size: [716, 186], upright: { y: 664, size: [716, 330] } }, row({ id: 'rewardCards', gap: 16, fit: 1 })),
    container(
      { id: 'collect', at: 'bottom', y: -12, size: [320, 96], upright: { scale: 1.5 } },
      captionButton('levelUpCollectBtn', 'kit_collect', { size: [320, 96] }),
    ),
  ),
);

export default [
  scene('Notification/LevelUpExtended/screenNode.sceneLevelUpNotification@.object', notification),
  scene(
    'Notification/LevelUpExtended/scenePoints.object',
    row({ gap: 6 }, holder('pointsIcon', { size: [32, 32] }), text('', 'label-small', { id: 'pointsTxt', fontSize: 28 })),
  ),
  scene('Notification/LevelUpExtended/sceneBigLevelTooltip.object', bigLevel),
  scene('Coins/sceneLevelUpCoins.object', sprite('CoinsVerticalLevelUp/coins', { size: [140, 140], ...floating(4) })),
  scene('LevelUp/sceneRewardCard.object', rewardCard),
  scene('LevelUp/sceneSuperLevelPopup@.object', superLevel),
];

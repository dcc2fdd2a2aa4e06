import {
  button,
  column,
  container,
  fill,
  forever,
  full,
  holder,
  type Look,
  on,
  par,
  row,
  scene,
  sprite,
  type Step,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { badge, field, glint, halo, spinner } from '../../framework/look/parts.ts';
import type { BarBonusKind } from './bonus-button.ts';

const number = (id: string) => text('', 'number', { id, size: full, margin: [12, 2, 12, 4], fontSize: 28 });
const waiting = column(
  { id: 'waiting', at: 'right', x: -8, gap: 2, size: [200, 'own'] },
  text('', 'caption', { id: 'nextTxt', size: ['100%', 22] }),
  field({ size: ['100%', 42] }, container({}, number('timerTxt'), number('daysTxt'))),
);

const ready = container(
  {
    id: 'ready',
    at: 'right',
    size: [224, 86],
    states: { breathe: forever(to({ scale: 1.03 }, 1200, 'linear'), to({ scale: 1 }, 1200, 'linear')) },
    state: 'breathe',
  },
  captionButton('collectBtn', '', {
    colour: 'gold',
    textId: 'collectTxt',
    size: full,
    fontSize: 33,
    below: text('', 'caption-dark', { id: 'bonusTxt', size: ['100%', 22] }),
  }),
  glint(50, { at: 'top right', x: -6, y: 2 }),
);

const rattle = forever(wait(2400), to({ angle: -7 }, 70), to({ angle: 6 }, 100), to({ angle: -4 }, 90), to({ angle: 0 }, 160, 'spring'));

const look = (kind: BarBonusKind, picture: string, tint = '#ffffff'): Step => {
  const isReady = !kind.endsWith('TIMER');
  return [
    on('bonusIcon', to({ picture, tint, angle: 0 })),
    ['ready', 'bonusHalo'].map((id) => visible(id, isReady)),
    visible('waiting', !isReady),
    visible('timerTxt', kind !== 'LOTTO_TIMER'),
    visible('daysTxt', kind === 'LOTTO_TIMER'),
    par(to({ alpha: [0, 1] }, 400), on('bonusIcon', to({ scale: [0.6, 1] }, 400, 'spring'))),
    isReady ? on('bonusIcon', rattle) : [],
  ];
};
const bonusLooks: Record<BarBonusKind, Step> = {
  TIMER: look('TIMER', 'ui/chest'),
  PIPVAULT_TIMER: look('PIPVAULT_TIMER', 'BottomBar2023/dice'),
  LOTTO_TIMER: look('LOTTO_TIMER', 'BottomBar2023/lotto'),
  FREE_COINS: look('FREE_COINS', 'ui/chest-open'),
  MEGA_BONUS: look('MEGA_BONUS', 'ui/wheel'),
  LOTTO_BONUS: look('LOTTO_BONUS', 'BottomBar2023/lotto'),
  DICE_BONUS: look('DICE_BONUS', 'BottomBar2023/dice'),
  GOLDEN_DICE_BONUS: look('GOLDEN_DICE_BONUS', 'BottomBar2023/dice', '#ffd23c'),
};

const booster = (picture: string, id: string) => [
  sprite('ui/progress-track', { size: [112, 28] }),
  sprite(picture, { at: 'left', x: -10, size: [40, 40] }),
  text('', 'label-small', { id, x: 12, size: [76, 26] }),
];

/** Units of the bar on an upright screen, where its icons may need two lines. */
const uprightHeight = 192;

const hill = container(
  { at: 'bottom', size: [500, 116], narrow: { size: [460, 116] }, upright: { y: 12 - uprightHeight, size: [424, 144] } },
  sprite('BottomBar2023/hill', { at: 'top', size: ['100%', 40], upright: { gone: true } }),
  sprite('BottomBar2023/hill-upright', { at: 'top', size: full, gone: true, upright: { gone: false } }),
  // Upright, the boosters stand on the hill: above it are the names of machines.
  container(
    { upright: { flow: 'down', size: ['own', 'own'] } },
    container(
      { at: 'top', y: -22, size: ['own', 36], upright: { x: 48, y: 0, size: [224, 33] } },
      row(
        { gap: 22, size: ['own', 36], upright: { gap: 16, fit: 1 } },
        button('megaBonanzaContainer', { size: [112, 36], hidden: true }, booster('BottomBar2023/bonanza', 'bonanzaTxt')),
        button('pipvaultInfo', { size: [112, 36], hidden: true }, booster('BottomBar2023/dice', 'pipvaultTxt')),
        button('hrPowerContainer', { size: [112, 36], hidden: true }),
      ),
    ),
    container(
      { id: 'bonus', y: 4, size: [320, 90], states: bonusLooks, state: 'TIMER' },
      container(
        { at: 'left', size: [88, 88] },
        halo(170, '#ffe46a', { id: 'bonusHalo', alpha: 0.7 }),
        sprite('ui/chest', { id: 'bonusIcon', size: full }),
        holder('coinsHolder'),
      ),
      waiting,
      ready,
    ),
  ),
);

/** Half of the hill, which upright stands above the icons. */
const middle = 176;

/** Icons close up towards the edge, and get smaller when there are many. Upright, both sides share the whole width. */
const side = (name: 'left' | 'right') =>
  container(
    { at: name, size: ['50%', '100%'], upright: { size: ['own', 'own'] } },
    container(
      {
        safe: 'sides',
        margin: [name === 'left' ? 0 : middle, -16, name === 'left' ? middle : 0, 0],
        upright: { safe: false, margin: 0, size: ['own', 'own'] },
      },
      row(
        { fit: 1, gap: 6, upright: { fit: 0 } },
        row({ id: `${name}Layout`, gap: 6, upright: { gap: 14 } }),
        row({ id: `${name}Views`, gap: 6 }),
      ),
    ),
  );

/** Few icons are larger on an upright screen. */
const largest = 1.5;
const share = `${100 / largest}%` as const;
const sides = container(
  { upright: { margin: [10, 4, 10, 15], size: [share, share], scale: largest } },
  container({ upright: { flow: 'right', gap: 14, size: ['own', 'own'], fit: 1 } }, side('left'), side('right')),
);

const everywhere: Look = { at: 'bottom', y: 200, size: [4000, 4000] };

const panel = container(
  { at: 'bottom', size: ['100%', 88], upright: { size: ['100%', uprightHeight] } },
  fill('#0a0220', { id: 'fade', ...everywhere, alpha: 0 }),
  container({ id: 'underlay', ...everywhere }),
  container(
    {
      id: 'showStates',
      at: 'bottom',
      y: -88,
      size: ['100%', 300],
      upright: { y: -uprightHeight, size: ['100%', 380] },
      hidden: true,
      states: {
        PanelOpenShow: to({ y: [400, 0], visible: true }, 320),
        PanelCloseShow: to({ y: 400, visible: false }, 240, 'in'),
      },
    },
    sprite('BottomBar2023/ground', { size: full }),
    holder('placeholder', { margin: [24, 12, 24, 48], upright: { margin: [16, 12, 16, 128] } }),
  ),
  holder('ground', {}, sprite('BottomBar2023/ground', { size: full, margin: [0, 0, 0, -120] })), // behind the home bar, too
  hill,
  // Beside the hill. Upright, machines are there, and they stand on it above the chest.
  container(
    { at: 'top left', y: -46, size: ['50%', 42], upright: { at: 'top', x: -116, y: -124, size: [88, 36] } },
    holder('tabsHolder', { margin: [24, 0, 250, 0], upright: { margin: 0 } }),
  ),
  sides,
);

const icon = (behind?: ReturnType<typeof halo>) =>
  button(
    'iconBtn',
    { size: [100, 96], upright: { size: [124, 96] } },
    behind,
    holder('iconPicture', { at: 'top', size: [72, 70] }),
    sprite('ui/lock', { id: 'iconLock', at: 'top', x: 22, y: 30, size: [38, 38] }),
    spinner({ id: 'iconLoading', y: -12, scale: 0.5 }),
    text('', 'label-small', { id: 'iconTxt', at: 'bottom', y: 2, size: [97, 30], fontSize: 25, upright: { size: [118, 30] } }),
    badge('iconBadge', '1', { at: 'top right', x: -2 }),
    badge('iconNew', 'lobby_new', { at: 'top right', x: 6, size: [56, 26] }, 'green'),
  );

/** Coins that spring from the chest, before they fly to the balance. */
const coins = (picture: string) =>
  container(
    { id: 'barCoins', size: [0, 0] },
    [-70, -36, 0, 36, 70].map((x, i) =>
      sprite(picture, {
        size: [44, 44],
        alpha: 0,
        state: 'spring',
        states: {
          spring: [wait(i * 50), to({ x, y: -110 + Math.abs(x) * 0.6, alpha: 1, scale: [0.4, 1] }, 320), wait(200), to({ alpha: 0 }, 200)],
        },
      }),
    ),
  );

export default [
  scene('BottomBar2023/scenePanel@.object', panel),
  scene('BottomBar2023/Icons/sceneFeatureIcon.object', icon()),
  scene('BottomBar/Icons/sceneRewardsIcon.object', icon(halo(120, '#ffe46a', { y: -12, alpha: 0.6 }))),
  scene('Coins/BottomCoins/sceneBottomBarCoinsFacelift.object', coins('ui/coin')),
  scene('Coins/BottomCoins/sceneBottomBarGlimclubCoin.object', coins('BottomBar2023/club-coin')),
];

import {
  button,
  container,
  forever,
  full,
  holder,
  list,
  on,
  par,
  row,
  scene,
  sound,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../framework/look/arena.ts';
import { captionButton, closeButton, mark } from '../../framework/look/buttons.ts';
import { timerChip } from '../../framework/look/controls.ts';
import { confetti } from '../../framework/look/particles.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { arriving, present } from '../../framework/look/popups.ts';
import { card, type Theme, themes } from '../../framework/look/theme.ts';

const theme: Theme = { light: '#ffb04a', dark: '#8c1c3c', accent: '#1c8cd8', glow: '#fff0b0' };

const train = container(
  {
    at: 'top left',
    x: -10,
    y: -74,
    size: [160, 160],
    state: 'puff',
    states: { puff: forever(par(to({ y: -6 }, 160), to({ angle: -1.5 }, 160)), par(to({ y: 0 }, 160), to({ angle: 1 }, 160))) },
    upright: { x: -14 },
  },
  halo(240, '#fff0b0'),
  sprite('RollingOffer/train', { size: full }),
);

const sure = container(
  {
    id: 'areYouSure',
    hidden: true,
    states: { show: [to({ visible: true }), to({ alpha: [0, 1] }, 160)], hide: [to({ alpha: 0 }, 120), to({ visible: false })] },
  },
  container({ acceptTouch: true }, sprite('ui/field', { size: full, alpha: 0.9 })),
  card(
    themes.royal,
    { edge: 'gold', size: [600, 300] },
    sprite('RollingOffer/train', { at: 'top', y: -90, size: [150, 150] }),
    text('featureOffer_sure', 'title', { at: 'top', y: 62, size: [540, 56], fontSize: 42 }),
    text('featureOffer_sure_line', 'body', { at: 'top', y: 122, size: [500, 60], wrap: true }),
    row(
      { at: 'bottom', y: -20, gap: 24 },
      captionButton('btn_pass', 'featureOffer_pass', { colour: 'blue', size: [220, 76] }),
      captionButton('btn_seeDeal', 'featureOffer_seeDeal', { size: [280, 76] }),
    ),
  ),
);

const popup = container(
  {
    id: 'offer',
    size: [1190, 620],
    y: 34,
    fit: 0.9,
    narrow: { fit: 0.96 },
    upright: { size: [680, 1160], y: 40, fit: 0.96 },
    states: { ...arriving('ribbon', 'content'), show: [sound('RollingOffer/whistle', 0.6), arriving('ribbon', 'content')['show']!] },
  },
  themedFrame(theme, rays(1500, theme.glow, { alpha: 0.3 }), holder('popupBg')),
  train,
  container(
    // At the right as far as the third pair reaches, or half an arrow would stand at the edge.
    { id: 'content', margin: [18, 62, 40, 22], upright: { margin: [18, 62, 18, 80] } },
    list('scrollContainer', { size: full, flow: 'right', gap: 6, padding: 12, upright: { flow: 'down' } }),
  ),
  themedRibbon(theme, 'featureOffer_rolling', { at: 'top', y: -44, size: [620, 90], upright: { size: [470, 84], x: 40 } }),
  timerChip({ at: 'top right', x: -58, y: 14, scale: 0.86, upright: { at: 'bottom', x: 0, y: -22, scale: 1 } }),
  row({ id: 'stampProgressionHolder', at: 'bottom right', x: -20, y: 20 }),
  sure,
  closeButton('btn_x', { x: 18, y: -20 }),
);

/** A lock hangs in front of what comes later, and a tick on what the player has. */
const slot = (name: string) => [
  holder(`${name}Option`, { size: [324, 268] }),
  container(
    {
      id: `${name}Lock`,
      size: [324, 268],
      states: {
        default: [visible('chain', false), visible('tick', false), on('call', forever(to({ alpha: 0.9 }, 500), to({ alpha: 0.2 }, 500)))],
        idleLock: [on('chain', to({ visible: true, alpha: 1 })), visible('tick', false), on('call', to({ alpha: 0 }))],
        hideLock: [
          visible('tick', false),
          visible('chain'),
          wait(700),
          sound('RollingOffer/unlock'),
          on('chain', par(to({ scale: 1.14 }, 420), to({ alpha: 0 }, 420, 'in')), to({ visible: false })),
          on('call', forever(to({ alpha: 0.9 }, 500), to({ alpha: 0.2 }, 500))),
        ],
        Claimed: [visible('chain', false), on('call', to({ alpha: 0 })), visible('tick')],
      },
    },
    sprite('kit/card-edge', { id: 'call', size: full, blend: 'add', alpha: 0, tint: '#ffe98a' }),
    container(
      { id: 'chain', size: full, hidden: true },
      sprite('kit/card', { size: full, tint: '#1a0830', alpha: 0.18 }),
      sprite('RollingOffer/lock', { at: 'top right', x: 14, y: -16, size: [50, 60], upright: { x: 0, size: [40, 48] } }),
    ),
    container(
      { id: 'tick', at: 'bottom right', x: -44, y: -12, size: [64, 64], hidden: true },
      sprite('ui/round-green', { size: full }),
      mark('check', 36),
    ),
  ),
  button(`${name}Tip`, { size: [324, 268], hidden: true }, container({ size: full })),
];

const shows = (...names: string[]) => ['regularSlot', 'firstSlot', 'secondSlot'].map((name) => visible(name, names.includes(name)));

const place = container(
  { size: [392, 536], upright: { size: [644, 286] } },
  container(
    {
      id: 'layout',
      states: { regular: shows('regularSlot'), small: shows('firstSlot', 'secondSlot'), singleSmall: shows('firstSlot') },
      state: 'small',
    },
    container(
      { id: 'regularSlot', size: [380, 480] },
      rays(620, '#fff0b0', { alpha: 0.5 }),
      halo(460, '#ffe25a'),
      text('featureOffer_grand', 'title', { at: 'top', y: 22, size: [340, 54], fontSize: 42, upright: { gone: true } }),
      container({ size: [324, 268], scale: 1.1, upright: { scale: 1 } }, slot('regular')),
    ),
    container({ id: 'firstSlot', at: 'top left', size: [324, 268], scale: 0.96, upright: { at: 'left', x: -4 } }, slot('firstSmall')),
    container({ id: 'secondSlot', at: 'bottom left', size: [324, 268], scale: 0.96, upright: { at: 'right', x: 4 } }, slot('secondSmall')),
  ),
  container(
    {
      id: 'arrowContainer',
      at: 'right',
      size: [64, 64],
      upright: { gone: true },
      state: 'point',
      states: { point: forever(to({ x: 6 }, 360), to({ x: 0 }, 360)) },
    },
    sprite('ui/round-green', { size: full }),
    mark('arrow-right', 34),
    holder('separatorIcon', { size: full }),
  ),
);

const reward = container(
  { size: [236, 270] },
  card(themes.royal, { edge: 'gold' }, rays(300, '#ffffff', { alpha: 0.2 })),
  holder('rewardIcon', { at: 'top', y: 26, size: [150, 120] }),
  text('', 'amount', { id: 'rewardTxt', at: 'bottom', y: -42, size: [190, 46], fontSize: 40 }),
  text('', 'label-small', { id: 'rewardNoteTxt', at: 'bottom', y: -14, size: [190, 26], tint: '#ffe46a' }),
);

export default [
  scene('RollingOffer/sceneRollingOffer@.object', popup),
  scene('RollingOffer/scenePlaceOption.object', place),
  scene(
    'RollingOffer/RewardPopup/scenePopup@.object',
    present(
      { size: [860, 450], title: 'featureOffer_yours', ground: 'teal', upright: { size: [660, 550] } },
      confetti(),
      row({ id: 'rewards', y: -24, gap: 8, fit: 0.98, upright: { scale: 1.1 } }),
      captionButton('collectBtn', 'featureOffer_collect', { at: 'bottom', y: 58, size: [300, 92] }),
    ),
  ),
  scene('RollingOffer/RewardPopup/sceneReward.object', reward),
  scene(
    'RollingOffer/RewardPopup/scenePlusSign.object',
    container({ id: 'RewardItem', size: [40, 250] }, text('+', 'title', { id: 'plusSign', fontSize: 60 })),
  ),
];

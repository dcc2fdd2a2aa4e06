import {
  button,
  clip,
  container,
  forever,
  full,
  holder,
  on,
  progress,
  row,
  scene,
  sprite,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { tip } from '../../../framework/look/controls.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card, themes } from '../../../framework/look/theme.ts';

const theme = themes.candy;

const welcome = container(
  { states: arriving('ribbon', 'words', 'playBtn') },
  container(
    { size: [640, 560], y: 14, fit: 0.88 },
    themedFrame(theme),
    clip({ at: 'top', y: 14, size: [612, 316] }, holder('welcomeBackground')),
    themedRibbon(theme, 'skuCraze_title', { id: 'ribbon', at: 'top', y: -44, size: [560, 96] }),
    container(
      { id: 'words', at: 'bottom', y: -122, size: [560, 96] },
      text('', 'body', { id: 'welcomeTxt', size: full, wrap: true, fontSize: 26 }),
    ),
    captionButton('playBtn', 'skuCraze_play', { at: 'bottom', y: -30, size: [260, 80] }),
    closeButton(),
  ),
);

/** Both stand side by side. */
const tile = [100, 110] as const;

const infoButton = button(
  'skuCrazeInfoBtn',
  { size: tile },
  card(theme, { edge: 'gold' }),
  halo(100, theme.glow, { alpha: 0.5 }),
  holder('watermarkHolder', {
    y: 8,
    size: [70, 70],
    ...floating(3),
    state: 'wink',
    states: { wink: forever(to({ angle: 8 }, 160), to({ angle: -8 }, 160), to({ angle: 0 }, 200, 'spring'), wait(3600)) },
  }),
  sprite('ui/icon-info', { at: 'top left', x: 10, y: 10, size: [24, 24] }),
);

const infoTooltip = tip(
  theme,
  { width: 400 },
  holder('screenHolder', { size: [360, 96] }),
  text('skuCraze_rule', 'body', { size: ['100%', 'own'], wrap: true, fontSize: 22 }),
);

const lamp = (i: number) =>
  container(
    {
      id: `probabilityIcon_${i}`,
      size: [24, 24],
      state: 'dark',
      states: {
        dark: [on('light', to({ alpha: 0 })), to({ scale: 1 })],
        lit: [on('light', to({ alpha: 1 }, 160)), to({ scale: [1.5, 1] }, 320, 'spring')],
      },
    },
    sprite('kit/disc', { size: full, tint: '#ffe0f0', alpha: 0.45 }),
    sprite('kit/disc', { id: 'light', size: full, margin: 3, tint: '#ffe46a', alpha: 0 }),
  );

/** The more letters have been found of late, the nearer is the present. */
const probability = container(
  { id: 'probability', size: tile },
  card(theme, { edge: 'gold' }),
  holder('probabilityWatermark', { at: 'top', y: 9, size: [52, 52] }),
  row({ at: 'top', y: 64, size: ['own', 24], gap: 4 }, [0, 1, 2].map(lamp)),
  container(
    { at: 'bottom', y: -7, size: [80, 12] },
    sprite('ui/progress-track', { size: full }),
    progress('probabilityProgress', 'ui/progress-gold', { size: full, margin: 2 }),
  ),
);

export default [
  scene('sku_craze_info_tooltip/sceneProbability.object', probability),
  scene('sku_craze_welcome_popup/sceneWelcome@.object', welcome),
  scene('sku_craze_info_tooltip/sceneInfoButton.object', infoButton),
  scene('sku_craze_info_tooltip/sceneInfoTooltip.object', infoTooltip),
];

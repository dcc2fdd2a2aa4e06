import {
  button,
  container,
  forever,
  full,
  holder,
  looks,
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
} from '../../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { closeButton } from '../../../framework/look/buttons.ts';
import { priceButton, showingOnly, timerChip } from '../../../framework/look/controls.ts';
import { glint, halo, rays } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { saleBadge } from '../../../framework/look/sale.ts';

/** A conjurer's table at midnight. */
const theme = { light: '#6a3cf0', dark: '#140838', accent: '#e8284c', glow: '#d0b0ff' };

const phases = showingOnly({ showAsNonRevealed: ['pickTxt', 'closedBackgroundStates'], revealed: ['buyArea', 'backgroundStates'] });

const ground = (id: string, [usual, own]: readonly [string, string], picture: string) =>
  looks({ id: `${id}States`, size: full }, { [usual]: sprite(picture, { size: full, stretch: 'pan' }), [own]: holder(id) });

const table = container(
  { size: [980, 560], y: 22, fit: 0.9, upright: { size: [640, 1130] }, states: arriving('ribbon', 'hero', 'content') },
  container(
    { id: 'phase', size: full, state: 'showAsNonRevealed', states: phases },
    themedFrame(
      theme,
      ground('closedBackground', ['setClosedDefaultBg', 'setClosedDynamicBg'], 'RevealYourDeal/night'),
      ground('background', ['setDefaultBg', 'setDynamicBg'], 'RevealYourDeal/magic'),
    ),
    container(
      { id: 'content', margin: [24, 64, 24, 20] },
      container(
        { at: 'top', x: -16, y: 4, size: [860, 350], upright: { x: 0, y: 24, size: ['100%', 730] } },
        row({ id: 'dealsLayout', gap: 26, fit: 1, upright: { flow: 'down', columns: 2 } }),
      ),
      text('ryd_pick', 'title', { id: 'pickTxt', at: 'bottom', y: -20, size: [560, 60], fontSize: 40, upright: { y: -120 } }),
      container({ id: 'buyArea', at: 'bottom', y: -6, size: [340, 90], upright: { y: -98 } }, priceButton('buyBtn', { size: [340, 90] })),
      timerChip({ at: 'bottom left', x: 10, y: -22, upright: { at: 'bottom', x: 0, y: -24 } }),
    ),
  ),
  container(
    { id: 'hero', at: 'bottom right', x: 74, y: 30, size: [236, 236], upright: { at: 'top', x: 138, y: 520, size: [270, 270] } },
    sprite('RevealYourDeal/hat', { size: full, stretch: 'fit' }),
    glint(70, { x: 40, y: -70 }, 2600),
  ),
  themedRibbon(theme, 'offers_title_reveal', { at: 'top', y: -46, size: [660, 88], upright: { size: [540, 88] } }),
  row({ id: 'lootBoxHolder', at: 'top left', x: -12, y: -12 }),
  closeButton(),
);

const face = (isFront: boolean) => [visible('back', !isFront), visible('front', isFront)];
const turned = [to({ scaleX: 0.02 }, 160, 'in'), face(true), to({ scaleX: 1 }, 260, 'spring')];

const deal = container(
  {
    id: 'deal',
    size: [250, 346],
    state: 'closed',
    states: {
      closed: [face(false), forever(to({ y: -7 }, 900), to({ y: 0 }, 900))],
      missed: [wait(700), turned, par(to({ scale: 0.86 }, 260), to({ brightness: 0.55, saturation: 0.5 }, 260))],
      highlightSelection: [face(true), visible('shine'), to({ scale: 1.04 })],
      highlightSelectionAnimated: [
        sound('RevealYourDeal/reveal'),
        turned,
        on('shine', to({ visible: true }), to({ alpha: [0, 1] }, 300)),
        to({ scale: 1.08 }, 260, 'spring'),
        to({ scale: 1.04 }, 200),
      ],
    },
  },
  container({ id: 'shine', hidden: true }, rays(560, '#ffe9a0', { alpha: 0.7 }), halo(460, '#ffd84a')),
  button(
    'cardBtn',
    { size: full },
    sprite('RevealYourDeal/card-back', { id: 'back', size: full }),
    container(
      { id: 'front', size: full },
      sprite('RevealYourDeal/card-front', { size: full }),
      halo(220, '#ffffff', { at: 'top', y: 10 }),
      sprite('RevealYourDeal/coins', { at: 'top', y: 26, size: [190, 130], stretch: 'fit' }),
      text('', 'amount', { id: 'amountTxt', at: 'top', y: 158, size: ['88%', 66], fontSize: 54 }),
      container({ at: 'bottom', y: -18, size: ['84%', 106] }, row({ id: 'extrasLayout', gap: 8, fit: 1 })),
      saleBadge(84, { at: 'top right', x: 20, y: -18 }),
    ),
  ),
);

const extra = row(
  { size: ['own', 70], gap: 8 },
  holder('skuHolder', { size: [68, 68] }),
  text('', 'amount', { id: 'skuTxt', fontSize: 44 }),
);

export default [
  scene('RevealYourDeal/sceneRevealYourDeal@.object', table),
  scene('RevealYourDeal/sceneDeal.object', deal),
  scene('RevealYourDeal/sceneExtra.object', extra),
];

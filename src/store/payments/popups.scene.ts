import {
  type Anchor,
  apart,
  column,
  container,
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
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { floating, glint, halo } from '../../framework/look/parts.ts';
import { message, stage } from '../../framework/look/popups.ts';
import { card, themes } from '../../framework/look/theme.ts';
import { tick } from '../../framework/look/tiles.ts';

const springsUp = (id: string) => on(id, par(to({ scale: [0.3, 1] }, 380, 'spring'), to({ alpha: [0, 1] }, 140)));

const heap = (at: Anchor, side: 1 | -1) =>
  sprite('ui/coins-4', {
    at,
    x: 130 * side,
    y: 24,
    size: [340, 266],
    narrow: { x: 30 * side, size: [190, 149] },
    upright: { x: 86 * side, size: [250, 196] },
  });

/** Five of them just fit side by side. Upright, they are as narrow as that, and higher. */
const [boxSize, uprightBoxSize] = [[164, 156], [126, 280]] as const; // prettier-ignore

const purchase = scene(
  'Popups/PurchasePopups/scenePurchasePopup@.object',
  container(
    {
      id: 'purchase',
      states: {
        show: [
          sound('level-up'),
          par(to({ alpha: [0, 1] }, 180), apart(90, wait(0), ...['titleTxt', 'hero', 'benefitBoxes', 'collectBtn'].map(springsUp))),
        ],
        // The bar must be seen when the coins fly there.
        collected: par(...['ground', 'titleTxt', 'collectBtn'].map((id) => on(id, to({ alpha: 0 }, 300)))),
        hide: [sound('popup-close'), to({ alpha: 0 }, 200, 'in')],
      },
    },
    container({ id: 'ground' }, stage('blue'), heap('bottom left', -1), heap('bottom right', 1)),
    container(
      {},
      container(
        { size: [900, 690], fit: 0.96, upright: { size: [690, 1240] } },
        text('payments_thanks', 'shout', { id: 'titleTxt', at: 'top', size: [660, 104], upright: { y: 12, size: [590, 130] } }),
        container(
          {
            id: 'content',
            size: [660, 304],
            y: -85,
            upright: { size: [680, 520], y: -185 },
            states: { withBoxes: to({ y: 0 }), withoutBoxes: to({ y: 110, scale: 1.2 }) },
          },
          container(
            { id: 'hero', at: 'top', y: 16, size: [246, 164], upright: { y: 0, size: [450, 300] } },
            halo(420, '#ffe46a', { upright: { scale: 1.8 } }),
            holder('mainBenefit', { ...floating(6) }),
            glint(90, { at: 'top right' }, 2400),
          ),
          text('', 'amount', {
            id: 'amountTxt',
            at: 'top',
            y: 172,
            size: ['100%', 86],
            fontSize: 80,
            upright: { y: 340, size: ['72%', 86], scale: 1.2 },
          }),
          text('', 'label', {
            id: 'mainBenefitTxt',
            at: 'bottom',
            y: 10,
            size: ['100%', 42],
            fontSize: 30,
            upright: { y: 0, size: ['72%', 42], scale: 1.2 },
          }),
        ),
        container(
          { size: ['100%', boxSize[1]], y: 162, upright: { y: 284, size: ['100%', uprightBoxSize[1]] } },
          row({
            id: 'benefitBoxes',
            size: ['own', boxSize[1]],
            gap: 17,
            fit: 1,
            upright: { gap: 12, size: ['own', uprightBoxSize[1]] },
          }),
        ),
        captionButton('collectBtn', 'payments_collect', { at: 'bottom', size: [340, 88], upright: { y: -36, scale: 1.2 } }),
      ),
    ),
  ),
);

const box = scene(
  'Popups/PurchasePopups/sceneBenefitBox.object',
  container(
    { size: boxSize, upright: { size: uprightBoxSize } },
    card(themes.ocean, { edge: 'gold' }),
    holder('boxIcon', { at: 'top', y: 9, size: [62, 62], upright: { y: 18, size: [94, 94] } }),
    text('', 'label-small', {
      id: 'boxTxt',
      at: 'bottom',
      y: -9,
      size: [146, 76],
      wrap: true,
      upright: { y: -26, size: [88, 124], scale: 1.2 },
    }),
  ),
);

/** Where there are only one or two: its picture stands beside the words. */
const wideBox = scene(
  'Popups/PurchasePopups/sceneWideBenefitBox.object',
  container(
    { size: [290, 116], upright: { size: [320, 270] } },
    card(themes.ocean, { edge: 'gold' }),
    holder('boxIcon', { at: 'left', x: 18, size: [94, 94], upright: { at: 'top', x: 0, y: 22, size: [150, 150] } }),
    text('', 'label', {
      id: 'boxTxt',
      at: 'right',
      x: -16,
      size: [152, 92],
      wrap: true,
      fontSize: 32,
      upright: { at: 'bottom', x: 0, y: -16, size: [230, 64], scale: 1.2 },
    }),
  ),
);

const glowing = (picture: string) => container({}, halo(280, '#ffe9a0', { alpha: 0.6 }), sprite(picture, { size: full }));

const result = scene(
  'Popups/CommonPopups/scenePaymentResultPopup@.object',
  message(
    { size: [640, 480], title: '', close: 'closeBtn', ground: 'blue' },
    looks(
      { id: 'resultIcon', at: 'top', size: [128, 128] },
      {
        success: container({}, glowing('ui/gift'), tick(56, { at: 'bottom right', x: 14, y: 4 })),
        pending: glowing('ui/clock'),
        failure: glowing('ui/warning'),
      },
    ),
    column(
      { at: 'top', y: 136, size: ['100%', 168], gap: 4 },
      text('', 'body', { id: 'confirmationTxt', size: ['100%', 44], fontSize: 27 }),
      text('', 'amount', { id: 'creditedTxt', size: ['100%', 72], fontSize: 54 }),
      text('', 'body', { id: 'descriptionTxt', size: ['100%', 124], wrap: true, fontSize: 26 }),
      text('', 'small', { id: 'ticketTxt', size: ['100%', 30] }),
    ),
    captionButton('okBtn', '', { textId: 'okTxt', at: 'bottom', size: [260, 76] }),
  ),
);

export default [purchase, box, wideBox, result];

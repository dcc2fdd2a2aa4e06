import {
  button,
  container,
  full,
  on,
  type OtherPlace,
  par,
  play,
  repeat,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  type Step,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { themedRibbon } from '../../framework/look/arena.ts';
import { type BoxLook, openingBox } from '../../framework/look/box.ts';
import { captionButton, closeButton } from '../../framework/look/buttons.ts';
import { purseInside } from '../../framework/look/controls.ts';
import { confetti } from '../../framework/look/particles.ts';
import { backgroundSound, halo, landscape, withIcon } from '../../framework/look/parts.ts';
import { pageArriving } from '../../framework/look/popups.ts';
import { card } from '../../framework/look/theme.ts';
import { sky } from './theme.ts';

const folder = 'MysteryGift/MiniGame';

const screen = container(
  { states: pageArriving() },
  landscape(`${folder}/sky`),
  container(
    { safe: true },
    themedRibbon(sky, 'mysteryGift_title', { at: 'top', y: 10, size: [560, 88], narrow: { scale: 0.9 }, upright: { y: 84 } }),
    container(
      {
        id: 'topTextContainer',
        at: 'top',
        y: 130,
        size: [760, 60],
        alpha: 0,
        states: {
          Default: to({ alpha: 0 }),
          TextFadeIn: to({ alpha: 1 }, 260),
          TextJump: [to({ scale: 1.14 }, 140), to({ scale: 1 }, 260, 'spring')],
        },
        state: 'Default',
        upright: { y: 204, size: [690, 60] },
      },
      sprite('ui/field', { size: [460, 62] }), // the sky is as light as the letters
      text('', 'title', { id: 'topTxt', size: [430, 56], fontSize: 38 }),
    ),
    container(
      {
        id: 'mysteryGift',
        states: {
          // Larger, until the total needs the room below them.
          Default: [visible('totalWin', false), on('boxesHolder', to({ scale: 1.15, y: 74 }))],
          ShowMysteryGiftBoxes: [sound(`${folder}/appear`), on('boxesHolder', to({ alpha: [0, 1] }, 200))],
          MysteryGiftResult: [
            visible('totalWin'),
            par(on('totalWin', to({ scale: [0.4, 1] }, 380, 'spring')), on('boxesHolder', to({ scale: 1, y: 0 }, 300))),
          ],
        },
        state: 'Default',
      },
      container(
        { margin: [40, 184, 40, 208], narrow: { margin: [20, 184, 20, 208] }, upright: { margin: [30, 260, 30, 360] } },
        // As large as there is room.
        row({
          id: 'boxesHolder',
          size: ['own', 'own'],
          gap: 60,
          scale: 1.4,
          fit: 0.714,
          narrow: { gap: 44 },
          upright: { at: 'bottom', flow: 'down', columns: 2, gap: 20 },
        }),
      ),
      card(
        sky,
        {
          id: 'totalWin',
          at: 'bottom',
          x: -170,
          y: -18,
          size: [400, 104],
          hidden: true,
          upright: { at: 'bottom', x: 0, y: -190, size: [480, 120] },
        },
        withIcon('ui/coin', 62, text('', 'amount', { id: 'totalWinTxt', size: ['own', 64], fontSize: 48 }), { fit: 0.9 }),
      ),
    ),
    container(
      {
        id: 'resultConfetti',
        acceptTouch: false,
        states: { Default: visible('paper', false), ShowConfetti: [sound(`${folder}/congratulations`), visible('paper')] },
        state: 'Default',
      },
      confetti({ id: 'paper', y: 220, hidden: true }),
    ),
    container(
      {
        id: 'buttons',
        alpha: 0,
        states: {
          Default: [to({ alpha: 0 }), visible('collectBtn', false), visible('closeBtn', false)],
          ShowButtonsFadeIn: [visible('collectBtn'), visible('closeBtn'), to({ alpha: 1 }, 260)],
        },
        state: 'Default',
      },
      captionButton('collectBtn', 'mysteryGift_collect', {
        at: 'bottom',
        x: 210,
        y: -20,
        size: [320, 98],
        upright: { x: 0, y: -60, size: [400, 110] },
      }),
      closeButton('closeBtn', { x: -18, y: 14 }),
    ),
    purseInside,
  ),
  backgroundSound(`${folder}/music`),
);

const opens: Step = par(
  on('box', play('opens')),
  on('boxCloud', wait(700), to({ alpha: 0 }, 120)), // the amount's plate carries it then
  on('amountPlate', wait(760), to({ visible: true }), to({ scale: [0.3, 1] }, 320, 'spring')),
);
const shake: Step = [repeat(4, to({ angle: -5 }, 40), to({ angle: 5 }, 40)), to({ angle: 0 }, 40)];

/** The box itself floats; all that belongs to it floats along. */
const itemBox = (look: BoxLook, place: { readonly art?: string } = {}, upright: OtherPlace = {}): SourceNode =>
  container(
    {
      id: 'item',
      size: [280, 330],
      upright: { size: [280, 380], ...upright }, // its amount stands above the coins of the next line
      states: {
        Hidden: to({ visible: false }),
        Show: [to({ visible: true }), par(to({ scale: [0.2, 1] }, 420, 'spring'), to({ alpha: [0, 1] }, 160))],
        Default: to({ scale: 1, brightness: 1 }),
        Amount: opens,
        Multiplier: opens,
        JokerAmount: opens,
        MultiplierShake: shake,
        YouWonMultiplier: par(
          to({ scale: 1.14 }, 300, 'spring'),
          on('amountTxt', to({ tint: '#ffe04a' }), to({ scale: [1.3, 1] }, 300, 'spring')),
        ),
        Dimmed: [
          on('box', play('opened')),
          on('boxCloud', to({ alpha: 0 })),
          on('boxLight', to({ alpha: 0 })),
          visible('amountPlate'),
          to({ brightness: 0.78, scale: 0.9 }, 260),
        ],
      },
      state: 'Hidden',
    },
    container(
      { id: 'floats' },
      halo(340, '#ffffff', { alpha: 0.5 }),
      sprite(`${folder}/cloud`, { id: 'boxCloud', y: 116, size: [318, 192] }),
      openingBox(look, 240, { y: 30, state: 'waits', ...place }, sprite('ui/coins-4', { size: full, stretch: 'fit' })),
      container(
        { id: 'amountPlate', at: 'bottom', y: 46, size: [270, 66], hidden: true, upright: { y: 21 } },
        sprite('ui/field', { size: full }),
        text('', 'amount', { id: 'amountTxt', size: ['90%', 52], fontSize: 36 }),
      ),
      container(
        {
          id: 'jokerIcon',
          at: 'top',
          y: -24,
          size: [140, 140],
          upright: { y: 1 },
          alpha: 0,
          acceptTouch: false,
          states: {
            Hide: to({ alpha: 0 }, 220),
            Show: [par(to({ alpha: 1 }, 100), to({ scale: [0.2, 1.15], angle: [-180, 0] }, 460, 'spring')), to({ scale: 1 }, 120)],
          },
          state: 'Hide',
        },
        halo(260, '#fff0a0'),
        sprite(`${folder}/joker`, { size: full }),
      ),
      container(
        {
          id: 'multiplierIconTrigger',
          at: 'top right',
          x: 10,
          y: 40,
          size: [120, 120],
          upright: { y: 65 },
          alpha: 0,
          acceptTouch: false,
          states: {
            HideMultiplierIcon: to({ alpha: 0 }, 220),
            ShowMultiplierIcon: [par(to({ alpha: 1 }, 80), to({ scale: [2.8, 1] }, 320, 'spring')), wait(160)],
          },
          state: 'HideMultiplierIcon',
        },
        sprite('ui/burst-red', { size: full }),
        text('', 'label-burst', { id: 'multiplierTxt', size: [90, 48], fontSize: 40 }),
      ),
      container(
        {
          id: 'cloudTrigger',
          acceptTouch: false,
          states: {
            Default: visible('cloudPic', false),
            ShowCloud: [
              on('cloudPic', to({ visible: true }), par(to({ scale: [0.4, 1.3] }, 360), to({ alpha: [0.95, 0] }, 460, 'in'))),
              visible('cloudPic', false),
            ],
          },
          state: 'Default',
        },
        sprite(`${folder}/cloud`, { id: 'cloudPic', size: [260, 260], hidden: true }),
      ),
      button('boxBtn', { size: [260, 300] }),
    ),
  );

export default [
  scene(`${folder}/sceneMysteryGift@.object`, screen),
  scene(`${folder}/ItemBox0.object`, itemBox('gift')),
  scene(`${folder}/ItemBox1.object`, itemBox('blue-gift')),
  scene(`${folder}/ItemBox2.object`, itemBox('gift', { art: `${folder}/box` }, { x: 150 })),
];

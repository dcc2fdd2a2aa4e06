import {
  button,
  column,
  container,
  fill,
  full,
  holder,
  on,
  par,
  progress,
  row,
  scene,
  sound,
  sprite,
  text,
  to,
  visible,
} from '../../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { openingBox } from '../../../framework/look/box.ts';
import { captionButton, closeButton, roundButton } from '../../../framework/look/buttons.ts';
import { priceButton, showingOnly, timerChip } from '../../../framework/look/controls.ts';
import { badge, floating, glint, halo, landscape, rays } from '../../../framework/look/parts.ts';
import { arriving, pageArriving } from '../../../framework/look/popups.ts';
import { card } from '../../../framework/look/theme.ts';
import { armoury as theme, cardPicture, emblem } from './theme.ts';

const folder = 'GlimHeroes/GlimVevu';

const mark = (id: string, colour: 'red' | 'green' | 'blue', caption: string) =>
  container(
    { id, at: 'top', y: -8, size: [62, 25], hidden: true }, // no wider than the card
    sprite(`ui/badge-${colour}`, { size: full }),
    text(caption, 'badge', { size: full, margin: [6, 2, 6, 2] }),
  );

const cardScene = scene(
  `${folder}/Arena/sceneCard.object`,
  container(
    {
      id: 'vevuCard',
      size: [86, 104],
      states: {
        missing: [on('cardHolder', to({ brightness: 0.18, saturation: 0.2, alpha: 0.55 })), visible('cardNameTxt', false)],
        owned: [on('cardHolder', to({ brightness: 1, saturation: 1, alpha: 1 })), visible('cardNameTxt', false)],
        // It comes out of the bag, and turns over on its way.
        appears: [
          on('cardHolder', to({ brightness: 1, saturation: 1, alpha: 1 })),
          visible('cardNameTxt'),
          sound(`${folder}/Bag/card`),
          par(to({ y: [170, 0], alpha: [0, 1] }, 300), to({ scale: [0.3, 1] }, 420, 'spring'), to({ scaleX: [-1, 1] }, 320, 'linear')),
        ],
      },
    },
    button('cardBtn', { size: full }, holder('cardHolder', { at: 'top', size: [86, 92] })),
    text('', 'label-small', { id: 'cardCountTxt', at: 'bottom right', x: 2, y: -8, size: [40, 26] }),
    text('', 'caption', { id: 'cardNameTxt', at: 'bottom', y: 14, size: [104, 24], fontSize: 19, hidden: true }),
    container(
      {
        id: 'cardMark',
        size: full,
        states: showingOnly({ none: [], new: ['markNew'], duplicate: ['markDuplicate'], extra: ['markExtra'], missed: [], plain: [] }),
      },
      mark('markNew', 'green', 'vevu_new'),
      mark('markDuplicate', 'blue', 'vevu_duplicate'),
      mark('markExtra', 'red', 'vevu_extra'),
    ),
  ),
);

const shelfScene = scene(
  `${folder}/Arena/sceneShelf.object`,
  container(
    { size: [266, 104] },
    container(
      { at: 'bottom', y: -5, size: ['100%', 10] },
      fill('#c98a4b', { at: 'top', size: ['100%', 4] }),
      fill('#3a1a16', { at: 'bottom', size: ['100%', 6], alpha: 0.7 }),
    ),
    row({ id: 'shelfCards', size: ['own', '100%'], gap: 4 }),
  ),
);

const setScene = scene(
  `${folder}/Arena/sceneSet.object`,
  container(
    { size: [286, 492], upright: { size: [334, 560] } },
    card(theme, { edge: 'gold' }),
    container(
      {
        id: 'hero',
        at: 'top',
        y: 12,
        size: [150, 150],
        upright: { size: [210, 210] },
        states: {
          asleep: [visible('heroLight', false), on('heroHolder', to({ brightness: 0.55, saturation: 0.3 }))],
          awake: [visible('heroLight'), on('heroHolder', to({ brightness: 1, saturation: 1 }))],
        },
      },
      container({ id: 'heroLight', hidden: true }, rays(290, theme.glow), halo(250, theme.glow)),
      holder('heroHolder', { size: full }),
    ),
    text('', 'title', { id: 'setTxt', at: 'top', y: 162, size: ['90%', 42], fontSize: 32, upright: { y: 224 } }),
    container(
      { at: 'top', y: 204, size: ['82%', 20], upright: { y: 268 } },
      sprite('ui/progress-track', { size: full }),
      progress('setProgress', 'ui/progress-gold', { size: full, margin: 3 }),
    ),
    column({ id: 'setCards', at: 'top', y: 232, gap: 4, size: ['own', 'own'], upright: { y: 298 } }),
    row(
      { at: 'bottom', y: -8, size: ['own', 34], gap: 6 },
      sprite('ui/coin', { size: [34, 34] }),
      text('', 'amount', { id: 'setPrizeTxt', fontSize: 27 }),
    ),
  ),
);

const arena = scene(
  `${folder}/Arena/sceneVevuArena@.object`,
  container(
    { states: pageArriving('head', 'sets', 'foot') },
    fill('#2c1430', { size: full }),
    landscape(`${folder}/Arena/hall`),
    fill('#2c1430', { size: full, alpha: 0.4 }),
    container(
      { safe: true, margin: [20, 10, 20, 8] },
      container(
        { id: 'head', at: 'top', size: ['100%', 70], narrow: { size: ['100%', 140] }, upright: { size: ['100%', 150] } },
        holder('balanceHolder', { at: 'top left', size: [210, 56], y: 4 }),
        text('vevu_title', 'title', {
          size: [520, 64],
          fontSize: 44,
          narrow: { at: 'bottom', size: [660, 70] },
          upright: { at: 'bottom', size: [660, 70] },
        }),
        timerChip({ at: 'top right', x: -150, y: 8, size: [190, 46], upright: { x: -150 } }),
        roundButton('infoBtn', 'info', { at: 'top right', x: -74, size: 60, colour: 'blue' }),
      ),
      container(
        { margin: [0, 76, 0, 140], narrow: { margin: [0, 144, 0, 150] }, upright: { margin: [0, 160, 0, 180] } },
        container(
          { size: [1180, 492], fit: 1, upright: { size: [684, 1136] } },
          column({ id: 'sets', columns: 4, gap: 12, size: ['own', 'own'], upright: { columns: 2 } }),
        ),
      ),
      container(
        { id: 'foot', at: 'bottom', size: ['100%', 130], upright: { size: ['100%', 170] } },
        text('', 'body', {
          id: 'averageBetTxt',
          at: 'top',
          size: [660, 34],
          fontSize: 24,
          wrap: true,
          upright: { size: [400, 66] },
        }),
        container(
          { at: 'bottom', size: [380, 88] },
          captionButton('storeBtn', 'vevu_bags', { size: full }),
          sprite(`${folder}/Store/bag`, { at: 'left', x: -44, size: [92, 92] }),
          badge('storeBadge', '!', { at: 'top right', x: 6, y: -6, hidden: true }),
        ),
      ),
    ),
    closeButton('closeBtn', { x: -18, y: 12, safe: true }),
  ),
);

/** Things that heroes wear look out from behind the bag, and it stands on a stage between heaps of coins. */
const stageOfBag = container(
  { id: 'bagStage' },
  container(
    { at: 'bottom', size: ['100%', 270], upright: { size: ['130%', 500] } },
    fill('#2a1478', { size: full }),
    fill('#ffce7a', { at: 'top', size: ['100%', 5], alpha: 0.7 }),
  ),
  // The stage shines where the bag stands.
  sprite('fx/halo', { y: 270, size: [1200, 260], tint: '#b89cff', alpha: 0.8, upright: { y: 460, size: [1000, 480] } }),
  container(
    { y: 30, upright: { y: 24, scale: 1.1 } },
    [-1, 1].flatMap((side) => [
      sprite(cardPicture(side + 1, 3), { x: side * 208, y: -70, size: [190, 190], angle: side * 34 }),
      sprite(cardPicture(side + 2, 0), { x: side * 118, y: -158, size: [190, 190], angle: side * 14 }),
    ]),
  ),
);
const coinsBeforeBag = container(
  { id: 'bagCoins' },
  [-1, 1].map((side) => [
    sprite('fx/halo', {
      x: side * 330,
      y: 270,
      size: [420, 70],
      tint: '#0a0216',
      alpha: 0.7,
      upright: { x: side * 206, y: 588, size: [340, 70] },
    }),
    sprite('ui/coins-4', {
      x: side * 330,
      y: 170,
      size: [320, 240],
      stretch: 'fit',
      upright: { x: side * 206, y: 488, size: [300, 225] },
    }),
  ]),
);

const bagOpening = (name: string, bag: string) =>
  scene(
    `${folder}/Bag/${name}@.object`,
    container(
      { states: { show: to({ alpha: [0, 1] }, 180), hide: to({ alpha: 0 }, 180, 'in') } },
      fill('#180a48', { size: full }),
      sprite('kit/ground-light', { size: ['130%', '130%'], tint: '#5a48d0' }),
      rays(1700, '#ffce7a', { alpha: 0.4 }),
      container(
        { upright: { minSize: [0, 1440], fit: 1 } },
        container(
          {
            id: 'bagPlace',
            size: full,
            states: {
              closed: [on('bagHolder', to({ y: 0, scale: 1 })), ...['bagStage', 'bagCoins'].map((id) => on(id, to({ alpha: 1 })))],
              opened: par(
                on('bagHolder', par(to({ y: 190 }, 360), to({ scale: 0.44 }, 360))),
                ...['bagStage', 'bagCoins'].map((id) => on(id, to({ alpha: 0 }, 260))),
              ),
            },
          },
          stageOfBag,
          button(
            'bagBtn',
            { id: 'bagBtn', y: 40, size: [500, 500], upright: { y: 125, scale: 1.45 } },
            container(
              { id: 'bagHolder', size: [470, 470] },
              openingBox('gift', 470, { art: `${folder}/Bag/${bag}`, sounds: `${folder}/Bag` }),
            ),
          ),
          coinsBeforeBag,
        ),
        text('', 'shout', {
          id: 'bagHintTxt',
          at: 'top',
          y: 22,
          size: [900, 96],
          fontSize: 72,
          upright: { y: 150, size: [480, 96], scale: 1.45 },
        }),
        container(
          { y: -70, size: [1000, 300], upright: { y: -210, size: [690, 480] } },
          row({ id: 'receivedCards', scale: 2.5, size: ['own', 'own'], gap: 16, fit: 0.4, upright: { scale: 2.4, fit: 1 / 2.4, gap: 8 } }),
        ),
        container(
          { at: 'bottom', y: -26, size: ['100%', 150], safe: true, upright: { at: 'middle', y: 155 } },
          text('vevu_missed', 'caption', {
            id: 'missedTxt',
            at: 'left',
            x: 30,
            size: [240, 68],
            wrap: true,
            fontSize: 25,
            narrow: { at: 'top left', x: 40, y: -30 },
            upright: { at: 'top', x: 0, y: -50, size: [540, 34], scale: 1.2 },
          }),
          row({
            id: 'missedCards',
            at: 'left',
            x: 284,
            size: ['own', 'own'],
            gap: 10,
            alpha: 0.75,
            narrow: { at: 'bottom left', x: 40 },
            upright: { at: 'top', x: 0, scale: 1.35 },
          }),
        ),
        captionButton('continueBtn', 'vevu_continue', {
          at: 'bottom right',
          x: -40,
          y: -40,
          size: [270, 84],
          safe: true,
          upright: { at: 'bottom', x: 0, y: -50, scale: 1.25 },
        }),
      ),
    ),
  );

const offer = scene(
  `${folder}/Store/sceneOffer.object`,
  container(
    { size: [262, 350], upright: { size: [206, 350] } },
    card(theme, { edge: 'gold' }),
    container(
      {
        id: 'bagSize',
        at: 'top',
        y: 16,
        size: [190, 180],
        states: { small: on('bagHolder', to({ scale: 0.86 })), big: on('bagHolder', to({ scale: 1.08 })) },
      },
      halo(250, theme.glow, { alpha: 0.7 }),
      holder('bagHolder', { size: full }),
    ),
    text('', 'label', { id: 'bagCardsTxt', at: 'bottom', y: -104, size: ['92%', 36], fontSize: 27 }),
    priceButton('buyBtn', { at: 'bottom', y: -18, size: [190, 74] }),
  ),
);
const store = scene(
  `${folder}/Store/sceneStore@.object`,
  container(
    { size: [920, 520], fit: 0.94, states: arriving('ribbon', 'content'), upright: { size: [694, 600] } },
    themedFrame(theme, rays(1200, theme.glow, { alpha: 0.2 })),
    container(
      { id: 'content', margin: [28, 58, 28, 24] },
      holder('balanceHolder', { at: 'top', size: [220, 56] }),
      row({ id: 'offers', at: 'bottom', size: ['own', 'own'], gap: 20, upright: { gap: 10, y: -20 } }),
    ),
    themedRibbon(theme, 'vevu_bags', { at: 'top', y: -42, size: [520, 88] }),
    closeButton(),
  ),
);

const icon = (path: string, id: string, size: number, picture: string) =>
  scene(path, container({ id, size: [size, size] }, sprite(picture, { size: full }), glint(size * 0.4, { at: 'top right' })));

export default [
  cardScene,
  shelfScene,
  setScene,
  arena,
  bagOpening('sceneBagOpening', 'bag'),
  bagOpening('sceneBigBagOpening', 'big-bag'),
  offer,
  store,
  icon(`${folder}/FeatureWidget/sceneFeatureIcon.object`, 'symbolContainet', 110, emblem),
  scene(
    `${folder}/RaiseYourBetPanelV2/sceneRivuziIcon.object`,
    container(
      { size: [64, 64] },
      container({ id: 'iconItem', size: full }, sprite('Rewards/200327', { size: full }), glint(26, { at: 'top right' })),
      progress('betProgress', 'ui/progress-gold', { at: 'bottom', y: 4, size: [60, 12], hidden: true }),
    ),
  ),
  scene(
    `${folder}/Onboarding/sceneHand.object`,
    container({ at: 'bottom', y: -110, size: [90, 90], ...floating(16, 900) }, sprite('kit/pointer', { size: full })),
  ),
];

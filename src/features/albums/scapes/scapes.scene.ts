import {
  area,
  button,
  container,
  fill,
  forever,
  full,
  fullAt,
  holder,
  list,
  on,
  par,
  particles,
  progress,
  reset,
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
import { openingBox } from '../../../framework/look/box.ts';
import { captionButton, closeButton, roundButton } from '../../../framework/look/buttons.ts';
import { priceButton, showingOnly, timerChip } from '../../../framework/look/controls.ts';
import { confetti } from '../../../framework/look/particles.ts';
import { badge, floating, glint, halo, rays } from '../../../framework/look/parts.ts';
import { arriving, onStage, pageArriving } from '../../../framework/look/popups.ts';
import { card, golden } from '../../../framework/look/theme.ts';
import { tick } from '../../../framework/look/tiles.ts';
import { house as theme, key, roofEnd, roomEnd } from './theme.ts';

/** Of popups: dark enough for white sentences. */
const walls = { ...theme, light: '#b4562c', dark: '#5c2034' };
const wood = { ...theme, light: '#c8743c', dark: '#5c2418' };

const dust = particles(
  { id: 'dust', at: 'bottom', hidden: true },
  {
    pictures: ['fx/halo'],
    initialParticleCount: 16,
    positionVariance: { x: 110, y: 8 },
    angle: -90,
    angleVariance: 80,
    speed: 130,
    speedVariance: 70,
    lifeTime: 620,
    lifeTimeVariance: 200,
    keys: [
      { at: 0, size: 0.14, color: '#fff4dca0' },
      { at: 1, size: 0.36, color: '#fff4dc00' },
    ],
  },
);
const sparks = (id: string) =>
  particles(
    { id, hidden: true },
    {
      pictures: ['fx/glint'],
      initialParticleCount: 24,
      positionVariance: { x: 120, y: 80 },
      angleVariance: 180,
      speed: 150,
      speedVariance: 90,
      lifeTime: 900,
      lifeTimeVariance: 300,
      keys: [
        { at: 0, size: 0.5, sizeVariance: 0.3, color: '#fff6c0' },
        { at: 1, size: 0.05, color: '#ffb02000' },
      ],
    },
  );

const picture = (...steps: Parameters<typeof on>[1][]) => on('itemHolder', ...steps);
const there = picture(to({ y: 0, scale: 1, scaleX: 1, scaleY: 1, alpha: 1, brightness: 1, saturation: 1 }));
const shadowed = (alpha: number) => picture(to({ y: 0, scale: 1, brightness: 0.12, saturation: 0, alpha }));
const roomItem = scene(
  'Scapes/MainScreen/sceneRoomItem.object',
  container(
    {
      id: 'roomItem',
      state: 'missing',
      states: {
        missing: [visible('bubble', false), visible('waitingGlow', false), shadowed(0.26)],
        next: [visible('bubble'), visible('waitingGlow'), shadowed(0.42)],
        there: [visible('bubble', false), visible('waitingGlow', false), there],
        // It falls into its place, and the floor gives way a little.
        arrives: [
          visible('bubble', false),
          visible('waitingGlow', false),
          there,
          picture(par(to({ y: [-420, 0] }, 380, 'in'), to({ alpha: [0, 1] }, 120))),
          sound('Scapes/MainScreen/placed'),
          visible('dust'),
          on('dust', reset),
          visible('placedSparks'),
          on('placedSparks', reset),
          picture(to({ scaleX: 1.1, scaleY: 0.84 }, 90), to({ scaleX: 1, scaleY: 1 }, 420, 'spring')),
        ],
        upgrades: [
          visible('bubble', false),
          visible('waitingGlow', false),
          there,
          sound('Scapes/MainScreen/upgraded'),
          visible('placedSparks'),
          on('placedSparks', reset),
          picture(to({ brightness: [2.2, 1] }, 700), to({ scale: [1.14, 1] }, 420, 'spring')),
        ],
      },
    },
    halo(340, '#fff0b8', { id: 'waitingGlow', alpha: 0.55 }),
    holder('itemHolder', { size: full, pivot: 'bottom' }),
    dust,
    sparks('placedSparks'),
    container(
      { id: 'bubble', ...floating(8, 1800) },
      button(
        'bubbleBtn',
        { size: [132, 78] },
        sprite('ui/button-green', { size: full }),
        row(
          { size: ['own', '100%'], gap: 4, margin: [8, 0, 8, 8] },
          sprite(key, { size: [50, 50] }),
          text('', 'button', { id: 'bubbleTxt', fontSize: 36 }),
        ),
      ),
    ),
    roundButton('upgradeBtn', 'crown', { colour: 'green', size: 54, hidden: true }),
  ),
);

const missionTile = scene(
  'Scapes/MainScreen/sceneMission.object',
  button(
    'missionBtn',
    { size: [124, 112], upright: { size: [124, 142] } },
    container(
      {
        id: 'mission',
        size: full,
        margin: 4,
        state: 'later',
        states: {
          later: [
            visible('missionNext', false),
            visible('missionDone', false),
            visible('missionPrice'),
            on('missionHolder', to({ brightness: 0.3, saturation: 0.3, alpha: 0.8 })),
          ],
          next: [
            visible('missionNext'),
            visible('missionDone', false),
            visible('missionPrice'),
            on('missionHolder', to({ brightness: 1, saturation: 1, alpha: 1 })),
          ],
          done: [
            visible('missionNext', false),
            visible('missionDone'),
            visible('missionPrice', false),
            on('missionHolder', to({ brightness: 1, saturation: 1, alpha: 1 })),
          ],
        },
      },
      card(wood),
      container({ id: 'missionNext', hidden: true }, halo(190, '#ffe46a', { alpha: 0.6 }), card(golden, { edge: 'gold' })),
      holder('missionHolder', { margin: [10, 8, 10, 30] }),
      row(
        { id: 'missionPrice', at: 'bottom', y: -3, size: ['own', 32], gap: 2 },
        sprite(key, { size: [32, 32] }),
        text('', 'label', { id: 'missionTxt', fontSize: 25 }),
      ),
      tick(40, { id: 'missionDone', at: 'bottom right', x: 4, y: 4, hidden: true }),
    ),
  ),
);

const preview = scene(
  'Scapes/MainScreen/sceneRoomPreview.object',
  button(
    'previewBtn',
    { size: [138, 84] },
    container(
      { id: 'previewChosen', size: full, states: { off: visible('previewEdge', false), on: visible('previewEdge') } },
      container(
        {
          id: 'roomPreview',
          size: full,
          states: {
            enabled: [visible('previewLock', false), on('imageHolder', to({ brightness: 1, saturation: 1 }))],
            disabled: [visible('previewLock'), on('imageHolder', to({ brightness: 0.4, saturation: 0.3 }))],
          },
        },
        sprite('kit/card', { size: full, tint: wood.dark }),
        holder('imageHolder', { margin: 5 }),
        sprite('kit/card-line', { size: full }),
        sprite('ui/lock', { id: 'previewLock', size: [46, 46], hidden: true }),
      ),
      sprite('kit/card-edge', { id: 'previewEdge', size: full, hidden: true }),
    ),
  ),
);

const reward = scene(
  'Scapes/MainScreen/sceneReward.object',
  container(
    { size: [100, 84] },
    halo(120, '#ffe9a0', { y: -12, alpha: 0.7 }),
    holder('skuHolder', { at: 'top', size: [92, 58] }),
    text('', 'label', { id: 'skuTxt', at: 'bottom', size: [100, 32], fontSize: 28 }),
  ),
);
const milestoneRewards = scene(
  'Scapes/MainScreen/sceneMilestoneRewards.object',
  container(
    { id: 'layoutItems', size: [230, 122] },
    card(wood, { edge: 'gold' }),
    text('scapes_nextPrize', 'caption', { at: 'top', y: 9, size: ['90%', 26], fontSize: 23 }),
    row({ id: 'MilestoneRewardsHolder', at: 'bottom', y: -4, size: ['own', 84], gap: 6, fit: 0.94 }),
  ),
);

const ledge = (at: 'top' | 'bottom') =>
  container({ at, size: ['100%', 10] }, fill('#2b0a3d', { size: full }), fill('#ffcf3f', { size: ['100%', 4] }));

/** On a tablet the other rooms lie on the shelf, too. */
const shelfEnd = 204;

const main = scene(
  'Scapes/MainScreen/sceneScapesMain@.object',
  container(
    { states: pageArriving('head', 'shelf') },
    fill('#3c1424', { size: full }),
    sprite('kit/ground-light', { size: ['110%', '110%'], tint: '#b05a4c', alpha: 0.7 }),
    fill(wood.dark, {
      at: 'bottom',
      size: ['100%', 150],
      narrow: { size: ['100%', shelfEnd] },
      upright: { size: ['100%', roomEnd.usual] },
    }),
    container(
      { upright: { safe: 'bars' } },
      sprite('Scapes/MainScreen/roof', { at: 'top', y: roofEnd - 290, size: [716, 290], gone: true, upright: { gone: false } }),
      area('roomArea', {
        size: full,
        margin: [0, 0, 0, 150],
        narrow: { margin: [0, 0, 0, shelfEnd] },
        upright: { at: 'top', y: roofEnd, size: ['100%', '100%'], margin: [0, 0, 0, roofEnd + roomEnd.usual] },
      }),
      container(
        { id: 'roomLedges', margin: [0, roofEnd, 0, roomEnd.usual], gone: true, upright: { gone: false }, acceptTouch: false },
        ledge('top'),
        ledge('bottom'),
      ),
    ),
    container(
      { safe: true, margin: [24, 12, 24, 12], upright: { margin: [0, 12, 0, 12] } },
      container(
        { id: 'head', at: 'top', size: ['100%', 128], upright: { size: ['100%', 244] } },
        container(
          { at: 'top left', size: [290, 116], narrow: { size: [286, 116] }, upright: { at: 'top', size: [460, 128] } },
          card(wood, { edge: 'gold' }),
          text('', 'title', { id: 'roomTxt', at: 'top', y: 8, size: ['92%', 52], fontSize: 40 }),
          container(
            { at: 'bottom', y: -12, size: ['88%', 34] },
            sprite('ui/progress-track', { size: full }),
            progress('roomProgress', 'ui/progress-green', { size: full, margin: 3 }),
            text('', 'label', { id: 'roomProgressTxt', size: full, fontSize: 23 }),
          ),
        ),
        // A board, since a window and its curtains may be behind.
        card(wood, { edge: 'gold', at: 'top right', x: 12, y: -14, size: [560, 90], narrow: { size: [552, 90] }, upright: { gone: true } }),
        row(
          {
            at: 'top right',
            x: -152,
            y: 4,
            size: ['own', 60],
            gap: 18,
            narrow: { gap: 8 },
            upright: { at: 'bottom', x: 0, y: 0, gap: 24, scale: 1.25 },
          },
          timerChip({ size: [200, 46] }),
          button(
            'tokensBtn',
            { size: [168, 56] },
            sprite('ui/field', { size: full }),
            sprite(key, { at: 'left', x: -10, size: [64, 64] }),
            text('', 'number', { id: 'tokensTxt', size: full, margin: [52, 2, 46, 4], fontSize: 29 }),
            container(
              { at: 'right', x: 4, size: [46, 46] },
              sprite('ui/round-green', { size: full }),
              sprite('ui/icon-plus', { size: [24, 24] }),
            ),
          ),
        ),
        roundButton('infoBtn', 'info', { at: 'top right', x: -72, size: 60, colour: 'blue', upright: { at: 'top left', x: 24 } }),
      ),
      container(
        { id: 'shelf', at: 'bottom', size: ['100%', 136], narrow: { size: ['100%', 190] }, upright: { size: ['100%', 246] } },
        card(wood, { edge: 'gold' }),
        list('missions', {
          flow: 'right',
          gap: 4,
          padding: 4,
          rowLength: 124,
          centersFew: true,
          margin: [12, 12, 394, 12],
          narrow: fullAt(0.68), // all five pieces of a room
          upright: { margin: [12, 12, 12, 92] },
        }),
        button(
          'questBtn',
          { at: 'right', x: -10, size: [142, 124], upright: { at: 'bottom', x: 0, y: -6, size: [640, 84] } },
          ...['front', 'lid'].map((part) =>
            sprite(`boxes/royal-chest-${part}`, {
              at: 'top',
              y: -4,
              size: [94, 94],
              upright: { at: 'right', x: -24, y: 0, size: [84, 84] },
            }),
          ),
          text('scapes_allRooms', 'caption', {
            at: 'left',
            x: 16,
            size: [170, 44],
            align: 'left',
            fontSize: 27,
            gone: true,
            upright: { gone: false },
          }),
          row(
            { at: 'bottom', size: ['own', 34], gap: 4, upright: { at: 'left', x: 200, size: ['own', 44] } },
            sprite('ui/coin', { size: [28, 28], upright: { size: [42, 42] } }),
            text('', 'amount', { id: 'totalTxt', size: [108, 34], fontSize: 24, upright: { size: [150, 44] } }),
          ),
          badge('questBadge', '!', { at: 'top right', x: 0, y: 4, hidden: true }),
        ),
      ),
      card(wood, {
        edge: 'gold',
        at: 'top left',
        x: 306,
        y: -14,
        size: [312, 90],
        narrow: { gone: true },
        upright: { gone: true },
      }),
      row({
        id: 'rooms',
        at: 'top left',
        x: 315,
        y: 2,
        size: ['own', 'own'],
        gap: 4,
        scale: 0.7,
        narrow: { at: 'bottom', y: -114, scale: 0.76 }, // above its pieces
        upright: { at: 'bottom', x: 0, y: -260, gap: 12, scale: 1.5 },
      }),
      holder('milestoneRewards', {
        at: 'bottom right',
        x: -162,
        y: -15,
        size: [230, 122],
        scale: 0.87,
        narrow: { y: -42 },
        upright: { at: 'bottom left', x: 16, y: -400, scale: 1 },
      }),
      captionButton('finishBtn', 'scapes_finish', {
        at: 'bottom right',
        x: -158,
        y: -24,
        size: [232, 88],
        fontSize: 34,
        hidden: true,
        narrow: { y: -51 },
        upright: { at: 'bottom', x: 0, y: -412, size: [440, 100] },
      }),
      captionButton('buildAllBtn', 'scapes_buildAll', {
        at: 'bottom right',
        y: -148,
        size: [220, 62],
        colour: 'blue',
        hidden: true,
        narrow: { y: -202 },
        upright: { x: -16, y: -414, size: [380, 92] },
      }),
    ),
    closeButton('closeBtn', { x: -24, y: 12, safe: true }),
  ),
);

const option = scene(
  'Scapes/Popups/UpgradeItemGradual/sceneUpgradeOption.object',
  container(
    { size: [300, 372] },
    container(
      { id: 'optionFrame', size: full, states: showingOnly({ SILVER: ['silver'], GOLD: ['gold'] }) },
      card({ ...theme, light: '#8cb4e0', dark: '#284c84' }, { id: 'silver', edge: 'gold' }),
      card({ ...golden, dark: '#a83c1c' }, { id: 'gold', edge: 'gold' }, glint(70, { at: 'top right', x: -6, y: 10 }, 2400)),
    ),
    halo(320, '#ffffff', { y: -50, alpha: 0.5 }),
    holder('optionHolder', { at: 'top', y: 18, size: [260, 190] }),
    row(
      { at: 'bottom', y: -104, size: ['own', 50], gap: 8 },
      text('scapes_upgradePrize', 'label-small', { fontSize: 23 }),
      text('', 'label', { id: 'multiplierTxt', fontSize: 40 }),
    ),
    priceButton('buyBtn', { at: 'bottom', y: -16, size: [240, 78] }),
  ),
);
const upgradePopup = scene(
  'Scapes/Popups/UpgradeItemGradual/sceneScapesUpgradePopup@.object',
  container(
    { size: [1060, 560], fit: 0.94, states: arriving('ribbon', 'content'), upright: { size: [680, 810] } },
    themedFrame(walls, rays(1300, theme.glow, { alpha: 0.2 })),
    container(
      { id: 'content', margin: [34, 66, 34, 34] },
      container(
        { at: 'left', size: [300, 372], upright: { at: 'top', y: 16, size: [320, 260] } },
        card(wood, { edge: 'gold' }),
        halo(320, '#ffffff', { alpha: 0.5 }),
        text('scapes_upgradeNow', 'label', { at: 'top', y: 18, size: [200, 44], fontSize: 34 }),
        holder('nowHolder', { size: [270, 230], y: 20, upright: { size: [220, 160] } }),
      ),
      sprite('ui/icon-arrow-right', { at: 'left', x: 308, size: [46, 46], upright: { gone: true } }),
      row({ id: 'options', at: 'right', size: ['own', 'own'], gap: 20, upright: { at: 'bottom', y: -20, gap: 14 } }),
    ),
    themedRibbon(theme, '', { at: 'top', y: -42, size: [660, 88], upright: { size: [600, 88] } }),
    closeButton(),
  ),
);

const intro = scene(
  'Scapes/Popups/Intro/sceneScapesIntro@.object',
  container(
    { size: [760, 500], fit: 0.94, states: arriving('ribbon', 'content'), upright: { size: [680, 520] } },
    themedFrame(walls, rays(1100, theme.glow, { alpha: 0.22 })),
    container(
      { id: 'content', margin: [30, 62, 30, 26] },
      sprite('Scapes/Widget/house', { at: 'top', size: [206, 206] }),
      sprite(key, { at: 'top', x: 130, y: 104, size: [110, 110], angle: 14, ...floating(8, 2200) }),
      text('scapes_intro', 'body', { at: 'bottom', y: -96, size: ['94%', 92], wrap: true, fontSize: 27 }),
      captionButton('enterBtn', 'scapes_enter', { at: 'bottom', size: [300, 84] }),
    ),
    themedRibbon(theme, 'scapes_title', { at: 'top', y: -42, size: [620, 88], upright: { size: [560, 88] } }),
  ),
);

const largeKey = scene(
  'Scapes/Onboarding/sceneKeyHint.object',
  container(
    { size: [180, 180], y: -40, ...floating(10, 2200) },
    halo(360, '#ffe9a0', { alpha: 0.7 }),
    sprite(key, { size: full, angle: 14 }),
    glint(80, { at: 'top right' }, 1800),
  ),
);

const keys = scene(
  'Scapes/PopupsCollectingTokens/sceneKeys.object',
  container(
    { size: [240, 326], upright: { size: [206, 326] } },
    card(wood, { edge: 'gold' }),
    halo(250, '#ffe9a0', { y: -56, alpha: 0.8 }),
    container(
      { id: 'keyRing', states: showingOnly({ few: [], some: ['leftKey'], many: ['leftKey', 'rightKey'] }), state: 'many' },
      sprite(key, { id: 'leftKey', at: 'top', x: -42, y: 30, size: [120, 120], angle: -24 }),
      sprite(key, { id: 'rightKey', at: 'top', x: 44, y: 28, size: [120, 120], angle: 22 }),
      sprite(key, { at: 'top', y: 46, size: [136, 136] }),
    ),
    text('', 'amount', { id: 'keysTxt', at: 'bottom', y: -98, size: ['90%', 52], fontSize: 46 }),
    priceButton('buyBtn', { at: 'bottom', y: -18, size: [190, 72] }),
  ),
);
const offerPopup = scene(
  'Scapes/PopupsCollectingTokens/sceneScapesOffer@.object',
  container(
    { size: [880, 520], fit: 0.94, states: arriving('ribbon', 'content'), upright: { size: [690, 560] } },
    themedFrame(walls, rays(1200, theme.glow, { alpha: 0.22 })),
    container(
      { id: 'content', margin: [30, 62, 30, 26] },
      row({ id: 'packs', at: 'top', y: 30, size: ['own', 'own'], gap: 22, upright: { gap: 12, y: 40 } }),
      text('scapes_offerLine', 'body', { at: 'bottom', size: ['96%', 60], wrap: true, fontSize: 23 }),
    ),
    themedRibbon(theme, 'scapes_offerTitle', { at: 'top', y: -42, size: [680, 88], upright: { size: [600, 88] } }),
    closeButton(),
  ),
);

const roomCompleted = scene(
  'Scapes/PopupsMilestoneReward/sceneRoomCompleted@.object',
  container(
    { states: { ...onStage('completedTxt', 'lights') } },
    fill('#fff0b0', { size: full, alpha: 0.12 }),
    container({ id: 'lights' }, rays(1500, '#fff2b8', { alpha: 0.55 }), halo(1100, '#fff0a8', { alpha: 0.5 })),
    text('scapes_roomCompleted', 'title', { id: 'completedTxt', y: -60, size: [1000, 150], fontSize: 96, upright: { size: [680, 150] } }),
    row(
      { id: 'completedPrize', y: 66, size: ['own', 90], gap: 14 },
      sprite('ui/coin', { size: [84, 84] }),
      text('', 'amount', { id: 'completedCoinsTxt', fontSize: 66 }),
    ),
    confetti(),
    container({ states: { rings: [wait(200), sound('Scapes/MainScreen/finished')] }, state: 'rings', size: [0, 0] }),
  ),
);

const bundle = scene(
  'Scapes/QuestPage/sceneQuestBundle.object',
  container(
    {
      id: 'questBundle',
      size: [272, 196],
      upright: { size: [196, 176] },
      states: {
        ahead: [visible('bundleDone', false), visible('bundleNow', false), on('bundleHolder', to({ brightness: 0.45, saturation: 0.4 }))],
        active: [visible('bundleDone', false), visible('bundleNow'), on('bundleHolder', to({ brightness: 1, saturation: 1 }))],
        completed: [visible('bundleDone'), visible('bundleNow', false), on('bundleHolder', to({ brightness: 1, saturation: 1 }))],
      },
    },
    card(wood),
    card(golden, { id: 'bundleNow', edge: 'gold', hidden: true }),
    holder('bundleHolder', { at: 'top', y: 8, size: ['92%', '58%'] }),
    text('', 'label', { id: 'bundleTxt', at: 'bottom', y: -38, size: ['92%', 32], fontSize: 25 }),
    row(
      { at: 'bottom', y: -8, size: ['own', 32], gap: 4, fit: 0.92 },
      sprite('ui/coin', { size: [30, 30] }),
      text('', 'label', { id: 'coinsTxt', fontSize: 23 }),
    ),
    tick(50, { id: 'bundleDone', at: 'top right', x: 8, y: -8, hidden: true }),
  ),
);
const questPage = scene(
  'Scapes/QuestPage/sceneQuestPage@.object',
  container(
    { size: [960, 640], y: 16, fit: 0.95, states: arriving('ribbon', 'content'), upright: { size: [690, 860], y: 0 } },
    themedFrame(walls, rays(1400, theme.glow, { y: 60, alpha: 0.22 })),
    container(
      { id: 'content', margin: [26, 60, 26, 26] },
      row({ id: 'bundles', at: 'top', y: 18, size: ['own', 'own'], gap: 18, upright: { gap: 12, y: 14 } }),
      container(
        { at: 'bottom', x: -200, y: -2, size: [340, 340], upright: { x: 0, y: -186, scale: 1.1 } },
        rays(640, theme.glow, { alpha: 0.5 }),
        halo(520, theme.glow, { alpha: 0.7 }),
        [-1, 1].map((side) => sprite('ui/coins-4', { at: 'bottom', x: side * 164, y: -4, size: [190, 142], stretch: 'fit' })),
        openingBox('royal-chest', 320, {}, sprite('ui/coins-4', { size: full, stretch: 'fit' })),
      ),
      text('', 'body', {
        id: 'questTxt',
        at: 'bottom right',
        x: -30,
        y: -170,
        size: [400, 96],
        wrap: true,
        fontSize: 27,
        upright: { at: 'bottom', x: 0, y: -110, size: ['96%', 62] },
      }),
      captionButton('openBoxBtn', 'scapes_open', {
        at: 'bottom right',
        x: -90,
        y: -60,
        size: [280, 96],
        hidden: true,
        upright: { at: 'bottom', x: 0, y: -10 },
      }),
    ),
    themedRibbon(theme, 'scapes_questTitle', { at: 'top', y: -42, size: [620, 88], upright: { size: [560, 88] } }),
    closeButton(),
  ),
);

const icon = (path: string, id: string, size: number) =>
  scene(
    path,
    container(
      { id, size: [size, size] },
      sprite('Scapes/Widget/house', { size: full }),
      sprite(key, {
        at: 'bottom right',
        x: 6,
        y: 6,
        size: ['46%', '46%'],
        states: { turn: forever(wait(3200), to({ angle: 16 }, 160), to({ angle: -10 }, 200), to({ angle: 0 }, 300, 'spring')) },
        state: 'turn',
      }),
    ),
  );

export default [
  main,
  roomItem,
  missionTile,
  preview,
  reward,
  milestoneRewards,
  option,
  upgradePopup,
  intro,
  largeKey,
  keys,
  offerPopup,
  roomCompleted,
  bundle,
  questPage,
  icon('Scapes/FeatureWidget/sceneFeatureIcon.object', 'symbolContainet', 110),
  icon('Scapes/RaiseYourBetPanelV2/sceneScapesIcon.object', 'iconItem', 64),
];

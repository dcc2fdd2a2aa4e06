import { column, container, full, holder, on, par, row, scene, sound, sprite, text, to } from '../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../framework/look/arena.ts';
import { captionButton, closeButton } from '../../framework/look/buttons.ts';
import { priceButton } from '../../framework/look/controls.ts';
import { cover, field, floating, glint, halo, rays, withIcon } from '../../framework/look/parts.ts';
import { arriving } from '../../framework/look/popups.ts';
import { card, golden } from '../../framework/look/theme.ts';
import { night } from './theme.ts';

const folder = 'MiniGame/Elevator';
const popups = `${folder}/Popups`;

const maxCoins = (look = {}) =>
  card(
    golden,
    { id: 'maxCoins', edge: 'gold', size: [420, 96], ...look },
    text('elevator_upTo', 'label-small', { at: 'top', y: 8, fontSize: 22 }),
    withIcon('ui/coin', 44, text('', 'label', { id: 'maxCoinsTxt', fontSize: 40 }), { at: 'bottom', y: -8, fit: 0.92 }),
  );

/** A great moment without a box: the tower rises out of the night. */
const intro = container(
  {
    states: {
      show: [
        sound('popup-open'),
        par(
          to({ alpha: [0, 1] }, 200),
          on('introImage', to({ y: [420, 0] }, 720, 'spring')),
          on('words', to({ scale: [0.6, 1] }, 420, 'spring')),
        ),
      ],
      hide: to({ alpha: 0 }, 200, 'in'),
    },
  },
  cover('#3c0c24'),
  rays(1500, night.glow, { alpha: 0.4 }),
  halo(900, '#ff9a6a', { alpha: 0.6 }),
  container(
    { safe: true },
    container(
      { x: -300, size: [440, 460], narrow: { x: -250, scale: 0.9 }, upright: { x: 0, y: -290, scale: 1.3 } },
      sprite('fx/halo', { y: 190, size: [640, 130], tint: '#1c0210' }), // it stands in its shadow
      holder('introImage', { size: full }, sprite(`${folder}/castle`, { size: full, stretch: 'fit' })),
    ),
    column(
      { id: 'words', x: 250, size: [600, 'own'], gap: 28, narrow: { x: 210, scale: 0.84 }, upright: { x: 0, y: 310, scale: 1.12 } },
      text('elevator_title', 'shout', { size: [600, 130], fontSize: 92 }),
      text('elevator_intro', 'body', { size: [520, 'own'], wrap: true, fontSize: 27 }),
      maxCoins(),
      captionButton('startBtn', 'elevator_start', { size: [330, 100] }),
    ),
  ),
);

/** The bomb breaks out of the frame. */
const extraPick = container(
  { size: [860, 520], fit: 0.92, y: 30, upright: { size: [660, 690] }, states: arriving('hero', 'content') },
  themedFrame({ ...night, light: '#e8481c', dark: '#4c0820' }, rays(1100, '#ffc060', { alpha: 0.4 })),
  container(
    { id: 'hero', at: 'top', y: -96, size: [250, 250] },
    halo(420, '#ff8a3a', { alpha: 0.9 }),
    holder('bombImage', { size: full, ...floating(8, 1800) }, sprite(`${folder}/burst`, { size: full })),
  ),
  holder('gemsBalanceHolder', { at: 'top right', x: -30, y: 26, size: [156, 48] }),
  holder('challengeProgressPlaceholder', { at: 'top left', x: 28, y: 22, size: [170, 62] }),
  container(
    { id: 'content', margin: [30, 150, 30, 24] },
    text('elevator_bombTitle', 'title', { at: 'top', size: ['96%', 64], fontSize: 50 }),
    text('elevator_bombLine', 'body', { id: 'bodyTxt', at: 'top', y: 66, size: ['90%', 60], wrap: true, fontSize: 25 }),
    field({ at: 'top', y: 134, size: ['88%', 84], upright: { y: 150 } }, row({ id: 'rewards', size: ['own', 60], gap: 18, fit: 0.94 })),
    container(
      { margin: [0, 218, 0, 0], upright: { margin: [0, 234, 0, 0] } },
      row(
        { gap: 18, fit: 1, upright: { flow: 'down', gap: 14 } },
        captionButton('giveUpBtn', 'elevator_giveUp', { colour: 'red', size: [200, 84] }),
        captionButton('watchAdBtn', 'elevator_watchAd', { colour: 'blue', size: [230, 84] }),
        column(
          { size: ['own', 'own'] },
          priceButton('keepPlayingBtn', { size: [270, 92] }),
          captionButton('keepPlayingFirstTimeBtn', 'elevator_keepPlaying', { size: [310, 92], hidden: true }),
        ),
      ),
    ),
  ),
);

const holdOn = container(
  { size: [700, 420], fit: 0.92, states: arriving('ribbon', 'content') },
  themedFrame(night),
  themedRibbon(night, 'elevator_holdOn', { id: 'ribbon', at: 'top', y: -40, size: [460, 84] }),
  container(
    { id: 'content', margin: [30, 66, 30, 26] },
    text('elevator_holdOnLine', 'body', { at: 'top', size: ['90%', 64], wrap: true, fontSize: 26 }),
    field({ size: ['92%', 92], y: -2 }, row({ id: 'rewards', size: ['own', 60], gap: 18, fit: 0.94 })),
    row(
      { at: 'bottom', gap: 24 },
      captionButton('leaveBtn', 'elevator_leave', { colour: 'red', size: [210, 80] }),
      captionButton('stayBtn', 'elevator_stay', { size: [290, 80] }),
    ),
  ),
);

const restore = container(
  { size: [720, 460], fit: 0.92, y: 30, upright: { size: [640, 500] }, states: arriving('hero', 'content') },
  themedFrame(night, rays(900, night.glow, { alpha: 0.35 })),
  container(
    { id: 'hero', at: 'top', y: -84, size: [210, 210] },
    halo(330, '#ffe0a0'),
    sprite(`${folder}/lift`, { size: full, ...floating(7) }),
  ),
  container(
    { id: 'content', margin: [30, 132, 30, 26] },
    text('elevator_restoreTitle', 'title', { at: 'top', size: ['94%', 60], fontSize: 46 }),
    text('', 'body', { id: 'floorTxt', at: 'top', y: 66, size: ['88%', 40], fontSize: 26 }),
    field({ at: 'top', y: 114, size: ['90%', 80] }, row({ id: 'rewards', size: ['own', 60], gap: 18, fit: 0.94 })),
    row(
      { at: 'bottom', gap: 22, fit: 1 },
      captionButton('exitBtn', 'elevator_later', { colour: 'blue', size: [200, 84] }),
      captionButton('rideOnBtn', 'elevator_rideOn', { size: [290, 84] }),
    ),
  ),
);

const lose = container(
  { size: [640, 420], fit: 0.92, y: 30, states: arriving('hero', 'content') },
  themedFrame({ ...night, light: '#5c4a8c', dark: '#140a30' }),
  container(
    { id: 'hero', at: 'top', y: -90, size: [210, 210] },
    halo(320, '#ffb070', { alpha: 0.6 }),
    sprite(`${folder}/lift`, { size: [190, 190], angle: 14 }),
  ),
  container(
    { id: 'content', margin: [30, 128, 30, 26] },
    text('elevator_lostTitle', 'title', { at: 'top', size: ['94%', 62], fontSize: 48 }),
    text('', 'body', { id: 'floorTxt', at: 'top', y: 72, size: ['86%', 72], wrap: true, fontSize: 26 }),
    captionButton('okBtn', 'popups_btnName_Ok', { at: 'bottom', size: [240, 84] }),
  ),
);

/** A ticket for the lift, torn at its edge. */
const ticket = container(
  { size: [720, 440], fit: 0.92, y: 24, upright: { size: [640, 440] }, states: arriving('hero', 'content') },
  themedFrame({ ...night, light: '#1cb0a0', dark: '#08384c' }, rays(900, night.glow, { alpha: 0.4 })),
  container(
    { id: 'hero', at: 'top', y: -80, size: [220, 220] },
    halo(360, '#fff0a0'),
    sprite(`${folder}/lift`, { size: full, ...floating(8) }),
    glint(80, { x: 70, y: -66 }, 2400),
  ),
  container(
    { id: 'content', margin: [30, 146, 30, 26] },
    text('elevator_ticketTitle', 'title', { at: 'top', size: ['94%', 64], fontSize: 50 }),
    text('', 'body', { id: 'bodyTxt', at: 'top', y: 74, size: ['86%', 70], wrap: true, fontSize: 26 }),
    row(
      { at: 'bottom', gap: 22, fit: 1 },
      captionButton('laterBtn', 'elevator_later', { colour: 'blue', size: [200, 84] }),
      container(
        { size: [330, 92] },
        captionButton('playBtn', 'elevator_collectAndPlay', { size: full }),
        sprite('kit/pointer', {
          id: 'finger',
          at: 'bottom right',
          x: 46,
          y: 46,
          size: [90, 90],
          hidden: true,
          acceptTouch: false,
          ...floating(14, 900),
        }),
      ),
    ),
  ),
);

const cooldown = container(
  { size: [640, 528], fit: 0.92, y: 30, states: arriving('hero', 'content') },
  themedFrame(night, rays(900, night.glow, { alpha: 0.3 })),
  container({ id: 'hero', at: 'top', y: -84, size: [200, 200] }, halo(320, '#ffe0a0'), sprite('Elevator/Widget/lift', { size: full })),
  container(
    { id: 'content', margin: [30, 120, 30, 24] },
    text('elevator_restsTitle', 'title', { at: 'top', size: ['94%', 58], fontSize: 44 }),
    withIcon('ui/clock', 52, text('', 'label', { id: 'timeTxt', fontSize: 38 }), { at: 'top', y: 66 }),
    maxCoins({ at: 'top', y: 128 }),
    text('', 'body', { id: 'noWaitTxt', at: 'bottom', y: -96, size: ['90%', 32], fontSize: 24 }),
    holder('btnHolder', { at: 'bottom', size: [270, 84] }),
  ),
  closeButton('closeBtn'),
);

export default [
  scene(`${popups}/IntroVer2/sceneIntroPopup.object`, intro),
  scene(`${popups}/sceneExtraPickPopup@.object`, extraPick),
  scene(`${popups}/sceneHoldOnPopup@.object`, holdOn),
  scene(`${popups}/sceneRestorePopup@.object`, restore),
  scene(`${popups}/sceneLosePopup@.object`, lose),
  scene(`${popups}/sceneTicketPopup@.object`, ticket),
  scene('Elevator/Widget/MSP/sceneCooldown@.object', cooldown),
  scene(
    'Elevator/Widget/MSP/sceneIcon.object',
    container({ size: full }, holder('IconSizeFitter', { size: full }, sprite('Elevator/Widget/lift', { size: full, stretch: 'fit' }))),
  ),
  scene('Elevator/Widget/MSP/sceneBtn.object', captionButton('buyBtn', '', { textId: 'amountTxt', size: [270, 84] })),
];

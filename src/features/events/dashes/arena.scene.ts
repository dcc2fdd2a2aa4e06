import {
  button,
  type Child,
  column,
  container,
  full,
  holder,
  list,
  looks,
  on,
  progress,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { arena, themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { type BoxLook, openingBox } from '../../../framework/look/box.ts';
import { captionButton, closeButton, roundButton } from '../../../framework/look/buttons.ts';
import { priceButton, showingOnly } from '../../../framework/look/controls.ts';
import { halo, progressBar, sideBar, withIcon } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card, golden, type Theme, well } from '../../../framework/look/theme.ts';
import { milestone, tick, track } from '../../../framework/look/tiles.ts';
import { cardWidths, powerful, shoe, stadium, sunrise } from './look.ts';

const height = 288;

/** Its place in the set hangs over the card like a starting number. */
const startNumber = (theme: Theme): SourceNode =>
  container(
    { at: 'top left', x: 12, y: -4, size: [64, 54] },
    card(golden, { edge: 'gold' }),
    text('', 'label', { id: 'numberTxt', size: full, margin: [6, 4, 6, 8], fontSize: 32, tint: theme.glow }),
  );

const states = showingOnly({
  locked: ['cardLock'],
  active: [],
  failed: ['extendBtn'],
  ready: ['collectRewardBtn', 'cardReady'],
  done: ['cardDone'],
});

const gift = (look: BoxLook, size: number, place = {}): SourceNode =>
  button('giftBtn', { size: [size + 20, size + 20], ...place }, holder('giftHolder', {}, openingBox(look, size, { y: size * 0.12 })));

const narrow = (theme: Theme, look: BoxLook): SourceNode =>
  container(
    { id: 'containerDashes', size: [cardWidths.regular, height], state: 'active', states },
    card(theme, { margin: [0, 8, 0, 0] }),
    card(theme, { id: 'cardReady', edge: 'gold', margin: [0, 8, 0, 0] }),
    gift(look, 108, { at: 'top', y: 48 }),
    row({ id: 'rewardsHolder', at: 'bottom', y: -76, size: ['own', 44], gap: 4 }),
    captionButton('collectRewardBtn', 'kit_collect', { at: 'bottom', y: -12, size: [156, 60], fontSize: 25 }),
    captionButton('extendBtn', 'dashes_more', { at: 'bottom', y: -12, size: [156, 60], colour: 'gold', fontSize: 25 }),
    sprite('ui/lock', { id: 'cardLock', at: 'bottom', y: -14, size: [52, 52] }),
    tick(54, { id: 'cardDone', at: 'bottom', y: -14 }),
    startNumber(theme),
  );

const wide = (theme: Theme, look: BoxLook): SourceNode =>
  container(
    { id: 'containerDashesWide', size: [cardWidths.wide, height], state: 'active', states },
    card(theme, { edge: 'gold', margin: [0, 8, 0, 0] }),
    card({ ...theme, light: golden.dark }, { id: 'cardReady', edge: 'gold', margin: [0, 8, 0, 0] }),
    gift(look, 132, { at: 'top left', x: 10, y: 52 }),
    row({ id: 'rewardsHolder', at: 'bottom left', x: 10, y: -12, size: ['own', 76] }),
    column(
      { size: full, margin: [172, 34, 18, 92], gap: 8 },
      text('', 'body', { id: 'missionTxt', size: ['100%', '100%'], wrap: true, fontSize: 25 }),
      holder(
        'missionBar',
        { size: ['100%', 36] },
        progressBar('missionProgress', { size: full, colour: 'gold', caption: text('', 'label-small', { id: 'missionProgressTxt' }) }),
      ),
      withIcon('Dashes/stopwatch', 30, text('', 'caption', { id: 'spinsTxt', fontSize: 21 }), { id: 'spins', size: ['own', 32] }),
    ),
    captionButton('collectRewardBtn', 'kit_collect', { at: 'bottom right', x: -18, y: -14, size: [210, 68] }),
    captionButton('extendBtn', 'dashes_more', { at: 'bottom right', x: -18, y: -14, size: [210, 68], colour: 'gold' }),
    sprite('ui/lock', { id: 'cardLock', at: 'bottom right', x: -96, y: -18, size: [56, 56] }),
    tick(58, { id: 'cardDone', at: 'bottom right', x: -94, y: -16 }),
    startNumber(theme),
  );

const side: Child = [
  text('dashes_points', 'caption', { at: 'top', size: ['100%', 28], fontSize: 21 }),
  progressBar('passBar', { at: 'top', y: 34, size: ['94%', 38], colour: 'gold', caption: text('', 'label-small', { id: 'passTxt' }) }),
  holder('passPrize', { at: 'top', y: 82, size: [92, 84] }),
  text('', 'label', { id: 'passPrizeTxt', at: 'top', y: 166, size: ['94%', 36], fontSize: 25 }),
];

/** The week's line runs behind its days. */
const streak = container(
  { size: ['100%', 196] },
  card(sunrise, { edge: 'gold' }),
  text('', 'label', { id: 'streakTxt', at: 'top left', x: 74, y: 10, size: [340, 40], align: 'left', fontSize: 28 }),
  roundButton('streakInfoBtn', 'info', { colour: 'blue', at: 'top left', x: 12, y: 8, size: 50 }),
  captionButton('collectBtn', 'kit_collect', { at: 'top right', x: -14, y: 8, size: [200, 58] }),
  container(
    {
      id: 'streakLineStates',
      at: 'bottom',
      y: -62,
      size: ['88%', 18],
      state: 'Day0',
      states: Object.fromEntries(
        Array.from({ length: 8 }, (_, day) => [`Day${day}`, on('streakLine', to({ value: Math.min(1, Math.max(0, day - 0.5) / 6) }, 500))]),
      ),
    },
    sprite('ui/progress-track', { size: full }),
    progress('streakLine', 'ui/progress-gold', { size: full, margin: 2 }),
  ),
  row({ id: 'rewardItems', at: 'bottom', y: -8, size: ['97%', 118] }),
);
const streakDay = container(
  { size: full },
  button(
    'dayBtn',
    { size: [84, 116] },
    looks(
      { id: 'streakDay', at: 'top', size: [80, 84] },
      { ahead: card({ ...sunrise, light: sunrise.dark }), today: card(golden, { edge: 'gold' }), taken: card(stadium) },
    ),
    holder('dayIcon', { at: 'top', y: 12, size: [60, 60] }),
    holder('dayPicture', { at: 'top', y: 6, size: [72, 72] }),
    text('', 'label-small', { id: 'dayTxt', at: 'bottom', size: [84, 28], fontSize: 20 }),
  ),
);

export default [
  scene(
    'DashesFacelift/Arena/sceneDashesArena@.object',
    arena(
      { theme: stadium, title: 'dashes_title', hero: shoe, side },
      column(
        { size: full, gap: 10 },
        well(
          { size: ['100%', '100%'] },
          list('cards', { flow: 'right', size: full, margin: [10, 8, 10, 10], gap: 10, padding: 4, centersFew: true }),
          sideBar('cards', { at: 'bottom', y: -2, size: ['94%', 6] }),
        ),
        // Lying, there is room for one of them: the streak covers the track.
        container(
          { size: ['100%', 'own'], gap: 10, upright: { flow: 'down' } },
          track(),
          holder('streakHolder', { size: ['100%', 196], hidden: true }),
        ),
      ),
    ),
  ),
  scene(
    'Dashes/Arena/sceneCardReward.object',
    column(
      { size: ['own', '100%'], gap: 0 },
      holder('rewardIcon', { size: [56, '100%'] }),
      text('', 'label-small', { id: 'rewardTxt', size: [80, 24], fontSize: 20 }),
    ),
  ),
  scene(
    'Dashes/MachineIcon/sceneExtendSpins@.object',
    container(
      { size: [600, 400], fit: 0.92, states: arriving('ribbon') },
      themedFrame(stadium, halo(520, stadium.glow, { x: -150, alpha: 0.6 })),
      themedRibbon(stadium, 'dashes_outOfSpins', { at: 'top', y: -44, size: [480, 84] }),
      closeButton(),
      column(
        { size: full, margin: [32, 60, 32, 28], gap: 14 },
        row(
          { size: ['100%', '100%'], gap: 18 },
          sprite('Dashes/stopwatch', { size: [120, 120] }),
          column(
            { size: [320, 'own'], gap: 12 },
            text('', 'label', { id: 'offerTxt', size: [320, 'own'], wrap: true, fontSize: 32 }),
            progressBar('missionProgress', {
              size: [300, 36],
              colour: 'gold',
              caption: text('', 'label-small', { id: 'missionProgressTxt' }),
            }),
          ),
        ),
        priceButton('buyBtn', { size: [280, 80] }),
      ),
    ),
  ),
  scene('Dashes/Arena/sceneMilestone.object', milestone(stadium)),
  scene('DashesFacelift/Arena/sceneDashStreak.object', streak),
  scene('DashesFacelift/Arena/sceneStreakDay.object', streakDay),
  scene('Dashes/Arena/sceneRegularChallenge.object', narrow(stadium, 'gift')),
  scene('Dashes/Arena/sceneRegularChallengeWide.object', wide(stadium, 'gift')),
  scene('Dashes/Arena/scenePowerChallenge.object', narrow(powerful, 'blue-gift')),
  scene('Dashes/Arena/scenePowerChallengeWide.object', wide(powerful, 'blue-gift')),
];

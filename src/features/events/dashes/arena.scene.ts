/*
 * Describes, as data, what the arena and its smaller scenes look like; nothing here runs by
 * itself. The code beside it finds the nodes by their ids, so an id such as `cards`, `tabs` or
 * `streakHolder` has to change in both places. The two pages share the same room: the missions
 * show at first, the prizes start hidden, and `showTabs` swaps them when a tab is chosen. What is
 * on the prizes' page comes ready-made from `barPage`. Texts that start empty are for that code to
 * fill, and parts marked hidden stay so until it shows them.
 */
import {
  button,
  type Child,
  column,
  container,
  full,
  fullAt,
  holder,
  list,
  looks,
  on,
  progress,
  row,
  scene,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { arena, themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { captionButton, closeButton, roundButton } from '../../../framework/look/buttons.ts';
import { priceButton, tab } from '../../../framework/look/controls.ts';
import { floating, halo, progressBar, sideBar } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { milestone, track } from '../../../framework/look/tiles.ts';
import { barPage } from './bar/bar.scene.ts';
import { shoe, stadium, sunrise } from './theme.ts';

/**
 * The ids of the two tabs are the values of `tabIds` in the arena's code, which passes them to
 * `chooseTab`, compares them to pick a page and finds the badge through `REWARDS`. The points
 * above fit their 82 units exactly: the prize starts at 22 and is 60 high.
 */
const side: Child = [
  container(
    { id: 'passPoints', at: 'top', size: ['100%', 82] },
    text('dashes_points', 'caption', { at: 'top', size: ['100%', 28], fontSize: 22 }),
    progressBar('passBar', { at: 'top', y: 34, size: ['94%', 38], colour: 'gold', caption: text('', 'label-small', { id: 'passTxt' }) }),
    holder('passPrize', { at: 'top right', x: 4, y: 22, size: [60, 60] }),
  ),
  column(
    { id: 'tabs', at: 'bottom', size: ['94%', 128], gap: 10 },
    tab(stadium, { id: 'DASHES', caption: 'dashes_tabMissions', icon: 'Dashes/flag' }),
    tab(stadium, { id: 'REWARDS', caption: 'dashes_tabRewards', icon: 'ui/gift' }),
  ),
];

/** The week's line runs behind its days. */
const streak = container(
  { size: ['100%', 196] },
  card(sunrise, { edge: 'gold' }),
  text('', 'label', { id: 'streakTxt', at: 'top left', x: 74, y: 17, size: [340, 40], align: 'left', fontSize: 28 }),
  roundButton('streakInfoBtn', 'info', { colour: 'blue', at: 'top left', x: 16, y: 13, size: 48 }),
  captionButton('collectBtn', 'kit_collect', { at: 'top right', x: -17, y: 13, size: [190, 52] }),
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
/**
 * One day of the streak, made to stand in `rewardItems`, whose 118 units hold its 116. `dayIcon`
 * and `dayPicture` lie on the same 72 by 72 square, so filling both would draw one over the other.
 * The card ends at 84 and the caption begins at 88. With seven days spread evenly, the line behind
 * them stops halfway to the next one: Day3 fills 2.5/6, about 42 percent, while Day7 would give
 * 6.5/6 and is cut to 1.
 */
const streakDay = container(
  { size: full },
  button(
    'dayBtn',
    { size: [84, 116], narrow: { scale: 0.9 }, upright: { scale: 0.9 } },
    looks(
      { id: 'streakDay', at: 'top', size: [80, 84] },
      { ahead: card({ ...sunrise, light: sunrise.dark }), today: card(golden, { edge: 'gold' }), taken: card(stadium) },
    ),
    container({ at: 'top', y: 6, size: [72, 72] }, row({ id: 'dayIcon', size: ['own', 'own'], gap: 2, fit: 1 })),
    holder('dayPicture', { at: 'top', y: 6, size: [72, 72] }),
    text('', 'label-small', { id: 'dayTxt', at: 'bottom', size: [84, 28], fontSize: 22 }),
  ),
);

/**
 * The names are how code asks for a scene: the arena's popup opens the first one by exactly this
 * string. The upright size of `cards` is merely a start, because `fitCards` replaces it whenever
 * the room changes; at a scale of 1.25 it asks for a share of 0.8 of the height, which again fills
 * the room. The offer of more spins lies in the package of the machine's icon, so it can be shown
 * where the arena isn't loaded.
 */
export default [
  scene(
    'DashesFacelift/Arena/sceneDashesArena@.object',
    arena(
      { theme: stadium, title: 'dashes_title', hero: shoe, side },
      column(
        { id: 'missionsPage', size: full, gap: 10 },
        well(
          { size: ['100%', '100%'] },
          list('cards', {
            flow: 'right',
            margin: [10, 8, 10, 10],
            gap: 10,
            padding: 4,
            centersFew: true,
            snap: 'edge',
            // Three cards fit in whole, two on a narrow screen.
            ...fullAt(0.964),
            narrow: fullAt(0.953),
            upright: fullAt(1.4),
          }),
          sideBar('cards', { at: 'bottom', y: 2, size: ['94%', 6] }),
          text('dashes_noMissions', 'body', { id: 'noMissionsTxt', size: ['70%', 'own'], wrap: true, fontSize: 30, hidden: true }),
        ),
        // There is room for one of them: the streak covers the track.
        container({ size: ['100%', 'own'] }, track(), holder('streakHolder', { size: ['100%', 196], hidden: true })),
      ),
      column({ id: 'rewardsPage', size: full, gap: 10, hidden: true }, barPage),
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
          // It breaks through the frame.
          container({ size: [160, 130] }, sprite('Dashes/MachineIcon/stopwatch', { x: -66, y: 8, size: [272, 272], ...floating(5) })),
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
  scene(
    'Dashes/Arena/sceneMilestone.object',
    milestone(stadium, { size: [151, 184], narrow: { size: [141, 184] }, upright: { size: [150, 184] } }),
  ),
  scene('DashesFacelift/Arena/sceneDashStreak.object', streak),
  scene('DashesFacelift/Arena/sceneStreakDay.object', streakDay),
  scene('DashesFacelift/Arena/sceneStreakSku.object', container({ size: [60, 60] }, holder('skuIcon'))),
];

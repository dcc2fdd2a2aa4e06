/*
 * Lays out the screens of the streaks: the arena with its fire, progress and friend cards, the
 * inbox banner, the notice and a few small pieces. Layouts hold no behaviour; the texts left empty
 * here are filled at run time by code that finds them by id. Most of the styling comes from shared
 * parts, with `campfire` and `evening` as the two themes. Ids and scene paths are therefore the
 * contract with the views, and changing one means changing its reader as well.
 */
import { button, column, container, full, holder, list, looks, row, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { arena } from '../../../framework/look/arena.ts';
import { captionButton, mark } from '../../../framework/look/buttons.ts';
import { asTyped, floating, halo, progressBar, sideBar, withIcon } from '../../../framework/look/parts.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { portrait, rewardTile, tick } from '../../../framework/look/tiles.ts';
import { notice } from '../../../framework/look/toast.ts';
import { campfire, evening } from './theme.ts';

const cardSize = [186, 246] as const; // higher where there is room for few friends only
/**
 * Shared by all the buttons at the foot of a card. On a card 186 wide, a button of 162 leaves 12
 * on either side, the same as its distance from the bottom.
 */
const action = { at: 'bottom', y: -12, size: [162, 54], fontSize: 23 } as const;

/**
 * The milestones row is empty here and takes its width from its content. Its height of 92 matches
 * the `sceneMilestone` tile, so the two should change together.
 */
const progressPanel = container(
  { id: 'progressPanel' },
  card(evening, { edge: 'gold' }),
  text('', 'label', { id: 'levelTxt', at: 'top', y: 10, size: ['90%', 36], fontSize: 29 }),
  row({ id: 'milestones', at: 'top', y: 50, size: ['own', 92], gap: 8, fit: 0.94 }),
  progressBar('streakProgress', {
    at: 'bottom',
    y: -16,
    size: ['88%', 34],
    colour: 'gold',
    caption: text('', 'label-small', { id: 'countTxt' }),
  }),
);

/**
 * `characterHolder` has the 320 by 340 size of the skeleton built in `character.scene.ts`. The
 * `nobodyYet` panel starts hidden, as it stands in the same area as the list of friends. Entries
 * under `upright` and `narrow` replace the values beside them for those screen shapes, for example
 * three columns in place of four.
 */
const streakArena = arena(
  {
    theme: campfire,
    title: 'streak_title',
    hero: container({}, halo(360, campfire.glow, { y: 30, alpha: 0.7 }), holder('characterHolder', { size: [320, 340], fit: 1 })),
    side: progressPanel,
    backdrop: 'SocialStreak/beach',
    timer: 'wide',
  },
  list('friendCards', {
    size: full,
    margin: [0, 0, 12, 0],
    gap: 10,
    columns: 4,
    rowLength: cardSize[1],
    growsFew: 1.5,
    narrow: { columns: 3 },
    upright: { columns: 3 },
  }),
  sideBar('friendCards'),
  container(
    { id: 'nobodyYet', size: [470, 400], fit: 0.94, hidden: true, upright: { size: [470, 580], scale: 1.25, fit: 0.78 } },
    halo(620, campfire.glow, { alpha: 0.5 }),
    card(evening, { edge: 'gold' }),
    sprite('SocialStreak/gift', {
      at: 'top',
      y: 16,
      size: [176, 176],
      stretch: 'fit',
      ...floating(6),
      upright: { y: 28, size: [326, 326] },
    }),
    text('streak_none', 'label', { at: 'bottom', y: -124, size: ['84%', 84], wrap: true, fontSize: 31 }),
    captionButton('inviteFirstBtn', 'streak_inviteNow', { at: 'bottom', y: -24, size: [330, 90] }),
  ),
);

/**
 * The looks carry the names of the card states in `model.ts`, plus `Invite` for a place without a
 * friend, so a new state needs a look here. The friend's portrait and numbers lie outside the
 * looks because the states share them. In `Poke` the waiting text and the button fill the same
 * spot and would overlap if both were visible. The margin of 74 under the friend clears the
 * action, which reaches 12 + 54 = 66 from the bottom.
 */
const friendCard = container(
  { size: [cardSize[0], '100%'] },
  looks(
    { id: 'friendCard' },
    {
      Send: container({}, card(evening, { edge: 'gold' }), captionButton('sendBtn', 'streak_send', action)),
      SendBack: container(
        {},
        card({ ...campfire, light: '#ffb03c', dark: '#b0305c' }, { edge: 'gold' }),
        captionButton('sendBackBtn', 'streak_sendBack', action),
      ),
      Poke: container(
        {},
        card(evening, {}),
        text('', 'caption', { id: 'waitTxt', ...action, wrap: true }),
        captionButton('pokeBtn', 'streak_poke', { ...action, colour: 'blue' }),
      ),
      Streak: container({}, card(golden, { edge: 'gold' }), tick(52, { at: 'bottom', y: -12 })),
      Invite: button(
        'inviteBtn',
        { size: full },
        well({ size: full }),
        container({ at: 'top', y: 26, size: [110, 110], ...floating(4) }, sprite('ui/round-green', { size: full }), mark('plus', 62)),
        text('streak_invite', 'label', { at: 'bottom', y: -26, size: ['86%', 64], wrap: true, fontSize: 24 }),
      ),
    },
  ),
  container(
    { id: 'streakFriend', margin: [0, 12, 0, 74] },
    container(
      { margin: [0, 0, 0, 54] },
      container(
        { size: [136, 106], scale: 1.5, fit: 1 / 1.5 },
        portrait('avatar', 96, { at: 'top' }),
        container(
          { id: 'streakFire', at: 'top', x: 52, y: -8, size: [64, 64] },
          sprite('SocialStreak/fire', { size: full }),
          text('', 'label', { id: 'streakDaysTxt', y: 8, size: [50, 34], fontSize: 27 }),
        ),
        container(
          { id: 'shields', at: 'top left', x: -15, y: 62, size: [52, 40] },
          sprite('SocialStreak/shield', { size: [40, 40] }),
          text('', 'label-small', { id: 'shieldsTxt', size: [70, 28] }),
        ),
      ),
    ),
    text('', 'label', { id: 'nameTxt', at: 'bottom', y: -22, size: ['88%', 32], fontSize: 24, ...asTyped }),
  ),
);

/**
 * The whole row is one button, so a tap anywhere on it counts. `inbox-row.ts` binds `streakBtn`,
 * `streakDaysTxt` and `streakTxt` by these ids.
 */
const banner = button(
  'streakBtn',
  { size: ['100%', 104] },
  card(campfire, { edge: 'gold' }),
  container(
    { at: 'left', x: 16, size: [84, 84] },
    halo(150, campfire.glow),
    container({ size: full, ...floating(3) }, sprite('SocialStreak/fire', { size: full })),
    text('', 'label', { id: 'streakDaysTxt', y: 12, size: [64, 40], fontSize: 34 }),
  ),
  column(
    { at: 'left', x: 116, size: ['60%', 'own'], gap: 2 },
    text('streak_title', 'label', { size: ['100%', 38], align: 'left', fontSize: 29 }),
    text('', 'caption', { id: 'streakTxt', size: ['100%', 30], align: 'left' }),
  ),
  withIcon('SocialStreak/gift', 52, mark('arrow-right', 30), { at: 'right', x: -22, size: ['own', 60] }),
);

/**
 * Views load these scenes by path: `inbox-row.ts` asks for the banner and `notifications.ts` for
 * the notice.
 */
export default [
  scene('SocialStreak/Arena/sceneArena@.object', streakArena),
  scene('SocialStreak/Arena/sceneFriendCard.object', friendCard),
  scene('SocialStreak/Arena/sceneMilestone.object', rewardTile(evening, { size: [84, 92] })),
  scene(
    'SocialStreak/Arena/sceneGrownFire.object',
    container(
      { size: [240, 220], upright: { size: [440, 400], scale: 1 } },
      halo(420, campfire.glow, { alpha: 0.7 }),
      sprite('SocialStreak/fire', { size: full, margin: 8, stretch: 'fit', ...floating(5) }),
    ),
  ),
  scene('SocialStreak/Inbox/sceneBanner.object', banner),
  scene('SocialStreak/Notification/sceneNotice.object', notice(campfire, sprite('SocialStreak/fire', { size: full }))),
];

/*
 * Lays out the wall's page, its tabs and buttons, and one row for each kind of message, as trees
 * of nodes that are exported under scene names. Views find the parts by id, so ids and state names
 * are a contract with `view.ts` and the code that fills the rows. Texts given as '' wait for that
 * code, and parts marked hidden start out of sight. Small builders such as `line`, `speaker` and
 * `news` give the rows a common structure, which is why ids like `messageTxt` and `actionBtn`
 * recur from scene to scene. Margins run left, top, right, bottom.
 */
import {
  button,
  type Child,
  column,
  container,
  field,
  full,
  holder,
  list,
  type Look,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { captionButton, mark, roundButton } from '../../../framework/look/buttons.ts';
import { showingOnly } from '../../../framework/look/controls.ts';
import { asTyped, badge, floating, glint, halo, sideBar } from '../../../framework/look/parts.ts';
import { card, golden, type Theme, well } from '../../../framework/look/theme.ts';
import { portrait, tick } from '../../../framework/look/tiles.ts';

/**
 * The panel of extras takes these colours with another `light`, and the halo behind a traded item
 * takes `glow`, so a change here shows in both places.
 */
const house: Theme = { light: '#7a48d8', dark: '#24105c', accent: '#ff3a58', glow: '#ffd8ff' };

// --- The page ------------------------------------------------------------------------------------------------------

const main = container(
  { id: 'wall' },
  row({ id: 'wallTabs', at: 'top', size: ['100%', 44], gap: 8 }),
  list('wallArea', { size: full, margin: [0, 52, 14, 70], gap: 12, padding: 6 }),
  sprite('fx/fade', { at: 'top', size: ['100%', 34], margin: [-4, 46, 10, 0], tint: '#2a1068' }), // what scrolls goes under the tabs
  sideBar('wallArea', { margin: [0, 52, 0, 70] }),
  column(
    { id: 'nothingSaid', size: ['80%', 'own'], gap: 12, hidden: true, upright: { size: ['52%', 'own'], scale: 1.8 } },
    container(
      { size: [230, 190] },
      halo(320, '#c88aff', { alpha: 0.5 }),
      sprite('kit/mascot', { at: 'bottom left', size: [192, 180] }),
      sprite('Clans/Navigation/WALL', { at: 'top right', x: 20, y: -6, size: [96, 96], ...floating(5) }),
    ),
    text('wall_empty', 'body', { size: ['100%', 76], wrap: true, fontSize: 28 }),
  ),
  button(
    'newMessageBtn',
    { at: 'bottom', y: -78, size: [62, 62], hidden: true },
    sprite('ui/round-green', { size: full }),
    mark('arrow-right', 34, { angle: 90 }),
    badge('newMessageBadge', '1', { at: 'top right', x: 10, y: -6, hidden: true }),
  ),
  card(
    { ...house, light: '#6434c4' },
    {
      id: 'extras',
      edge: 'gold',
      // Lying, one cut line of the talk would be left above it.
      at: 'bottom',
      size: full,
      margin: [0, 50, 0, 70],
      upright: { size: ['100%', 322], margin: [0, 0, 0, 70] },
      state: 'closed',
      states: {
        closed: to({ visible: false }),
        open: [to({ visible: true }), to({ alpha: [0, 1], y: [24, 0] }, 180)],
      },
    },
    column(
      { size: full, margin: [12, 12, 12, 8], gap: 10 },
      column({ id: 'asks', size: ['100%', 'own'], columns: 3, gap: 8 }),
      list('stickers', { size: full, columns: 6, rowLength: 74, gap: 4, growsFew: 1.5 }),
    ),
  ),
  row(
    { at: 'bottom', size: ['100%', 62], gap: 10 },
    container(
      { size: full },
      sprite('ui/field', { size: full }),
      field('inputField', 'body', { margin: [24, 6, 24, 8], hint: 'wall_hint' }),
    ),
    roundButton('extrasBtn', 'plus', { colour: 'purple', size: 60 }),
    roundButton('sendBtn', 'arrow-right', { colour: 'blue', size: 60 }),
  ),
);

/**
 * Both grounds are always in the tree, and the state decides which one is seen. The names 'off'
 * and 'on' are those that `TabView` declares and `wallTabs` sets. Caption and badge come after the
 * grounds, so they lie above either of them.
 */
const tab = button(
  'wallTabBtn',
  { size: full },
  container(
    {
      id: 'wallTabStates',
      state: 'off',
      states: showingOnly({ off: ['wallTabOff'], on: ['wallTabOn'] }),
    },
    container({ id: 'wallTabOff' }, well({})),
    container({ id: 'wallTabOn' }, card(golden)),
  ),
  text('', 'label', { id: 'wallTabTxt', size: full, margin: [10, 2, 10, 4], fontSize: 23 }),
  badge('wallTabBadge', '1', { at: 'top right', x: 4, y: -8, hidden: true }),
);

/**
 * A margin of 4 leaves the picture 66 by 66. The height of 74 is also the `rowLength` of the list
 * `stickers`, so the two should change together.
 */
const stickerButton = button('stickerBtn', { size: [74, 74] }, holder('stickerPicture', { margin: 4 }));

/**
 * The width is that of its column among the three in `asks`. Of the height of 64 the margins leave
 * 48 for the name, which may wrap, and the larger one below sets the text a little above the
 * middle.
 */
const askButton = button(
  'askBtn',
  { size: ['100%', 64] },
  sprite('ui/button-blue', { size: full }),
  text('', 'button-blue', { id: 'askTxt', size: full, margin: [12, 5, 12, 11], wrap: true, fontSize: 20 }),
);

// --- What people say -----------------------------------------------------------------------------------------------

const face = 62;
/** As wide as the list and as high as what they hold. */
const line = (...children: Child[]): SourceNode => container({ size: ['100%', 'own'] }, children);

/**
 * A name with the words below it, as large as these need, so that the bubble around it can take
 * its size from them. The captain's mark is in the tree for every speaker and isn't hidden here;
 * the code that fills the row has to decide who shows it.
 */
const speaker = (...words: Child[]): SourceNode =>
  column(
    { size: ['own', 'own'], margin: [30, 8, 18, 12], gap: 1 },
    row(
      { at: 'left', size: ['own', 26], gap: 6 },
      text('', 'name-dark', { id: 'nameTxt', size: ['own', 26], ...asTyped }),
      sprite('Clans/Navigation/captain', { id: 'captain', size: [24, 24] }),
    ),
    words,
  );
/**
 * One node serves the rows of others and the player's own, so a change reaches both. With `wrap`
 * and without `shrink` a long message makes the bubble higher and not the letters smaller.
 * `asTyped` stands last, so its settings win over those above.
 */
const said: SourceNode = text('', 'body-dark', {
  id: 'messageTxt',
  at: 'left',
  size: ['own', 'own'],
  align: 'left',
  wrap: true,
  shrink: false,
  ...asTyped,
});

/**
 * The picture fills the container, whose size comes from the words, so the bubble grows with the
 * text. `look` is spread after id and size and can therefore replace them.
 */
const bubbleOf = (look: Look, ...words: Child[]): SourceNode =>
  container({ id: 'bubble', size: ['own', 'own'], ...look }, sprite('Wall/MainVer2/bubble', { size: full }), words);

/**
 * The bubble starts at 62 + 8 = 70 from the left, clear of the portrait. It follows `face` if that
 * changes.
 */
const othersText = line(
  portrait('avatar', face, { at: 'top left', margin: [2, 4, 0, 2] }),
  bubbleOf({ at: 'top left', margin: [face + 8, 0, 0, 0] }, speaker(said)),
);

/**
 * There is no portrait, name or captain's mark here, so code that fills both kinds of row can't
 * count on `avatar` or `nameTxt`. The wider margin is on the right, where the bubble of others has
 * it on the left.
 */
const ownText = line(
  container(
    { id: 'bubble', at: 'top right', size: ['own', 'own'] },
    sprite('Wall/MainVer2/bubble-own', { size: full }),
    container({ size: ['own', 'own'], margin: [18, 10, 34, 12] }, said),
  ),
);

/**
 * Shared by both sides, so a sticker is equally large whoever sends it.
 */
const stickerSize = 124;
/**
 * A sticker has no bubble, so the name lies on the page itself and takes the style 'caption' in
 * place of 'name-dark'. The column starts at 62 + 20 = 82, which is 12 further in than a bubble.
 * Name and sticker together are 26 + 124 = 150 high.
 */
const othersSticker = line(
  portrait('avatar', face, { at: 'top left', margin: [2, 4, 0, 2] }),
  column(
    { at: 'top left', size: ['own', 'own'], margin: [face + 20, 0, 0, 0], gap: 0 },
    row(
      { at: 'left', size: ['own', 26], gap: 6 },
      text('', 'caption', { id: 'nameTxt', size: ['own', 26], ...asTyped }),
      sprite('Clans/Navigation/captain', { id: 'captain', size: [24, 24] }),
    ),
    holder('sticker', { at: 'left', size: [stickerSize, stickerSize] }),
  ),
);
const ownSticker = line(holder('sticker', { at: 'top right', size: [stickerSize, stickerSize], margin: [0, 0, 12, 0] }));

/**
 * The ground fills a container that is as large as its text with the margins, so short news gets a
 * short strip.
 */
const status = line(
  container(
    { size: ['own', 'own'] },
    well({ size: full }),
    text('', 'caption', { id: 'messageTxt', size: ['own', 'own'], margin: [20, 7, 20, 9], wrap: true, ...asTyped }),
  ),
);

// --- What members can do something about ---------------------------------------------------------------------------

const [itemWidth, itemHeight] = [84, 102];

/** A wish: who asks, for what, and the button that gives it. */
const trade = line(
  portrait('avatar', face, { at: 'left', margin: [2, 4, 0, 2] }),
  row(
    { size: ['100%', 112], margin: [face + 8, 0, 0, 0], gap: 14 },
    container(
      { size: ['100%', 'own'] },
      sprite('Wall/MainVer2/bubble', { size: full }),
      column(
        { size: ['100%', 'own'], margin: [30, 8, 14, 12], gap: 1 },
        text('', 'name-dark', { id: 'nameTxt', size: ['100%', 26], align: 'left', ...asTyped }),
        text('', 'body-dark', { id: 'messageTxt', size: ['100%', 56], align: 'left', wrap: true, ...asTyped }),
      ),
    ),
    container({ size: [itemWidth, itemHeight] }, halo(150, house.glow, { alpha: 0.5 }), holder('tradeItem')),
    container(
      { size: [150, 100] },
      captionButton('actionBtn', '', { textId: 'actionTxt', size: [150, 74], fontSize: 28 }),
      text('', 'caption', { id: 'noteTxt', size: full, wrap: true }),
    ),
  ),
);

/** News with a golden ground: what is up, what it brings, and a button. */
const news = (icon: SourceNode): SourceNode =>
  container(
    { size: ['100%', 116] },
    card(golden, { edge: 'gold' }),
    halo(130, '#ffffff', { at: 'left', x: -8, alpha: 0.6 }),
    container({ at: 'left', x: 12, size: [80, 80] }, icon, glint(34, { at: 'top right' }, 4200)),
    column(
      { size: ['100%', 'own'], margin: [104, 0, 176, 0], gap: 0 },
      text('', 'caption-dark', { id: 'messageTxt', size: ['100%', 48], align: 'left', wrap: true, ...asTyped }),
      row(
        { id: 'prize', at: 'left', size: ['own', 40], gap: 6 },
        holder('skuHolder', { size: [46, 46] }),
        text('', 'label', { id: 'skuTxt', fontSize: 30 }),
      ),
    ),
    container(
      { at: 'right', x: -14, size: [150, 84] },
      captionButton('actionBtn', '', { textId: 'actionTxt', colour: 'blue', size: [150, 68], fontSize: 25 }),
      text('', 'caption-dark', { id: 'noteTxt', size: full, wrap: true }),
      tick(56, { id: 'done', hidden: true }),
    ),
  );
/**
 * The three kinds of news have the same parts and ids and differ only in the picture inside
 * `logo`. In each the button, the note and the tick share one place at the right, and only the
 * tick starts hidden, so the code that fills a row must choose which of them is seen. The text
 * keeps clear of both sides: 12 + 80 for the picture and 12 more make 104, and 14 + 150 for the
 * button and 12 more make 176.
 */
const notice = news(holder('logo', {}, sprite('ui/trophy', { size: full, stretch: 'fit' })));
const bonus = news(holder('logo', {}, sprite('ui/gift', { size: full, stretch: 'fit' })));
const challengeBonus = news(holder('logo', {}, sprite('ui/chest', { size: full, stretch: 'fit' })));

/**
 * Accepting has the id `actionBtn`, as the main button has in other rows, and refusing has its
 * own. Both are inside `answers`, so one change there affects the pair. They take 66 + 12 + 66 =
 * 144, and 16 to the edge makes 160, so the margin of 184 keeps 24 free beside the text.
 */
const joinRequest = container(
  { size: ['100%', 92] },
  card({ light: '#3484e0', dark: '#143a94', accent: '#ffbe1c', glow: '#c8f4ff' }, { edge: 'gold' }),
  portrait('avatar', 66, { at: 'left', x: 14 }),
  column(
    { size: ['100%', 'own'], margin: [92, 0, 184, 0], gap: 0 },
    text('', 'label', { id: 'nameTxt', size: ['100%', 34], align: 'left', fontSize: 26, ...asTyped }),
    text('', 'caption', { id: 'messageTxt', size: ['100%', 30], align: 'left' }),
  ),
  row(
    { id: 'answers', at: 'right', x: -16, size: ['own', 68], gap: 12 },
    roundButton('rejectBtn', 'close', { colour: 'red', size: 66 }),
    roundButton('actionBtn', 'check', { colour: 'green', size: 66 }),
  ),
);

/**
 * A view finds its scene by exactly this name, so a new name has to be given there too. Ids may
 * recur between scenes, but a part that a view asks for must be in its own scene. Speech and
 * stickers have separate scenes for others and for the player.
 */
export default [
  scene('Wall/MainVer2/sceneWallMain@.object', main),
  scene('Wall/MainVer2/sceneWallTab.object', tab),
  scene('Wall/MainVer2/sceneSticker.object', stickerButton),
  scene('Wall/MainVer2/sceneAsk.object', askButton),
  scene('Wall/MainVer2/sceneOthersTextItem.object', othersText),
  scene('Wall/MainVer2/sceneOwnTextItem.object', ownText),
  scene('Wall/MainVer2/sceneOthersStickerItem.object', othersSticker),
  scene('Wall/MainVer2/sceneOwnStickerItem.object', ownSticker),
  scene('Wall/MainVer2/sceneStatusItem.object', status),
  scene('Wall/MainVer2/sceneTradeItem.object', trade),
  scene('Wall/MainVer2/sceneNoticeItem.object', notice),
  scene('Wall/MainVer2/sceneBonusItem.object', bonus),
  scene('Wall/MainVer2/sceneChallengeBonusItem.object', challengeBonus),
  scene('Wall/MainVer2/sceneJoinRequestItem.object', joinRequest),
];

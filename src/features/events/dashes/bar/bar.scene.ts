/*
 * Draws the bar of prizes: the columns that scroll past, and the page that holds them. A column
 * stacks a free prize, the way with its milestone, and a premium prize, and `prize` builds both
 * tiles from the same pattern. The tiles decide nothing themselves; the bar sends them state
 * names, which are put together here from the kind of prize, so a changed spelling would leave a
 * part in its old state. All columns share one height and one `way`, which lets the rails meet
 * from column to column.
 */
import {
  button,
  type Child,
  column,
  container,
  forever,
  full,
  holder,
  list,
  looks,
  on,
  row,
  scene,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
} from '../../../../engine/scenes/source.ts';
import { captionButton } from '../../../../framework/look/buttons.ts';
import { floating, halo, sideBar, spinner, withIcon } from '../../../../framework/look/parts.ts';
import { card, golden, type Theme, well } from '../../../../framework/look/theme.ts';
import { rail, tick } from '../../../../framework/look/tiles.ts';
import { barWidths, powerful, stadium } from '../theme.ts';

/**
 * Filled to the last unit: the free tile takes 4 to 172, the way 189 to 235, the premium tile 244
 * to 412, and its button hangs down to 424.
 */
const height = 424;
/**
 * The sign of a limited prize uses this size too, so that it matches the free tile in whose place
 * it stands.
 */
const tile = [132, 168] as const;

/** The prize of one track. Its parts have states of their own, by the names that the bar sends. */
function prize(kind: 'Freemium' | 'Premium', theme: Theme, place: { at: 'top' | 'bottom'; y?: number }): SourceNode {
  // Both tiles stand in one column, so this prefix keeps their ids apart: `freemiumBtn` and
  // `premiumBtn`. State names keep the capital letter.
  const small = kind.toLowerCase();
  // The golden `ready` card lies over the `back` card and covers it, so `back` is never hidden,
  // just dimmed.
  const [ready, back] = [`${small}Ready`, `${small}Back`];
  // After a purchase `ready` must become visible before it fades in, as it starts hidden.
  const grounds: States = {
    [`Static${kind}RewardBackground`]: [visible(ready, false), on(back, to({ alpha: 1 }))],
    [`BeforeCollecting${kind}RewardBackground`]: visible(ready),
    [`AfterCollecting${kind}RewardBackground`]: [visible(ready, false), on(back, to({ alpha: 0.6 }))],
    [`AfterPurchase${kind}RewardBackground`]: [on(ready, to({ visible: true }), to({ alpha: [0, 1] }, 300)), on(back, to({ alpha: 1 }))],
  };
  // The resting state has a different name for each kind. It sets the scale back to 1, since the
  // endless pulse, 600 ms up and 600 ms down, may be left at any size.
  const faces: States = {
    [kind === 'Freemium' ? 'StaticFreemiumReward' : 'IdlePremiumReward']: on(`${small}Face`, to({ scale: 1 })),
    [`BeforeCollecting${kind}Animation`]: on(`${small}Face`, forever(to({ scale: 1.07 }, 600), to({ scale: 1 }, 600))),
  };
  // These act on the icon's own container, so the caption below keeps its full strength when a
  // collected icon fades to 0.45.
  const icons: States = {
    [`Static${kind}Icon`]: to({ alpha: 1 }),
    [`AfterCollecting${kind}Icon`]: to({ alpha: 0.45 }),
    [`AfterPurchase${kind}Icon`]: [to({ alpha: 1 }), to({ scale: [1.4, 1] }, 420, 'spring')],
  };
  // The purchase state begins with a small letter, unlike the others, and has to be sent just so.
  const buttons: States = {
    [`EmptyCollectBtnOn${kind}Reward`]: to({ visible: false }),
    [`ShowCollectBtnOn${kind}Reward`]: to({ visible: true, scale: 1 }),
    [`afterPurchaseCollectBtnOn${kind}Reward`]: [to({ visible: true }), to({ scale: [0, 1] }, 420, 'spring')],
  };
  // A column has one lock, hence no kind in these names. Opening takes 160 + 240 = 400 ms and ends
  // with an alpha of 0, which is why the static state sets alpha as well as visibility.
  const locks: States = {
    StaticLockStatus: to({ visible: true, alpha: 1 }),
    CollectLockStatus: to({ visible: false }),
    AfterPurchaseLockStatus: [to({ angle: [0, 24] }, 160), to({ alpha: 0, angle: 0 }, 240), to({ visible: false })],
  };
  // Later children lie on top. The collect button starts at 134 of the tile's 168 and so clears
  // the caption, which ends at 126. Button and tick begin in their empty states, so neither
  // flashes up before the bar has sent one. For the free kind the last child is `false`, and no
  // lock is drawn.
  return button(
    `${small}Btn`,
    { size: tile, ...place },
    container(
      { id: `${small}BackgroundStates`, states: grounds },
      card(theme, { id: back, edge: 'gold' }),
      card(golden, { id: ready, edge: 'gold', hidden: true }),
    ),
    container(
      { id: `${small}Reward`, states: faces },
      container(
        { id: `${small}Face` },
        halo(126, theme.glow, { y: -22, alpha: 0.7 }),
        container({ id: `${small}Icon`, states: icons }, holder(`${small}RewardIcon`, { at: 'top', y: 16, size: [84, 84] })),
        text('', 'label-small', { id: `${small}RewardTxt`, at: 'top', y: 94, size: ['92%', 32], fontSize: 23 }),
      ),
    ),
    container(
      {
        id: `collectButtonOn${kind}Reward`,
        at: 'bottom',
        y: 12,
        size: [128, 46],
        states: buttons,
        state: `EmptyCollectBtnOn${kind}Reward`,
      },
      captionButton(`collect${kind}Btn`, 'kit_collect', { size: full, fontSize: 22 }),
    ),
    container(
      {
        id: `v_indicationOn${kind}Reward`,
        at: 'bottom',
        y: 4,
        size: [44, 44],
        states: { VIndicationEmpty: to({ visible: false }), VIndicationStatic: to({ visible: true }) },
        state: 'VIndicationEmpty',
      },
      tick(44),
    ),
    kind === 'Premium' && sprite('ui/lock', { id: 'lockStatus', at: 'top right', x: 10, y: -10, size: [46, 46], states: locks }),
  );
}

/** The way runs on through all columns. */
export const way = (theme: Theme, ...more: Child[]): SourceNode =>
  container(
    { id: 'way', at: 'top', y: 189, size: ['100%', 46] },
    rail(theme, 'before', { at: 'left' }),
    rail(theme, 'after', { at: 'right' }),
    looks(
      { id: 'rewardMilestone', size: [84, 42] },
      { RewardMilestoneNotReached: card(theme, { edge: 'gold' }), RewardMilestoneReached: card(golden, { edge: 'gold' }) },
    ),
    text('', 'label-small', { id: 'milestoneTxt', size: [74, 34], fontSize: 24 }),
    more,
  );

/**
 * Its middle is at 172 + 40 = 212, the same as that of the way, 189 + 23. Placed before the way,
 * it shows as a burst behind the milestone.
 */
const special = sprite('ui/burst-red', { id: 'special', at: 'top', y: 172, size: [92, 80], hidden: true });
/**
 * With its button it ends at 184, five units above the way.
 */
const free = prize('Freemium', stadium, { at: 'top', y: 4 }); // its button keeps off the milestone
/**
 * Starts nine units below the way, and its raised place leaves the button the 12 units by which it
 * hangs out.
 */
const premium = prize('Premium', powerful, { at: 'bottom', y: -12 });

/**
 * The head of the bar names the two rows: what is free above the way, the better track below it.
 * The lower box starts at 244, level with the premium tiles.
 */
const start = container(
  { size: [barWidths.zero, height] },
  container(
    { at: 'top', y: 8, size: [100, 160] },
    sprite('ui/gift', { at: 'top', y: 24, size: [72, 72] }),
    text('dashes_free', 'label', { at: 'bottom', y: -14, size: ['100%', 36], fontSize: 25 }),
  ),
  way(stadium),
  container(
    { at: 'bottom', y: -20, size: [100, 160] },
    sprite('Dashes/crown', { at: 'top', y: 14, size: [72, 72] }),
    text('dashes_max', 'label', { id: 'maxTxt', at: 'bottom', y: -8, size: ['100%', 60], wrap: true, fontSize: 25 }),
  ),
);

/**
 * The burst comes first to stay behind everything else.
 */
const milestone = container({ size: [barWidths.milestone, height] }, special, free, way(stadium), premium);

/**
 * As wide as an ordinary column. The sign lies under the free tile in the same place, so it can be
 * seen when that tile is hidden. `buyTrackBtn` likewise covers the spot of the premium collect
 * button, 378 to 424, so the two should not show together.
 */
const limited = container(
  { size: [barWidths.milestone, height] },
  special,
  container(
    { id: 'limitSign', at: 'top', y: 4, size: tile },
    card({ ...golden, light: '#ff8a5c', dark: '#a02468' }, { edge: 'gold' }),
    sprite('ui/clock', { at: 'top', y: 14, size: [76, 76] }),
    text('dashes_limited', 'label-small', { at: 'top', y: 94, size: ['92%', 28], fontSize: 22 }),
    text('', 'label', { id: 'limitTxt', at: 'bottom', y: -10, size: ['92%', 40], fontSize: 25 }),
  ),
  free,
  way(stadium),
  premium,
  container(
    { id: 'limitChip', at: 'bottom', x: -14, y: -168, size: [96, 30], hidden: true },
    card({ ...golden, light: '#ff8a5c', dark: '#a02468' }),
    text('', 'label-small', { id: 'limitChipTxt', size: ['92%', 28], fontSize: 22 }),
  ),
  captionButton('buyTrackBtn', 'dashes_buy', { at: 'bottom', size: [128, 46], colour: 'gold', fontSize: 22, hidden: true }),
);

/**
 * The id doubles as the name of the track, the same value that `purchasedType` holds.
 */
const trackTab = (id: 'PAID' | 'PAID_PLUS', caption: string): SourceNode =>
  button(
    id,
    { size: [176, 48] },
    looks({ id: 'tabStates' }, { off: card({ ...powerful, light: powerful.dark }), on: card(golden) }),
    withIcon('Dashes/crown', 28, text(caption, 'label', { fontSize: 20 }), { size: ['own', 40] }),
  );
/** The better tracks: which one the player looks at, and how they get it. */
const trackChoice = container(
  { id: 'trackChoice', size: ['100%', 68] },
  card(powerful, { edge: 'gold' }),
  row(
    { size: full, margin: [12, 6, 12, 10], gap: 12 },
    trackTab('PAID', 'dashes_max'),
    trackTab('PAID_PLUS', 'dashes_maxPlus'),
    container(
      { size: ['100%', 52] },
      captionButton('getMaxBtn', 'dashes_getMax', { size: full, fontSize: 25 }),
      withIcon('Dashes/crown', 38, text('dashes_maxIsYours', 'label', { fontSize: 22 }), {
        id: 'maxIsYours',
        size: ['own', 44],
        hidden: true,
      }),
    ),
  ),
);

/** The prizes of the pass. Upright, there is room below them to tell what the better tracks bring. */
export const barPage: Child = [
  trackChoice,
  well(
    { size: ['100%', '100%'] },
    list('dashBar', { flow: 'right', size: full, margin: [8, 8, 8, 10], narrow: { margin: [10, 8, 16, 10] }, padding: 4, snap: 'edge' }),
    spinner({ id: 'barLoading' }),
    column(
      { id: 'noSeason', size: ['86%', 'own'], gap: 18, hidden: true },
      container(
        { size: [350, 340], ...floating(6), upright: { size: [460, 450] } },
        halo(700, stadium.glow, { alpha: 0.6 }),
        sprite('ui/gift', { size: full }),
      ),
      text('dashes_seasonOver', 'label', { id: 'noSeasonTxt', size: ['100%', 'own'], wrap: true, fontSize: 40 }),
    ),
    sideBar('dashBar', { at: 'bottom', y: -2, size: ['94%', 6] }),
  ),
  container(
    { id: 'maxBrings', size: ['100%', 204], gone: true, upright: { gone: false } },
    card(powerful, { edge: 'gold' }),
    halo(260, powerful.glow, { at: 'left', x: -20, alpha: 0.6 }),
    sprite('Dashes/crown', { at: 'left', x: 26, size: [150, 150] }),
    text('', 'label', { id: 'maxBringsTxt', size: full, margin: [200, 16, 24, 20], wrap: true, fontSize: 30 }),
  ),
];

/**
 * Scenes of single columns, for the list `dashBar`. The page around them is no scene of its own,
 * since the arena builds it in.
 */
export default [
  scene('DashesFacelift/Arena/sceneDashBarStart.object', start),
  scene('DashesFacelift/Arena/sceneDashBarRewards.object', milestone),
  scene('DashesFacelift/Arena/sceneDashBarRewardsLimited.object', limited),
];

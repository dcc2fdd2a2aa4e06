import {
  button,
  type Child,
  clip,
  column,
  container,
  fill,
  full,
  holder,
  list,
  type Look,
  looks,
  on,
  par,
  progress,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton, mark, roundFace } from '../../../framework/look/buttons.ts';
import { priceButton, showingOnly, tabs, timerChip, tip } from '../../../framework/look/controls.ts';
import { badge, fadingList, floating, glint, halo, progressBar, rays, sideBar, spinner } from '../../../framework/look/parts.ts';
import { present } from '../../../framework/look/popups.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { rewardTile, tick } from '../../../framework/look/tiles.ts';
import { regatta, sunset } from './theme.ts';

const own = ['own', 'own'] as const;

// --- The bar -------------------------------------------------------------------------------------------------------

const slotSize = [106, 92] as const;
/** Upright there is more room for the same prizes, which keep to the rail between them. */
const grown = 1.9;
const grownRail = 1.6;
const besideRail = (slotSize[1] * grown) / 2 + 56;

const rail = (id: 'before' | 'after', at: 'left' | 'right'): SourceNode =>
  container(
    { id: `${id}Rail`, at, size: ['50%', 22] },
    fill('#0a1a48', { size: full, margin: [-1, 0, -1, 0] }),
    fill(regatta.dark, { size: full, margin: [-1, 4, -1, 4] }),
    progress(id, 'kit/rail', { size: full, margin: [-3, 4, -1, 4] }),
  );

const passItem = container(
  { size: [118, 246], upright: { size: [118 * grown, '100%'] } },
  holder('freeSlot', { at: 'top', size: slotSize, pivot: 'top', upright: { at: 'middle', scale: grown, y: -besideRail } }),
  button(
    'requiredPointsWidget',
    { size: ['100%', 60], upright: { size: [`${100 / grownRail}%`, 60], scale: grownRail } },
    container(
      { id: 'itemBackground', states: showingOnly({ full: ['afterRail'], short: [] }), state: 'full' },
      rail('before', 'left'),
      rail('after', 'right'),
    ),
    looks(
      { id: 'milestoneLook', size: [50, 44] },
      {
        notReached: card(regatta, { edge: 'gold' }),
        reached: card(golden, { edge: 'gold' }),
        passed: card(golden, { edge: 'gold', alpha: 0.85 }),
      },
    ),
    looks(
      { id: 'milestoneNumber', size: [42, 36] },
      {
        number: text('', 'label', { id: 'milestoneTxt', size: full, fontSize: 26 }),
        star: sprite('Clans/ClanDash/star', { size: [38, 38] }),
      },
    ),
  ),
  holder('premiumSlot', { at: 'bottom', size: slotSize, pivot: 'bottom', upright: { at: 'middle', scale: grown, y: besideRail } }),
);

const passReward = button(
  'slotBtn',
  { size: slotSize },
  holder('tooltipPin', { at: 'top', size: [10, 10] }),
  container(
    {
      id: 'slotLook',
      size: full,
      state: 'notReady',
      states: {
        locked: [visible('slotTake', false), visible('slotWaits', false)],
        collected: [visible('slotTake', false), visible('slotWaits', false)],
        ready: [visible('slotWaits', false), on('slotTake', to({ visible: true }), to({ scale: [0.4, 1] }, 360, 'spring'))],
        notReady: [visible('slotTake', false), visible('slotWaits', false)],
        disabled: [visible('slotTake', false), visible('slotWaits')],
      },
    },
    rewardTile(regatta, { size: slotSize, head: 4 }), // coins keep off the upper edge
    badge('slotTake', '!', { at: 'top right', x: 6, y: -8, size: [34, 34], hidden: true }, 'green'),
    container(
      { id: 'slotWaits', at: 'top right', x: 6, y: -8, size: [38, 38], hidden: true },
      sprite('kit/disc', { size: full, tint: '#5c6c9c' }),
      mark('info', 22),
    ),
  ),
);

const fly = container(
  {
    id: 'rewardFly',
    size: own,
    states: {
      showFlyAnimation: [
        par(to({ alpha: [0, 1] }, 120), to({ scale: [0.4, 1.2], y: [0, -60] }, 360, 'spring')),
        wait(240),
        to({ alpha: 0, y: -110 }, 260, 'in'),
      ],
    },
  },
  row({ id: 'skuIconContainer', size: own, gap: 6 }),
);
const flyIcon = container({ size: [72, 72] }, halo(110, regatta.glow), holder('rewardIcon'));

// --- Missions ------------------------------------------------------------------------------------------------------

const missionReward = container(
  { size: [62, 74] },
  holder('rewardIcon', { at: 'top', size: [50, 50] }),
  text('', 'label-small', { id: 'rewardTxt', at: 'bottom', size: ['100%', 26] }),
);

const preview = container(
  { size: [216, 92], upright: { size: [252, 104] } },
  holder('missionIcon', { at: 'left', x: 2, size: [60, 60] }),
  text('', 'body', { id: 'missionTxt', at: 'top', size: ['100%', 50], margin: [64, 3, 8, 0], align: 'left', wrap: true, fontSize: 19 }),
  progressBar('missionProgress', {
    at: 'bottom left',
    x: 68,
    y: -5,
    size: [82, 32],
    colour: 'gold',
    caption: text('', 'label-small', { id: 'missionProgressTxt' }),
  }),
  row({ id: 'missionRewards', at: 'bottom right', x: -4, y: -4, size: ['own', 32], gap: 0 }),
  fill(regatta.glow, { id: 'rightDivider', at: 'right', size: [2, '76%'], alpha: 0.4 }),
);
/** Beside the bar there is room for the pictures only. */
const previewReward = container(
  { size: [25, 32] },
  holder('rewardIcon', { size: [30, 30] }),
  text('', 'label-small', { id: 'rewardTxt', hidden: true }),
);

const mission = container(
  { size: ['100%', 104] },
  looks(
    { id: 'missionBackground' },
    {
      default: card({ ...regatta, light: '#1c6cb0' }),
      bonusActive: card(sunset, { edge: 'gold' }),
      bonusLocked: card({ ...sunset, light: '#5c3c88', dark: '#241450' }),
    },
  ),
  container(
    {
      id: 'completion',
      state: 'active',
      states: {
        active: [visible('missionDone', false), visible('missionLock', false), on('missionFace', to({ alpha: 1 }))],
        completed: [
          visible('missionLock', false),
          on('missionDone', to({ visible: true, scale: 1 })),
          on('missionFace', to({ alpha: 0.6 })),
        ],
        completes: [
          visible('missionLock', false),
          wait(400),
          sound('win-1'),
          par(
            on('missionDone', to({ visible: true }), to({ scale: [2.4, 1] }, 420, 'spring')),
            on('missionFace', to({ alpha: [1, 0.6] }, 420)),
          ),
        ],
        locked: [visible('missionDone', false), visible('missionLock'), on('missionFace', to({ alpha: 0.9 }))],
      },
    },
    container(
      { id: 'missionFace' },
      halo(130, regatta.glow, { at: 'left', x: -14, alpha: 0.45 }),
      holder('missionIcon', { at: 'left', x: 6, size: [72, 72] }, sprite('ui/gift', { size: full, stretch: 'fit' })),
      text('', 'body', {
        id: 'missionTxt',
        at: 'top',
        size: ['100%', 52],
        margin: [84, 9, 268, 0],
        align: 'left',
        wrap: true,
        fontSize: 21,
      }),
      container(
        { at: 'bottom', size: ['100%', 28], margin: [84, 0, 268, 8] },
        looks({ id: 'progressBackground' }, { default: container({}), bonus: halo(160, sunset.glow, { alpha: 0.5 }) }),
        progressBar('missionProgress', { size: full, colour: 'gold', caption: text('', 'label-small', { id: 'missionProgressTxt' }) }),
      ),
      container(
        { at: 'right', x: -102, size: [162, 84] },
        looks({ id: 'rewardsBackground' }, { default: well({ alpha: 0.7 }), bonus: card(golden, { alpha: 0.6 }), none: container({}) }),
        row({ id: 'missionRewards', size: own, gap: 0, fit: 0.96 }),
      ),
    ),
    tick(60, { id: 'missionDone', at: 'right', x: -28, hidden: true }),
    sprite('ui/lock', { id: 'missionLock', at: 'right', x: -32, size: [56, 56], hidden: true }),
  ),
  captionButton('goSpinBtn', 'clan_dash_go', { at: 'right', x: -8, size: [92, 60], fontSize: 26 }),
);

// --- Ranks ---------------------------------------------------------------------------------------------------------

const backing = container({}, card(regatta, { edge: 'gold' }));
const rankItem = container(
  { size: ['92%', '94%'], upright: { size: ['94%', '74%'] } },
  holder('backingHolder'),
  clip({ margin: 8 }, holder('rankBackground')),
  sprite('kit/card-edge', { size: full }),
  rays(560, regatta.glow, { y: -20, alpha: 0.35 }),
  container({ y: -14, size: [330, 240], upright: { size: [500, 400] }, ...floating(8) }, holder('rankBigIcon')),
  holder('rankName', { at: 'top', y: 18, size: [320, 66] }),
  container({ at: 'bottom', y: -18, size: [370, 92] }, well({ size: full, alpha: 0.9 }), holder('rankBenefits', { margin: 6 })),
  sprite('ui/lock', { id: 'rankLock', at: 'top right', x: -18, y: 18, size: [62, 62] }),
  container(
    { id: 'nextRank', at: 'top', y: 86, size: [330, 44], hidden: true },
    card(golden, { edge: 'gold' }),
    row(
      { size: ['own', '100%'], gap: 8, fit: 0.92 },
      text('clan_rank_next', 'label-small'),
      text('', 'label', { id: 'nextRankTxt', fontSize: 23 }),
    ),
  ),
);
const backTo = (side: 'Left' | 'Right'): SourceNode =>
  button(
    `currentRank${side}Btn`,
    { at: side === 'Left' ? 'left' : 'right', x: side === 'Left' ? 4 : -4, size: [92, 80], hidden: true },
    card(golden, { edge: 'gold' }),
    mark(`arrow-${side.toLowerCase()}`, 26, { at: side === 'Left' ? 'left' : 'right', x: side === 'Left' ? 6 : -6 }),
    holder(`currentRank${side}Icon`, { at: side === 'Left' ? 'right' : 'left', x: side === 'Left' ? -8 : 8, size: [52, 52] }),
  );
/** A badge on the clan's crest: the ship alone would hang in the air there. */
const smallRankIcon = container(
  {},
  sprite('kit/disc', { size: full, tint: '#2b0a3d' }),
  sprite('kit/disc', { size: full, margin: 3, tint: regatta.light }),
  holder('rankIconHolder', { margin: 11 }),
  sprite('kit/ring', { size: full }),
);

// --- The page ------------------------------------------------------------------------------------------------------

const toolbar: Look = { at: 'top', size: ['100%', 62] };
const rewardsPage = container(
  {},
  row(
    { ...toolbar, gap: 8 },
    container(
      { size: [196, 62] },
      container(
        { id: 'premiumLook', size: full, state: 'buy', states: showingOnly({ buy: ['premiumBtn'], bought: ['premiumYours'], none: [] }) },
        captionButton('premiumBtn', 'clan_dash_premium', { colour: 'gold', size: full, fontSize: 25 }),
        row(
          { id: 'premiumYours', size: ['own', '100%'], gap: 6, fit: 0.94 },
          sprite('Clans/ClanDash/crown', { size: [44, 44] }),
          text('clan_dash_premium_yours', 'label', { fontSize: 22 }),
        ),
      ),
    ),
    button(
      'rankBannerBtn',
      { size: [72, 62] },
      card(regatta, { edge: 'gold' }),
      holder('rankBannerIcon', { margin: 6 }),
      roundFace('info', { colour: 'blue', at: 'top right', x: 5, y: -5, size: 26 }), // ships lie low
    ),
    button(
      'rewardButton',
      { size: [62, 62] },
      card(golden, { edge: 'gold' }),
      sprite('ui/gift', { size: [48, 48] }),
      glint(40, { x: 14, y: -14 }),
    ),
    container({ size: ['100%', 62] }, holder('barTimerHolder')),
  ),
  well(
    { size: full, margin: [0, 68, 0, 102], upright: { margin: [0, 68, 0, 118] } },
    list('passBar', { flow: 'right', size: full, margin: [10, 8, 10, 10], padding: 4, snap: 'edge' }),
    sideBar('passBar', { at: 'bottom', y: -2, size: ['94%', 6] }),
    spinner({ id: 'dashEmpty', hidden: true }),
    column(
      { id: 'noRace', size: ['86%', 'own'], gap: 18, hidden: true },
      text('', 'label', { id: 'noRaceTxt', size: ['100%', 'own'], wrap: true, fontSize: 30 }),
      captionButton('retryBtn', 'clan_dash_retry', { size: [240, 78] }),
    ),
    container(
      { id: 'cooldownTooltip', at: 'top', y: -16, size: [330, 44], hidden: true },
      card(sunset, { edge: 'gold' }),
      row(
        { size: ['own', '100%'], gap: 8, fit: 0.92 },
        text('clan_dash_cooldown', 'label-small'),
        text('', 'label', { id: 'cooldownTxt', fontSize: 23 }),
      ),
    ),
  ),
  container(
    { at: 'bottom', size: ['100%', 96], upright: { size: ['100%', 110] } },
    card(regatta, {}),
    row({ id: 'missionsPreview', at: 'left', x: 4, size: own, gap: 2 }),
    captionButton('moreMissionsBtn', '', { textId: 'moreMissionsTxt', colour: 'blue', at: 'right', x: -8, size: [58, 64], fontSize: 27 }),
  ),
);

const missionsPage = container(
  {},
  container(
    { at: 'top', size: ['100%', 62] },
    card({ ...regatta, light: regatta.dark }, {}),
    text('clan_dash_missions_text', 'caption', { at: 'left', x: 16, size: ['52%', 56], align: 'left', wrap: true, fontSize: 21 }),
    holder('dashTimerHolder', { at: 'right', x: -8, size: [222, 46] }),
  ),
  holder('singleBannerContainer', { at: 'top', y: 70, size: ['100%', 108] }),
  fadingList('missions', { size: full, margin: [0, 186, 12, 0], gap: 8, rowLength: 104 }),
  sideBar('missions', { y: 90, size: [6, '60%'] }),
);

const ranksPage = container({}, holder('ranks', { margin: [44, 0, 44, 0] }), backTo('Left'), backTo('Right'));

const clanDashPage = container(
  { id: 'clanDashPage' },
  clip({ margin: -4 }, sprite('Clans/ClanDash/bay', { size: full, stretch: 'pan' }), fill(regatta.dark, { size: full, alpha: 0.35 })),
  container(
    { margin: [10, 10, 10, 10] },
    tabs(
      regatta,
      [
        { id: 'Rewards', caption: 'clan_dash_tab_rewards' },
        { id: 'Missions', caption: 'clan_dash_tab_missions' },
        { id: 'Rank', caption: 'clan_dash_tab_rank' },
      ],
      { at: 'top', size: ['100%', 50] },
    ),
    container(
      { id: 'rewardsFinger', at: 'top left', size: ['32%', 50], hidden: true },
      sprite('kit/pointer', { at: 'right', x: 6, y: 10, size: [46, 49], ...floating(6, 900) }),
    ),
    container(
      {
        id: 'pageSwitcher',
        margin: [0, 58, 0, 0],
        state: 'Rewards',
        states: showingOnly({ Rewards: ['rewardsContent'], Missions: ['missionsContent'], Rank: ['rankContent'] }),
      },
      container({ id: 'rewardsContent' }, rewardsPage),
      container({ id: 'missionsContent', hidden: true }, missionsPage),
      container({ id: 'rankContent', hidden: true }, ranksPage),
    ),
    holder('notEligibleHolder', { at: 'top', y: 50, size: [40, 10] }),
  ),
);

// --- Popups --------------------------------------------------------------------------------------------------------

const heroes = {
  ELIGIBLE: 'Clans/ClanDash/badge',
  SEASON_END: 'Clans/ClanDash/flag',
  PREMIUM_UNLOCKED: 'Clans/ClanDash/crown',
  ALMOST_THERE: 'Clans/ClanDash/stopwatch',
  RANK_UP: 'Clans/ClanDash/compass',
  RANK_DOWN: 'Clans/ClanDash/anchor',
};
const infoPopup = present(
  { size: [640, 500], title: '', ground: 'teal', close: 'closeBtn' },
  container(
    { at: 'top', size: [210, 190] },
    halo(330, regatta.glow),
    container(
      { size: full, ...floating(6) },
      looks(
        { id: 'infoHero' },
        Object.fromEntries(Object.entries(heroes).map(([name, picture]) => [name, sprite(picture, { size: full, stretch: 'fit' })])),
      ),
    ),
    holder('clanLogo', { at: 'bottom right', x: 26, y: 12, size: [86, 86] }),
  ),
  text('', 'body', { id: 'descriptionTxt', at: 'top', y: 202, size: ['92%', 116], wrap: true, fontSize: 26 }),
  captionButton('okBtn', '', { textId: 'okBtnTxt', at: 'bottom', size: [300, 84] }),
);

const buyPremium = present(
  { size: [820, 590], tall: [640, 700], title: 'clan_dash_premium', ground: 'pink', close: 'closeBtn' },
  container(
    { at: 'top left', x: -66, y: -84, size: [150, 150], upright: { at: 'top', x: 0, y: 2, size: [130, 130] } },
    halo(260, '#ffffff', { alpha: 0.7 }),
    container({ size: full, ...floating(6) }, sprite('Clans/ClanDash/crown', { size: full, stretch: 'fit' })),
  ),
  text('', 'body', { id: 'premiumTxt', at: 'top', size: ['72%', 62], wrap: true, fontSize: 25, upright: { y: 138, size: ['96%', 72] } }),
  column({ id: 'rewardsLayout', size: own, gap: 14, scale: 1.1, fit: 0.85, y: 4, upright: { y: 62, scale: 1, fit: 1.04 } }),
  priceButton('buyBtn', { at: 'bottom', size: [280, 84] }),
);
const skusRow = container({ id: 'skuHolder', size: own }, row({ id: 'skuHolderLayout', size: own, gap: 14, upright: { gap: 6 } }));
const premiumSku = rewardTile(sunset, { size: [112, 112] });

// --- Hints ---------------------------------------------------------------------------------------------------------

const lines = (key: string): Child => [
  text(key, 'body', { size: ['100%', 'own'], wrap: true }),
  row(
    { size: ['own', 46], gap: 8 },
    sprite('Clans/ClanDash/badge', { size: [44, 44] }),
    text('', 'amount', { id: 'pointsTxt', fontSize: 34 }),
  ),
];
const sentence = text('', 'body', { id: 'pointsTxt', size: ['100%', 'own'], wrap: true });
const items = row({ id: 'skuRewardHolder', size: own, gap: 8, fit: 1 });
const tipItem = rewardTile(regatta, { size: [92, 92] });
const rewardTip = tip(
  regatta,
  { width: 440 },
  text('', 'label', { id: 'rewardTitleTxt', size: ['100%', 32], fontSize: 25 }),
  container(
    {
      id: 'rewardLayout',
      size: ['100%', 96],
      states: {
        TwoSkus: on('skuRewardHolder', to({ scale: 1 })),
        ThreeSkus: on('skuRewardHolder', to({ scale: 1 })),
        FourSkus: on('skuRewardHolder', to({ scale: 0.94 })),
      },
      state: 'TwoSkus',
    },
    items,
  ),
);

const unlocked = column(
  { size: [320, 'own'], gap: 4 },
  text('', 'label', { id: 'text0', size: ['100%', 34], fontSize: 26 }),
  text('', 'caption', { id: 'text1', size: ['100%', 28] }),
  text('', 'body', { id: 'text2', size: ['100%', 'own'], wrap: true }),
);

const part = (name: string, root: SourceNode) => scene(`Clans/ClanDash/${name}.object`, root);
export default [
  part('sceneClanDashPage@', clanDashPage),
  part('sceneTimer', timerChip({ size: ['100%', 46] })),
  part('scenePassItem', passItem),
  part('scenePassReward', passReward),
  part('sceneRewardFly', fly),
  part('sceneRewardFlyIcon', flyIcon),
  part('Missions/scenePreview', preview),
  part('Missions/sceneMission', mission),
  part('Missions/sceneReward', missionReward),
  part('Missions/scenePreviewReward', previewReward),
  part('Ranks/sceneBackingItem', backing),
  part('Ranks/sceneRankItem', rankItem),
  part('Ranks/sceneSmallRankIconWrapper', smallRankIcon),
  part('InfoPopup/sceneInfoPopup@', infoPopup),
  part('BuyPremiumPopup/sceneBuyPremium@', buyPremium),
  part('BuyPremiumPopup/sceneSKUsHolder', skusRow),
  part('BuyPremiumPopup/sceneSku', premiumSku),
  part('Tooltips/sceneEligibility', tip(regatta, { width: 340 }, sentence)),
  part('Tooltips/sceneEligibilityOfMembers', tip(regatta, { width: 236 }, sentence)), // between names and numbers
  part('Tooltips/sceneRequiredPoints', tip(regatta, { width: 300 }, lines('clan_dash_tip_required'))),
  part('Tooltips/sceneNotEligible', tip(regatta, { width: 360 }, container({ size: ['up to 592', 'own'] }, items), sentence)),
  part('Tooltips/sceneReward', rewardTip),
  part('Tooltips/sceneItem', tipItem),
  scene('Clans/Tab/sceneUnlockedBonusMissionNotification.object', unlocked),
];

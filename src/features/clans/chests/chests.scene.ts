import {
  button,
  column,
  container,
  full,
  holder,
  list,
  looks,
  on,
  par,
  row,
  scene,
  sound,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { openingBox } from '../../../framework/look/box.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { priceButton, showingOnly, timerChip } from '../../../framework/look/controls.ts';
import { badge, floating, glint, halo, progressBar, rays, sideBar } from '../../../framework/look/parts.ts';
import { present } from '../../../framework/look/popups.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { rewardTile, tick } from '../../../framework/look/tiles.ts';
import { openingChests, treasury } from './theme.ts';

// --- On the clan's card --------------------------------------------------------------------------------------------

const onCard = container(
  { id: 'chestsItem' },
  button('headerTouchBtn', { at: 'top', size: ['100%', 34] }, text('clan_chests_title', 'label', { size: ['72%', 30], fontSize: 23 })),
  button(
    'rewardBtn',
    { at: 'left', x: 6, y: 12, size: [96, 96], narrow: { x: 2, scale: 0.9 } },
    halo(150, treasury.glow, { alpha: 0.55 }),
    container({ size: full, ...floating(3) }, holder('chestsHolder')),
  ),
  column(
    { at: 'right', x: -10, y: 17, size: [140, 'own'], gap: 14, narrow: { size: [112, 'own'] } },
    progressBar('chestsProgress', {
      size: ['100%', 28],
      colour: 'gold',
      caption: text('', 'label-small', { id: 'chestsProgressTxt' }),
    }),
    timerChip({ size: ['100%', 40], narrow: { size: ['133%', 46], scale: 0.75 } }),
    container(
      { id: 'claim', size: ['100%', 46] },
      captionButton('claimNowBtn', 'clan_chests_claim', { size: ['100%', 46], fontSize: 23 }),
      badge('claimNew', '!', { at: 'top right', x: 13, y: -15 }),
    ),
  ),
  roundButton('chestsInfoBtn', 'info', { colour: 'blue', at: 'top right', x: -4, y: 4, size: 34 }),
);

// --- The page of the rewards ---------------------------------------------------------------------------------------

const offer = container(
  {
    id: 'redeem',
    at: 'top',
    size: ['100%', 104],
    state: 'Regular',
    states: showingOnly({
      Regular: ['redeemWaits'],
      Redeem: ['redeemNow'],
      RedeemExpired: ['redeemWaits'],
      RedeemBought: ['redeemDone'],
    }),
  },
  card(golden, { edge: 'gold' }),
  text('', 'label', { id: 'redeemTxt', at: 'left', x: 20, size: ['44%', 78], wrap: true, fontSize: 28 }),
  container({ id: 'redeemWaits', at: 'right', x: -20, size: [220, 60] }, timerChip({ size: [220, 50] })),
  container({ id: 'redeemNow', at: 'right', x: -26, size: [210, 72] }, priceButton('buyBtn', { size: [210, 72] })),
  container({ id: 'redeemDone', at: 'right', x: -20, size: [220, 60] }, holder('newChallengeHolder')),
);

const rewardPage = container(
  {},
  offer,
  list('chests', { size: full, margin: [0, 114, 14, 0], gap: 8, rowLength: 98, growsFew: 2 }),
  sideBar('chests', { y: 56, size: [6, '72%'] }),
);

const chestWithPrizes = container(
  { size: ['100%', '100%'] },
  looks(
    { id: 'chestGround' },
    {
      ahead: well({}),
      next: card({ ...treasury, light: '#a868f4' }, { edge: 'gold' }),
      reached: card({ ...treasury, light: '#2aa84c', dark: '#0c4a3a' }),
    },
  ),
  halo(130, treasury.glow, { at: 'left', x: -8, alpha: 0.4, upright: { scale: 1.5 } }),
  holder('chestPicture', { at: 'left', x: 12, size: [86, 86], upright: { size: [150, 150] } }),
  column(
    { at: 'left', x: 112, size: ['44%', 'own'], gap: 2, upright: { x: 168, size: [180, 'own'], scale: 1.25 } },
    text('', 'label', { id: 'chestNameTxt', size: ['100%', 36], align: 'left', fontSize: 26 }),
    text('', 'caption', { id: 'chestPointsTxt', size: ['100%', 28], align: 'left', wrap: true, upright: { size: ['100%', 56] } }),
  ),
  container(
    { at: 'right', x: -62, size: [220, 84], upright: { x: -54, size: [140, 110] } },
    row({ id: 'prizes', at: 'right', size: ['own', 84], gap: 6, fit: 1, upright: { at: 'middle', scale: 1.22, fit: 0.82 } }),
  ),
  tick(40, { id: 'chestTick', at: 'right', x: -12 }),
);
const prize = rewardTile(treasury, { size: [104, 78] });

const newChallenge = timerChip({ size: [220, 50] });

// --- What comes unasked --------------------------------------------------------------------------------------------

const reached = present(
  { size: [620, 520], title: 'clan_chests_reached_title', ground: 'purple', close: 'closeBtn' },
  container(
    { at: 'top', size: [230, 210] },
    rays(420, treasury.glow, { alpha: 0.7 }),
    halo(340, treasury.glow),
    container({ size: full, ...floating(6) }, holder('chestPicture')),
    glint(70, { x: 74, y: -62 }, 2600),
  ),
  text('', 'title', { id: 'chestNameTxt', at: 'top', y: 214, size: ['94%', 52], fontSize: 42 }),
  text('', 'body', { id: 'bodyTxt', at: 'top', y: 268, size: ['90%', 60], wrap: true, fontSize: 24 }),
  captionButton('rewardsBtn', 'clan_chests_see', { at: 'bottom', size: [300, 82] }),
);

const collectOffer = present(
  { size: [680, 560], tall: [620, 640], title: 'clan_chests_offer_title', ground: 'pink', close: 'closeBtn' },
  container(
    { at: 'top', size: [170, 150] },
    halo(330, '#ffffff', { alpha: 0.8 }),
    container({ size: full, ...floating(6) }, holder('chestPicture')),
  ),
  text('clan_chests_offer_text', 'body', {
    at: 'top',
    y: 152,
    size: ['94%', 72],
    wrap: true,
    fontSize: 25,
    upright: { y: 148, size: ['78%', 112], scale: 1.2 },
  }),
  row({ id: 'prizes', y: 62, size: ['own', 120], gap: 12, fit: 0.96, upright: { y: 94, scale: 1.15 } }),
  row({ at: 'bottom', size: ['own', 84], gap: 18 }, timerChip({ size: [200, 50] }), priceButton('buyBtn', { size: [260, 84] })),
);
const offerPrize = rewardTile(treasury, { size: [130, 118] });

const leaderPlaces = (id: string) =>
  looks(
    { id, at: 'top left', x: -14, y: -14, size: [52, 52] },
    {
      None: container({}),
      ...Object.fromEntries(
        [
          ['FirstPlace', 'gold', '1'],
          ['SecondPlace', 'silver', '2'],
          ['ThirdPlace', 'bronze', '3'],
        ].map(([state, metal, number]) => [
          state,
          container({}, sprite(`kit/medal-${metal}`, { size: full }), text(number!, 'label', { size: full, margin: 8, fontSize: 30 })),
        ]),
      ),
    },
  );
const arrives = par(to({ visible: true }), to({ scale: [0.3, 1] }, 420, 'spring'));

const cycleReward = container(
  {
    states: {
      show: [sound('popup-open'), par(to({ alpha: [0, 1] }, 200), on('chestBox', to({ scale: [0.5, 1] }, 520, 'spring')))],
      hide: to({ alpha: 0 }, 180, 'in'),
    },
  },
  sprite('fx/stage-blue', { size: full }),
  rays(1900, '#8ac8ff', { y: -60, alpha: 0.7 }),
  halo(940, treasury.glow, { y: -60 }),
  container(
    { safe: true },
    text('clan_chests_over', 'title', { at: 'top', y: 26, size: ['90%', 76], fontSize: 64, upright: { y: 110 } }),
    container(
      { at: 'top', y: 100, size: ['88%', 84], upright: { y: 196, size: ['92%', 110] } },
      text('', 'label', { id: 'chestNameTxt', size: full, wrap: true, fontSize: 31 }),
      text('', 'label', { id: 'hiddenPointsTxt', size: full, hidden: true }),
    ),
    container(
      { id: 'chestBox', y: -34, size: [260, 260], upright: { y: -40 } },
      container(
        { upright: { scale: 1.7 } },
        looks(
          { id: 'chestLook' },
          Object.fromEntries(
            Object.entries(openingChests).map(([name, art]) => [
              name,
              openingBox('royal-chest', 260, { art }, sprite('ui/coins-4', { size: full, stretch: 'fit' })),
            ]),
          ),
        ),
      ),
    ),
    row(
      { at: 'bottom', y: -132, size: ['own', 116], gap: 34, fit: 0.96, upright: { y: -250, scale: 1.12 } }, // the medals keep off the neighbours
      row({ id: 'prizes', size: ['own', 116], gap: 12 }),
      card(
        golden,
        {
          id: 'extraCoins',
          edge: 'gold',
          size: [230, 104],
          hidden: true,
          states: { ShowExtraCoinsLeaderReward: arrives },
        },
        sprite('ui/coin', { at: 'left', x: 26, size: [66, 66] }),
        text('', 'label', { id: 'extraCoinsTxt', at: 'right', x: -14, size: [122, 60], fontSize: 32 }),
        leaderPlaces('extraCoinsPlace'),
      ),
      card(
        golden,
        { id: 'extraSku', edge: 'gold', size: [120, 104], hidden: true, states: { ShowExtraSkuLeaderReward: arrives } },
        holder('extraSkuHolder', { margin: 14 }),
        leaderPlaces('extraSkuPlace'),
      ),
    ),
    captionButton('collectBtn', 'kit_collect', { at: 'bottom', y: -18, size: [320, 92], upright: { y: -100, scale: 1.2 } }),
  ),
);

export default [
  scene('Clans/ClanChestsItemVer2/sceneClanChestsItem@.object', onCard),
  scene('Clans/RewardPage/sceneRewardPage@.object', rewardPage),
  scene('Clans/RewardPage/ChestWithPrizes/sceneChestWithPrizes.object', chestWithPrizes),
  scene('Clans/RewardPage/ChestWithPrizes/scenePrize.object', prize),
  scene('Clans/Chests/CycleTimer/sceneCycleTimer.object', newChallenge),
  scene('Clans/Chests/ReachedPopup/sceneChestReached@.object', reached),
  scene('Clans/Chests/OfferPopup/sceneOfferPopup@.object', collectOffer),
  scene('Clans/Chests/OfferPopup/scenePrize.object', offerPrize),
  scene('Clans/ChestCycleReward/sceneWinPopup@.object', cycleReward),
];

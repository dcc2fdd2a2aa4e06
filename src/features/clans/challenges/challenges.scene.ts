import {
  button,
  clip,
  column,
  container,
  full,
  holder,
  looks,
  par,
  row,
  scene,
  sprite,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { arena } from '../../../framework/look/arena.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { landscape, glint, halo, progressBar, rays, withIcon } from '../../../framework/look/parts.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { missionList, missionRow, tick } from '../../../framework/look/tiles.ts';
import { range } from '../../../runtime/numbers.ts';
import { SKU_HOLDERS_COUNT } from './model.ts';
import { summit } from './theme.ts';

const appears = [to({ visible: true }), par(to({ alpha: [0, 1] }, 160), to({ scale: [0.4, 1] }, 360, 'spring'))];

const finalSku = (i: number) =>
  container(
    {
      id: `finalSku${i}`,
      size: [96, 112],
      hidden: true,
      states: { animated: [wait(120 * i), ...appears], still: to({ visible: true, alpha: 1, scale: 1 }) },
    },
    halo(120, summit.glow, { y: -10, alpha: 0.6 }),
    holder(`finalSkuHolder${i}`, { at: 'top', size: [84, 78] }),
    text('', 'label-small', { id: `finalSkuTxt${i}`, at: 'bottom', size: ['100%', 32], fontSize: 21 }),
  );

const bar = container(
  { id: 'progressFadeIgnoreObject', size: ['100%', 176] },
  well({}),
  text('', 'label', { id: 'progressTxt', at: 'top', y: 6, size: ['90%', 36], fontSize: 26 }),
  container(
    { at: 'bottom', y: -16, size: ['100%', 34], margin: [30, 0, 48, 0] },
    progressBar('challengeProgress', { size: full, colour: 'gold' }),
    holder('extraRewardHolder', { size: full }),
    sprite('Clans/Challenges/flag', { at: 'right', x: 46, y: -26, size: [78, 78] }),
  ),
);

const tooltip = container(
  {
    id: 'midRewardTooltip',
    at: 'top',
    y: 40,
    size: [280, 250],
    hidden: true,
    states: { hidden: to({ visible: false }), showTooltip: [...appears, wait(1600), to({ alpha: 0 }, 200), to({ visible: false })] },
  },
  halo(520, '#ffffff', { alpha: 0.8 }),
  card(golden, { edge: 'gold' }),
  holder('tooltipImage', { at: 'top', y: 20, size: [160, 140] }),
  holder('tooltipSku', { at: 'top', y: 20, size: [160, 140] }),
  text('', 'label', { id: 'prizeAmountTxt', at: 'bottom', y: -18, size: ['90%', 48], fontSize: 36 }),
);

const challengeArena = arena(
  {
    id: 'challengePage',
    theme: summit,
    title: 'clan_challenge_title',
    hero: 'Clans/Challenges/peak',
    backdrop: container({}, landscape('Clans/Challenges/valley')),
    side: container(
      { size: [280, 180] },
      container(
        { id: 'ownPart', at: 'top', size: [200, 46] },
        sprite('ui/field', { size: full }),
        withIcon('ui/icon-person', 34, text('', 'label', { id: 'ownPartTxt', fontSize: 26 }), { size: ['own', 44], fit: 0.9 }),
      ),
      captionButton('centralBtn', '', { textId: 'centralTxt', at: 'bottom', y: -10, size: [270, 88] }),
    ),
  },
  column(
    { size: full, gap: 14 },
    text('', 'body', { id: 'challengeTxt', size: ['94%', 62], wrap: true, fontSize: 25 }),
    bar,
    card(
      { ...summit, light: '#2c6ce0' },
      { size: ['100%', '100%'], edge: 'gold' },
      clip({ margin: 8 }, rays(1000, summit.glow, { y: 20, alpha: 0.3 })),
      text('clan_challenge_final', 'title', {
        id: 'yourRewardTxt',
        at: 'top',
        y: 8,
        size: ['80%', 48],
        fontSize: 36,
        upright: { y: 56, size: ['62%', 48], scale: 1.5 },
      }),
      container(
        // What has come of it is told below them.
        { id: 'finalRewards', size: full, states: { open: to({ y: 0, scale: 1 }), collected: to({ y: -16, scale: 0.76 }) } },
        row(
          { y: 14, size: ['own', 112], gap: 10, scale: 1.3, fit: 0.72, upright: { y: 50, scale: 2.7, fit: 0.35 } },
          range(SKU_HOLDERS_COUNT).map((i) => finalSku(i)),
        ),
      ),
      container(
        { id: 'finalReceived', at: 'bottom', y: -12, size: ['90%', 54], hidden: true },
        withIcon('ui/coin', 46, text('', 'amount', { id: 'finalCoinsTxt', fontSize: 40 }), { size: ['own', 54] }),
      ),
    ),
  ),
  tooltip,
);

const midReward = container(
  { at: 'left', size: [0, 0] },
  button(
    'midRewardBtn',
    { y: -56, size: [74, 74] },
    looks(
      { id: 'midReward' },
      {
        NOT_REACHED: well({}),
        NO_PART: well({}),
        READY_TO_COLLECT: container({}, halo(150, '#ffe46a'), card(golden, { edge: 'gold' }), glint(46, { at: 'top right' }, 2200)),
        COLLECTED: card(summit),
      },
    ),
    holder('midRewardIcon', { margin: 9 }),
    tick(34, { id: 'midRewardTick', at: 'bottom right', x: 8, y: 8 }),
    sprite('ui/lock', { id: 'midRewardLock', at: 'bottom right', x: 8, y: 8, size: [32, 32] }),
  ),
);

const page = container(
  {},
  button(
    'tournamentsBtn',
    { at: 'top', size: ['100%', 96] },
    card(golden, { edge: 'gold' }),
    halo(150, '#ffffff', { at: 'left', x: -8, alpha: 0.6 }),
    sprite('ui/trophy', { at: 'left', x: 18, size: [76, 76], stretch: 'fit' }),
    text('clan_challenge_tournament', 'title', { size: full, margin: [110, 10, 90, 14], fontSize: 36 }),
    roundButton('toTournamentsBtn', 'arrow-right', { colour: 'blue', at: 'right', x: -18, size: 56 }),
  ),
  container(
    { id: 'challengeRoom', margin: [0, 104, 0, 0] },
    // Few challenges run at a time. Where there is room below them, one sees where they lead.
    clip({}, landscape('Clans/Challenges/valley')),
    sprite('kit/card-edge', { size: full }),
    sprite('Clans/Challenges/peak', {
      at: 'bottom',
      y: -8,
      size: [146, 146],
      stretch: 'fit',
      upright: { y: 0, size: full, margin: [90, 280, 90, 16] }, // below two of them
    }),
    missionList(120),
  ),
  text('clan_challenge_none', 'label', { id: 'noneTxt', size: ['80%', 120], wrap: true, fontSize: 27, hidden: true }),
);

const banner = container(
  {},
  card(summit, {}),
  sprite('Clans/Challenges/flag', { at: 'left', x: 10, size: [44, 44], stretch: 'fit' }),
  text('', 'label', { id: 'challengeBannerTxt', size: full, margin: [54, 4, 18, 6], fontSize: 24 }),
);

export default [
  scene('Clans/ChallengeBanner/sceneChallengeBanner.object', banner),
  scene('Clans/Challenges/sceneChallengeArena@.object', challengeArena),
  scene('Clans/Challenges/sceneMidReward.object', midReward),
  scene('Clans/Challenges/sceneChallenges.object', page),
  scene('Clans/Challenges/sceneChallenge.object', missionRow(summit, { size: ['100%', 120] })),
];

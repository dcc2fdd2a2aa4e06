import {
  button,
  type Child,
  column,
  container,
  forever,
  full,
  fullAt,
  holder,
  type Look,
  looks,
  on,
  par,
  progress,
  row,
  scene,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
} from '../../../engine/scenes/source.ts';
import { type BoxLook, openingBox } from '../../../framework/look/box.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { priceButton, showingOnly, timerChip } from '../../../framework/look/controls.ts';
import { halo, progressBar, withIcon } from '../../../framework/look/parts.ts';
import { card, golden, type Theme } from '../../../framework/look/theme.ts';
import { tick } from '../../../framework/look/tiles.ts';
import { blazing, cardHeight, cardWidths, powerful, stadium, tallCard } from './theme.ts';

const cardSize = (width: number | 'own') => ({ size: [width, cardHeight], upright: { size: [width, tallCard] } }) as const;

/** Its place in the set hangs over the card like a starting number. */
const startNumber = (theme: Theme, place: Look = {}): SourceNode =>
  container(
    { at: 'top left', x: 12, y: -4, size: [64, 54], ...place },
    card(golden, { edge: 'gold' }),
    text('', 'label', { id: 'numberTxt', size: full, margin: [6, 4, 6, 8], fontSize: 32, tint: theme.glow }),
  );

const cardStates = showingOnly({
  locked: ['cardLock'],
  active: [],
  failed: ['extendBtn'],
  ready: ['collectRewardBtn', 'cardReady'],
  done: ['cardDone'],
});

/** Until there is something to collect, the prize stands under the progress, where the button will be. */
const wideStates: States = Object.fromEntries(
  Object.entries(cardStates).map(([name, shown]) => [
    name,
    [
      shown,
      on('prize', to({ x: name === 'active' ? 191 : 0 })),
      on('giftBtn', to(name === 'active' ? { y: 26, scale: 1.14 } : { y: 0, scale: 1 })),
    ],
  ]),
);

const gift = (look: BoxLook, size: number, place = {}): SourceNode =>
  button('giftBtn', { size: [size + 20, size + 20], ...place }, holder('giftHolder', {}, openingBox(look, size, { y: size * 0.12 })));

/** Of a folded one only a strip on the left is seen. */
const narrow = (theme: Theme, look: BoxLook, isFolded = false): SourceNode =>
  container(
    { id: 'containerDashes', at: 'left', ...cardSize(cardWidths.regular), state: 'active', states: cardStates },
    card(theme, { margin: [0, 8, 0, 0] }),
    card(theme, { id: 'cardReady', edge: 'gold', margin: [0, 8, 0, 0] }),
    gift(look, 108, { at: 'top', y: 48, hidden: isFolded }),
    row({ id: 'rewardsHolder', at: 'bottom', y: -76, size: ['own', 44], gap: 4, hidden: isFolded }),
    captionButton('collectRewardBtn', 'kit_collect', { at: 'bottom', y: -12, size: [156, 60], fontSize: 25 }),
    captionButton('extendBtn', 'dashes_more', { at: 'bottom', y: -12, size: [156, 60], colour: 'gold', fontSize: 25 }),
    sprite('ui/lock', { id: 'cardLock', at: 'bottom', y: -14, size: [52, 52] }),
    tick(isFolded ? 34 : 54, { id: 'cardDone', at: isFolded ? 'bottom left' : 'bottom', x: isFolded ? 6 : 0, y: -14 }),
    startNumber(theme, isFolded ? { x: -2, size: [46, 48] } : {}),
  );
/** One that is done makes room: the next card covers most of it. */
const folded = (theme: Theme, look: BoxLook): SourceNode => container(cardSize(cardWidths.folded), narrow(theme, look, true));

/** The mission has the super dash for itself again when a booster is over. */
const missionStates: States = { ToStart: to({ alpha: 1 }), ColapseMissionAnim: [to({ alpha: 0.3 }, 200), to({ alpha: 1 }, 300)] };

const wide = (theme: Theme, look: BoxLook, head: Child = startNumber(theme), states: States = wideStates): SourceNode =>
  container(
    { id: 'containerDashesWide', ...cardSize(cardWidths.wide), state: 'active', states },
    card(theme, { edge: 'gold', margin: [0, 8, 0, 0] }),
    card({ ...theme, light: golden.dark }, { id: 'cardReady', edge: 'gold', margin: [0, 8, 0, 0] }),
    halo(280, theme.glow, { at: 'top left', x: -54, y: -12, alpha: 0.5, upright: { x: -50, y: 10, scale: 1.3 } }),
    container({ at: 'top left', x: 10, y: 48, size: [152, 152], upright: { x: 10, y: 52, scale: 1.24 } }, gift(look, 132)),
    container(
      { id: 'prize', at: 'bottom left', x: 10, y: -10, size: [160, 76], upright: { x: 16, y: -24 } },
      row({ id: 'rewardsHolder', size: ['own', 76], upright: { scale: 1.1 } }),
    ),
    column(
      { size: full, margin: [172, 34, 18, 98], gap: 8, upright: { margin: [188, 40, 18, 112] } },
      container(
        { size: ['100%', '100%'] },
        text('', 'body', { id: 'missionTxt', size: full, wrap: true, fontSize: 25, states: missionStates, upright: fullAt(1.6) }),
      ),
      holder(
        'missionBar',
        { size: ['100%', 36] },
        progressBar('missionProgress', { size: full, colour: 'gold', caption: text('', 'label-small', { id: 'missionProgressTxt' }) }),
      ),
      withIcon('Dashes/MachineIcon/stopwatch', 30, text('', 'caption', { id: 'spinsTxt', fontSize: 22 }), {
        id: 'spins',
        size: ['own', 32],
      }),
    ),
    captionButton('collectRewardBtn', 'kit_collect', { at: 'bottom right', x: -18, y: -14, size: [210, 68] }),
    captionButton('extendBtn', 'dashes_more', { at: 'bottom right', x: -18, y: -14, size: [210, 68], colour: 'gold' }),
    sprite('ui/lock', { id: 'cardLock', at: 'bottom right', x: -96, y: -18, size: [56, 56] }),
    tick(58, { id: 'cardDone', at: 'bottom right', x: -94, y: -16 }),
    head,
  );

const stages = [1, 2, 3] as const;
const stageNames = ['First', 'Second', 'Third'] as const;

/** Each stage lights its mark, and the line runs up to it. */
const marksUpTo = (stage: number) => stages.map((one) => visible(`stageReached${one}`, one <= stage));
const line = (stage: number, ms: number) => on('stageLine', to({ value: (stage - 1) / 2 }, ms));
const stageProgress: States = Object.fromEntries(
  stageNames.flatMap((name, i) => [
    [`TransitionTo${name}Mult`, [line(i + 1, 500), marksUpTo(i + 1)]],
    [`Static${name}Mult`, [line(i + 1, 0), marksUpTo(i + 1)]],
  ]),
);

const unfolded = to({ alpha: 1, scale: 1 });
const folds = par(to({ alpha: 0 }, 400, 'in'), to({ scale: 0.7 }, 400, 'in'));
const stageMark = (stage: number): SourceNode =>
  container(
    { id: `stage${stage}`, size: [70, 92], states: { Open: unfolded, Colapse: folds } },
    card(powerful, { size: [62, 66], at: 'top' }),
    card(golden, { id: `stageReached${stage}`, edge: 'gold', size: [62, 66], at: 'top', hidden: true }),
    holder(`stageSku${stage}`, { at: 'top', y: 6, size: [50, 50] }),
    text('', 'label-small', { id: `stageMultiplier${stage}`, at: 'bottom', size: [66, 26], fontSize: 22 }),
  );

const indicator = container(
  {
    id: 'multiplierIndicator',
    at: 'top right',
    x: -12,
    y: 16,
    size: [92, 54],
    state: 'hiddenIndicator',
    states: {
      hiddenIndicator: to({ alpha: 0, scale: 1 }),
      HideIndicator: to({ alpha: 0 }, 200),
      ShowIndicator: par(to({ alpha: [0, 1] }, 200), to({ scale: [0.4, 1] }, 420, 'spring')),
      StaticIndicator: to({ alpha: 1, scale: 1 }),
      UpdateIndicator: [to({ alpha: 1 }), to({ scale: [1.6, 1] }, 420, 'spring')],
      ColapseIndicator: folds,
      ColapseIndicatorWithoutMult: to({ alpha: 0 }),
    },
  },
  container(
    {
      id: 'indicatorMultiplier',
      states: Object.fromEntries(
        stages.map((stage) => [`IdleAnim${stage}`, forever(to({ angle: 2 * stage }, 500), to({ angle: -2 * stage }, 500))]),
      ),
    },
    card(golden, { edge: 'gold' }),
    text('', 'label', { id: 'dashPointsMultiplierTxt', size: full, margin: [8, 4, 8, 8], fontSize: 32 }),
  ),
);

/** The booster beside its super dash: three stages, each with more points. */
const sharpDasher = container(
  {
    id: 'sharpDasherPanel',
    ...cardSize(cardWidths.sharpDasher),
    hidden: true,
    states: { OpenPanel: unfolded, ColapsePanel: folds },
  },
  card(powerful, {
    id: 'sharpDasherBg',
    edge: 'gold',
    margin: [0, 8, 0, 0],
    states: { OpenBg: to({ alpha: 1 }), ColapseBg: to({ alpha: 0 }, 400) },
  }),
  container(
    { id: 'logoAnims', at: 'top left', x: 12, y: 16, size: [100, 54], states: { OpenLogoAnim: unfolded, ColapseLogoAmin: folds } },
    looks(
      { id: 'sharpDasherLogoStates' },
      { static: sprite('Dashes/MachineIcon/bolt', { at: 'left', size: [54, 54] }), dynamic: holder('sharpDasherLogo') },
    ),
  ),
  indicator,
  text('dashes_boosterTitle', 'caption', { at: 'top', y: 74, size: ['90%', 28], fontSize: 22 }),
  container(
    { id: 'multiplierProgress', at: 'top', y: 108, size: [224, 92], states: stageProgress },
    container(
      { at: 'top', y: 27, size: [150, 12] },
      sprite('ui/progress-track', { size: full }),
      progress('stageLine', 'ui/progress-gold', { size: full, margin: 2 }),
    ),
    row({ size: full, gap: 7 }, stages.map(stageMark)),
  ),
  row(
    { id: 'nextStage', at: 'bottom', y: -46, size: ['own', 34], gap: 6, hidden: true },
    text('dashes_nextStage', 'caption', { fontSize: 22 }),
    holder('bannerSku', { size: [36, 34] }),
  ),
  withIcon('Dashes/MachineIcon/stopwatch', 30, text('', 'label-small', { id: 'stageTimeTxt', fontSize: 23 }), {
    id: 'stageTimer',
    at: 'bottom',
    y: -12,
    size: ['own', 32],
    states: { calm: on('stageTimeTxt', to({ tint: '#ffffff' })), urgent: on('stageTimeTxt', to({ tint: '#ff8a80' })) },
  }),
);

const superHead: Child = [
  container(
    { at: 'top', y: -4, size: [250, 46] },
    card(golden, { edge: 'gold' }),
    withIcon('Dashes/MachineIcon/bolt', 38, text('dashes_super', 'label', { fontSize: 26 }), { size: ['own', 38] }),
  ),
  timerChip({ at: 'bottom right', x: -18, y: -22, size: [210, 46] }),
  roundButton('changeBtn', 'repeat', { colour: 'blue', at: 'top right', x: 0, y: -2, size: 50 }),
];
const superStates = showingOnly({
  locked: ['cardLock'],
  active: ['timerChip'],
  failed: ['extendBtn'],
  ready: ['collectRewardBtn', 'cardReady'],
  done: ['cardDone'],
});

const extraTime = container(
  { id: 'extraTime', hidden: true, ...cardSize(cardWidths.extraTime) },
  card(golden, { edge: 'gold', margin: [0, 8, 0, 0] }),
  sprite('Dashes/MachineIcon/stopwatch', { at: 'top', y: 22, size: [84, 84] }),
  text('', 'label', { id: 'offerTxt', at: 'top', y: 110, size: ['90%', 84], wrap: true, fontSize: 24 }),
  priceButton('buyBtn', { at: 'bottom', y: -16, size: [204, 68] }),
);

export default [
  scene('Dashes/Arena/sceneRegularChallenge.object', narrow(stadium, 'gift')),
  scene('Dashes/Arena/sceneRegularChallengeWide.object', wide(stadium, 'gift')),
  scene('Dashes/Arena/sceneRegularChallengeFolded.object', folded(stadium, 'gift')),
  scene('Dashes/Arena/scenePowerChallenge.object', narrow(powerful, 'blue-gift')),
  scene('Dashes/Arena/scenePowerChallengeWide.object', wide(powerful, 'blue-gift')),
  scene(
    'DashesFacelift/Arena/sceneSuperDashPanel.object',
    row({ id: 'superDashCard', ...cardSize('own'), gap: 8 }, wide(blazing, 'gift', superHead, superStates), sharpDasher, extraTime),
  ),
  scene(
    'Dashes/Arena/sceneCardReward.object',
    column(
      { size: ['own', '100%'], gap: 0 },
      holder('rewardIcon', { size: [56, '100%'] }),
      text('', 'label-small', { id: 'rewardTxt', size: [80, 24], fontSize: 22 }),
    ),
  ),
];

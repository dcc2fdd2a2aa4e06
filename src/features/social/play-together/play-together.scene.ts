import {
  button,
  column,
  container,
  fill,
  forever,
  full,
  holder,
  list,
  type Look,
  looks,
  on,
  par,
  repeat,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { arena, page } from '../../../framework/look/arena.ts';
import { captionButton, mark, roundButton } from '../../../framework/look/buttons.ts';
import { timerChip } from '../../../framework/look/controls.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import {
  asTyped,
  backgroundSound,
  badge,
  floating,
  glint,
  halo,
  landscape,
  progressBar,
  rays,
  sideBar,
} from '../../../framework/look/parts.ts';
import { pageArriving, present } from '../../../framework/look/popups.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { portrait } from '../../../framework/look/tiles.ts';
import { noteScene } from '../../arena-games/kit/look/api.ts';
import { leather, steel, strongroom } from './theme.ts';

const shown = to({ visible: true });
const gone = to({ visible: false });

/** An item in one of the places where the feature shows some: its picture, and how much of it. */
const skuReward = (path: string, size: number): ReturnType<typeof scene> =>
  scene(
    path,
    container(
      { size: [size, size] },
      holder('skuHolder', { at: 'top', size: [size * 0.7, size * 0.7] }),
      text('', 'label', { id: 'skuTxt', at: 'bottom', size: ['112%', size * 0.36], fontSize: Math.round(size * 0.31) }),
    ),
  );

/** Tokens, and a way to more of them. */
const tokens = (look: Look): SourceNode =>
  container(
    { size: [196, 52], ...look },
    sprite('ui/field', { size: full }),
    sprite('PlayTogether/die-5', { at: 'left', x: -12, size: [64, 64] }),
    text('', 'number', { id: 'tokensTxt', size: full, margin: [56, 2, 40, 4], fontSize: 31 }),
    roundButton('offerBtn', 'plus', { colour: 'green', at: 'right', x: 12, size: 54 }),
  );

// --- the arena ---

/** So low that two rows of friends stand in the arena. Upright they are as high as there is room. */
const cardSize = [248, 194] as const;
const safeCard = container(
  { size: cardSize, narrow: { size: [179, 194] }, upright: { size: [196, '100%'], minSize: [0, 264] } },
  looks(
    { id: 'safeCard' },
    {
      friend: button('safeBtn', { size: full }, card(steel, { edge: 'gold' })),
      invite: button(
        'inviteBtn',
        { size: full },
        well({ size: full }),
        column(
          { size: ['100%', 'own'], gap: 8, upright: { gap: 20 } },
          container({ size: [104, 104] }, container(floating(4), sprite('ui/round-green', { size: full }), mark('plus', 58))),
          text('playTogether_invite', 'label', { size: ['86%', 66], wrap: true, fontSize: 27 }),
        ),
        badge('inviteDot', '!', { at: 'top right', x: -4, y: 4, hidden: true }),
      ),
    },
  ),
  container(
    { id: 'friend', hidden: true },
    holder('safeHolder', {
      at: 'left',
      x: 7,
      size: [144, 144],
      narrow: { at: 'top', x: 0, y: 10, size: [142, 142] },
      upright: { at: 'middle', x: 0, y: -42, size: [184, 184] },
    }),
    // Beside the safe, or below it.
    portrait('avatar', 64, {
      at: 'right',
      x: -22,
      y: -20,
      narrow: { at: 'bottom left', x: 13, y: -10, scale: 0.72 },
      upright: { at: 'bottom left', x: 14, y: -18 },
    }),
    text('', 'label', {
      id: 'nameTxt',
      at: 'right',
      x: -7,
      y: 34,
      size: [92, 32],
      fontSize: 22,
      narrow: { at: 'bottom right', x: -10, y: -16, size: [106, 32] },
      upright: { at: 'bottom right', x: -10, y: -34, size: [100, 32] },
      ...asTyped,
    }),
  ),
);

/** Fills the room of the safes until the first friend has come. */
const nobody = container(
  { id: 'noFriends', hidden: true },
  container(
    { size: [590, 400], fit: 1, upright: { size: [590, 800] } },
    halo(620, strongroom.glow, { y: -70, alpha: 0.5, upright: { y: -110, scale: 1.2 } }),
    container(
      { at: 'top', y: 4, size: [590, 210], upright: { y: 90, scale: 1.38 } },
      [-1, 1].map((side) => [
        sprite('PlayTogether/pedestal', { x: side * 176, y: 84, size: [200, 40], brightness: 0.75, upright: { x: side * 126 } }),
        sprite('PlayTogether/safe', { x: side * 176, y: -4, size: [146, 146], brightness: 0.75, upright: { x: side * 148 } }),
      ]),
      sprite('PlayTogether/pedestal', { y: 92, size: [280, 56] }),
      sprite('PlayTogether/safe', { y: -16, size: [186, 186] }),
      glint(70, { x: 76, y: -90 }, 2800),
    ),
    text('playTogether_tutorial_invite', 'label', {
      at: 'bottom',
      y: -98,
      size: ['96%', 76],
      wrap: true,
      fontSize: 30,
      upright: { y: -140, scale: 1.1, size: ['88%', 90] },
    }),
    container(
      { at: 'bottom', size: [400, 88], upright: { y: -16, scale: 1.2 } },
      captionButton('inviteFirstBtn', 'playTogether_invite', { size: full }),
      badge('inviteFirstDot', '!', { at: 'top right', x: 4, y: -6, hidden: true }),
    ),
  ),
);

const arenaScreen = container(
  { id: 'arenaPage' },
  backgroundSound('PlayTogether/music'),
  arena(
    {
      theme: strongroom,
      title: 'playTogether_title',
      hero: 'PlayTogether/vault',
      backdrop: container({}, landscape('PlayTogether/strongroom'), fill(strongroom.dark, { alpha: 0.5 })),
      side: [
        tokens({ at: 'top', y: -4 }),
        container(
          { id: 'goalBox', at: 'top', y: 60, size: ['100%', 72] },
          sprite('ui/field', { size: full }),
          text('', 'body', { id: 'goalTxt', size: full, margin: [14, 4, 14, 6], wrap: true, fontSize: 24 }),
        ),
        captionButton('spinBtn', 'playTogether_spin', { at: 'bottom', size: ['96%', 74], fontSize: 28 }),
      ],
    },
    column(
      { size: full, gap: 10 },
      container(
        { id: 'vaultBox', size: ['100%', 92], upright: { size: ['100%', '24%'] } },
        card(golden, { edge: 'gold' }),
        container(
          { size: full, upright: { size: [590, 190], fit: 0.94 } },
          text('playTogether_prize', 'label', {
            at: 'left',
            x: 24,
            size: [230, 50],
            align: 'left',
            fontSize: 31,
            upright: { y: -34, scale: 1.25 },
          }),
          text('', 'label', { id: 'openedTxt', at: 'left', x: 262, size: [80, 50], fontSize: 36, upright: { x: 24, y: 38, scale: 1.7 } }),
          row({ id: 'vaultPrize', at: 'right', x: -24, y: -2, size: ['own', 84], gap: 20, scale: 0.88, upright: { scale: 1.35 } }),
        ),
      ),
      container(
        { size: ['100%', '100%'], upright: { size: ['100%', '76%'] } },
        list('safes', { size: full, margin: [0, 0, 12, 0], gap: 12, columns: 3, growsFew: 1.4 }),
        sideBar('safes'),
        nobody,
      ),
    ),
  ),
);

const safeInformation = present(
  { size: [760, 520], title: 'playTogether_info_title', ground: 'teal' },
  sprite('PlayTogether/vault', { at: 'left', x: 0, y: -10, size: [250, 250], ...floating(6) }),
  text('playTogether_info_line', 'body', { at: 'top right', x: -2, y: 14, size: [430, 140], wrap: true, fontSize: 29 }),
  row({ id: 'prizes', at: 'right', x: -90, y: 40, size: ['own', 130], gap: 26, scale: 1.3 }),
  captionButton('startBtn', 'playTogether_info_start', { at: 'bottom', size: [300, 84] }),
);

const finalVaultOpening = container(
  {},
  landscape('PlayTogether/strongroom'),
  fill('#06242c', { alpha: 0.45 }),
  container(
    {
      id: 'popup',
      size: [600, 600],
      fit: 0.94,
      states: {
        empty: to({ alpha: 1 }),
        show: [
          sound('PlayTogether/vault'),
          on('vaultWheel', to({ angle: [0, 200] }, 900), wait(120)),
          par(on('light', to({ alpha: [0, 1], scale: [0.3, 1.6] }, 700)), on('vaultWheel', to({ scale: 1.6, alpha: 0 }, 700, 'in'))),
          wait(500),
        ],
      },
      state: 'empty',
    },
    container({ id: 'light', alpha: 0 }, rays(1500, '#fff2a0', { alpha: 0.8 }), halo(900, '#fff2a0'), coinShower(9)),
    sprite('PlayTogether/vault', { id: 'vaultWheel', size: [520, 520] }),
  ),
);

// --- the mini game ---

const side = (id: string, textId: string, at: 'left' | 'right', ...face: SourceNode[]): SourceNode =>
  container(
    { id, at, size: [170, 100] },
    card(at === 'left' ? steel : leather, { edge: 'gold' }),
    face,
    text('', 'amount', { id: textId, at: 'bottom', y: -6, size: ['90%', 44], fontSize: 36 }),
  );

/** Stands on the bar, where code puts it. */
const milestoneMark = container(
  {},
  container(
    {
      id: 'milestone',
      size: [0, 0],
      states: { ahead: on('done', gone), completed: on('done', to({ visible: true, scale: [1.6, 1] }, 300, 'spring')) },
      state: 'ahead',
    },
    sprite('kit/disc', { size: [44, 44], tint: '#16245c' }),
    sprite('ui/lock', { size: [26, 26] }),
    container({ id: 'done', size: [44, 44], hidden: true }, sprite('kit/medal-green', { size: full }), mark('check', 30)),
  ),
);

const miniGame = page(
  strongroom,
  { states: pageArriving('ribbon', 'briefcaseHolder', 'safeBox') },
  [landscape('PlayTogether/strongroom'), fill('#06242c', { alpha: 0.35 })],
  container(
    { size: [1160, 606], fit: 0.98, narrow: { size: [930, 606] }, upright: { size: [672, '97%'], minSize: [0, 1150], fit: 0.97 } },
    container(
      { id: 'ribbon', at: 'top left', x: 0, y: 6, size: [430, 62], narrow: { size: [330, 62] }, upright: { size: [380, 62] } },
      text('playTogether_title', 'title', { id: 'titleTxt', size: full, align: 'left', fontSize: 48 }),
    ),
    tokens({ at: 'top', x: 70, y: 10, narrow: { x: -12, size: [170, 52] }, upright: { at: 'top left', x: 12, y: 86 } }),
    timerChip({ at: 'top right', x: -150, y: 12, narrow: { size: [196, 46] }, upright: { x: -130, y: 88 } }),
    roundButton('infoBtn', 'info', { colour: 'blue', at: 'top right', x: -76, y: 4, size: 62, hidden: true }),
    roundButton('closeBtn', 'close', { colour: 'red', at: 'top right', y: 4, size: 62 }),
    container(
      { at: 'top', y: 84, size: [920, 110], upright: { y: 160, size: [660, 200] } },
      side('own', 'ownPointsTxt', 'left', text('playTogether_you', 'label', { at: 'top', y: 8, size: ['90%', 36], fontSize: 26 })),
      container(
        { size: [560, 60], upright: { at: 'bottom', size: [560, 60], y: 22 } },
        progressBar('matchProgress', { size: ['100%', 40], colour: 'gold' }),
        text('', 'label-small', { id: 'matchProgressTxt', at: 'bottom', y: 26, size: ['50%', 28], fontSize: 24 }),
        holder('milestones', { size: full }),
      ),
      side(
        'other',
        'friendPointsTxt',
        'right',
        portrait('friendAvatar', 66, { at: 'top left', x: -12, y: -14 }),
        text('', 'label', { id: 'friendNameTxt', at: 'top right', x: -8, y: 10, size: [108, 32], fontSize: 21, ...asTyped }),
      ),
    ),
    holder('briefcaseHolder', {
      at: 'left',
      x: 70,
      y: 90,
      size: [560, 400],
      narrow: { x: 10 },
      upright: { at: 'bottom', x: 0, y: -20, size: [620, 440] },
    }),
    container(
      { upright: { margin: [0, 416, 0, 420] } },
      container(
        {
          id: 'safeBox',
          at: 'right',
          x: -80,
          y: 90,
          size: [340, 390],
          narrow: { x: -10, scale: 0.9 },
          upright: { at: 'middle', x: 0, y: 0, size: [340, 374], scale: 1.4, fit: 1 / 1.4 }, // as large as there is room
        },
        halo(460, strongroom.glow, { alpha: 0.6 }),
        sprite('PlayTogether/pedestal', { at: 'top', y: 228, size: [290, 58], upright: { y: 229, size: [270, 54] } }),
        holder('safeHolder', { at: 'top', y: -4, size: [276, 276], upright: { y: 9, size: [250, 250] } }),
        container(
          { at: 'bottom', size: [330, 104], upright: { size: [330, 92] } },
          container(
            { id: 'safeRewardsBox', size: full },
            card(golden, { edge: 'gold' }),
            text('playTogether_safe_holds', 'label', { at: 'left', x: 16, size: [104, 60], wrap: true, fontSize: 22 }),
            row({ id: 'safeRewards', at: 'right', x: -18, size: ['own', 84], gap: 12 }),
          ),
          text('', 'label-small', {
            id: 'shareTxt',
            at: 'top',
            y: -45,
            size: ['112%', 52],
            wrap: true,
            fontSize: 22,
            tint: '#fff2a0',
            upright: { y: -33, size: [450, 32] },
          }),
        ),
      ),
    ),
  ),
);

// --- safe, briefcase and key card, each from a package of its own ---

const safePicture = (name: string, look: Look = {}): SourceNode => sprite(`play_together_arena_safe/${name}`, look);
const doorStates = {
  locked: [on('door', to({ visible: true, angle: 0, x: 0, alpha: 1 })), on('openDoor', gone), on('cracks1', gone), on('cracks2', gone)],
  weak: [on('cracks1', shown), on('cracks2', gone), on('door', repeat(2, to({ x: -4 }, 60), to({ x: 4 }, 60)), to({ x: 0 }, 60))],
  cracked: [on('cracks1', gone), on('cracks2', shown), on('door', repeat(3, to({ x: -5 }, 60), to({ x: 5 }, 60)), to({ x: 0 }, 60))],
  busted: [
    on('gold', shown),
    on('door', to({ angle: 14 }, 200), par(to({ x: 90, angle: 60 }, 420, 'in'), to({ alpha: 0 }, 420, 'in')), gone),
    on('openDoor', shown),
  ],
  empty: [on('gold', gone), on('door', gone), on('openDoor', shown)],
};
const safe = container(
  { size: [200, 200], fit: 1 },
  safePicture('body', { size: full }),
  container(
    { id: 'safeDoor', size: [152, 144], y: -4, states: doorStates, state: 'locked' },
    safePicture('gold', { id: 'gold', at: 'bottom', y: -8, hidden: true }),
    container(
      { id: 'door' },
      safePicture('door', { size: full }),
      safePicture('cracks-1', { id: 'cracks1', size: full, hidden: true }),
      safePicture('cracks-2', { id: 'cracks2', size: full, hidden: true }),
    ),
    safePicture('open-door', { id: 'openDoor', size: [200, 200], y: 4, hidden: true }),
  ),
);

const dieNode = (i: number, x: number): SourceNode =>
  container(
    {
      id: `die${i}`,
      x,
      size: [110, 110],
      states: {
        tumbles: [
          sound('play_together_briefcase/dice'),
          par(
            [to({ y: -70 }, 260), to({ y: 0 }, 240, 'in'), to({ y: -26 }, 150), to({ y: 0 }, 140, 'in')],
            to({ angle: [0, i ? -360 : 360] }, 790, 'linear'),
          ),
        ],
      },
    },
    sprite(`PlayTogether/die-${i ? 3 : 5}`, { id: `side${i}`, size: full }),
  );
const briefcase = container(
  { size: [560, 400], fit: 1 },
  container(
    {
      id: 'briefcase',
      at: 'top',
      size: [420, 300],
      states: {
        closed: on('lid', shown),
        opens: [sound('play_together_briefcase/latch'), on('lid', to({ y: -190, alpha: 0 }, 380, 'in'), gone)],
      },
    },
    sprite('play_together_briefcase/open', { size: full }),
    container({ id: 'diceHolders', y: 24 }, dieNode(0, -74), dieNode(1, 74)),
    sprite('play_together_briefcase/lid', { id: 'lid', size: full }),
  ),
  row(
    { at: 'bottom', gap: 14, size: ['own', 88] },
    captionButton('betBtn', '', { colour: 'blue', textId: 'betTxt', size: [124, 76] }),
    captionButton('rollBtn', 'playTogether_roll', { size: [280, 88] }),
  ),
  container(
    {
      id: 'winPopup',
      y: -70,
      size: [280, 110],
      hidden: true,
      states: {
        show: [sound('play_together_briefcase/points'), shown, par(to({ scale: [0.3, 1] }, 300, 'spring'), to({ alpha: [0, 1] }, 120))],
        hide: [par(to({ y: -130 }, 260, 'in'), to({ alpha: 0 }, 260)), gone, to({ y: -70 })],
      },
    },
    card(golden, { edge: 'gold' }),
    text('', 'shout', { id: 'winTxt', size: full, margin: [16, 6, 16, 10], fontSize: 70 }),
    row({ id: 'winRewards', at: 'bottom', y: 60, size: ['own', 60] }),
  ),
);

const keyCardView = container(
  { size: [340, 220], scale: 1.3, upright: { scale: 1.8 } },
  sprite('play_together_match_complete/safe', { at: 'left', size: [220, 220] }),
  container(
    { at: 'bottom right', size: [230, 150], pivot: 'bottom right', scale: 0.86, ...floating(4) },
    sprite('play_together_match_complete/card', { size: full }),
    text('playTogether_keyCard', 'label-small', { at: 'bottom left', x: 26, y: -16, size: [110, 26], align: 'left' }),
    text('', 'amount', { id: 'keyCardTxt', at: 'bottom right', x: -24, y: -16, size: [70, 60], fontSize: 54 }),
  ),
);

// --- in the lobby and beside the reels ---

const sideItem = container(
  {},
  card(strongroom, { edge: 'gold' }),
  sprite('PlayTogether/FeatureWidget/vault', {
    at: 'left',
    x: 14,
    size: [112, 112],
    upright: { size: [140, 140] },
  }),
  column(
    {
      at: 'left',
      x: 146,
      size: ['52%', 'own'],
      gap: 4,
      narrow: { x: 142, size: ['41%', 'own'] },
      upright: { x: 168, y: -28, size: ['66%', 'own'] },
    },
    text('playTogether_title', 'label', { size: ['100%', 36], align: 'left', fontSize: 29 }),
    text('playTogether_mission', 'body', { size: ['100%', 32], align: 'left', wrap: true, fontSize: 23, narrow: { size: ['100%', 54] } }),
    text('', 'label', { id: 'timerTxt', size: ['100%', 30], align: 'left', fontSize: 22, tint: '#fff2a0' }),
  ),
  container(
    { at: 'bottom right', x: -16, y: -18, size: [162, 68], upright: { size: [150, 64] } },
    captionButton('checkItBtn', 'playTogether_checkIt', { colour: 'blue', size: full }),
    badge('redDot', '!', { at: 'top right', x: 8, y: -10, hidden: true }),
  ),
);
const featureIcon = container(
  { size: full, states: { breathe: forever(to({ scale: 1.05 }, 900), to({ scale: 1 }, 900)) }, state: 'breathe' },
  holder('iconHolder', {}, sprite('PlayTogether/FeatureWidget/vault', { size: full, stretch: 'fit' })),
);

export default [
  scene('PlayTogether/Arena/MainScreen/sceneArena@.object', arenaScreen),
  scene('PlayTogether/Arena/MainScreen/sceneSafeCard.object', safeCard),
  scene('PlayTogether/Arena/MainScreen/sceneSafeInformation@.object', safeInformation),
  scene('PlayTogether/Arena/Vault/sceneFinalVaultOpening.object', finalVaultOpening),
  scene('PlayTogether/MiniGame/Arena/sceneArena@.object', miniGame),
  scene('PlayTogether/MiniGame/Arena/sceneMilestone.object', milestoneMark),
  scene(
    'PlayTogether/Popups/sceneSeasonOver.object',
    noteScene(strongroom, 'playTogether_over', sprite('PlayTogether/vault', { size: [230, 230] })),
  ),
  scene('PlayTogether/FeatureWidget/sceneSideItem.object', sideItem),
  scene('PlayTogether/FeatureWidget/sceneFeatureIcon.object', featureIcon),
  skuReward('PlayTogether/Arena/MainScreen/sceneSkuReward.object', 84),
  skuReward('PlayTogether/MiniGame/Arena/sceneSkuReward.object', 84),
  skuReward('PlayTogether/Popups/DiceWin/sceneSkuReward.object', 60),
  scene('play_together_arena_safe/scene.object', safe),
  scene('play_together_briefcase/scene.object', briefcase),
  scene('play_together_match_complete/sceneKeyCard.object', keyCardView),
];

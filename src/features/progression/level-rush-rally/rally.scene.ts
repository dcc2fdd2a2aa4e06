import {
  button,
  column,
  container,
  full,
  holder,
  looks,
  on,
  par,
  progress,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  visible,
} from '../../../engine/scenes/source.ts';
import { arena, themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { priceButton, showingOnly } from '../../../framework/look/controls.ts';
import { confetti } from '../../../framework/look/particles.ts';
import { floating, glint, halo, progressBar, rays } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card, type Theme } from '../../../framework/look/theme.ts';
import { notice } from '../../../framework/look/toast.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { gold, logo, podiumSize, tarmac } from './theme.ts';

const part = (name: string, root: SourceNode) => scene(`LevelRushRally/${name}.object`, root);
const [podiumWidth, podiumHeight] = podiumSize;

// --- the track -----------------------------------------------------------------------------------------------------

const rule = (picture: string, key: string, at: 'top' | 'bottom') =>
  row(
    { at, y: at === 'top' ? 18 : -18, gap: 18, size: ['76%', 94], scale: 1.24 },
    sprite(picture, { size: [80, 80] }),
    text(key, 'body', { size: ['100%', 92], wrap: true, align: 'left', fontSize: 29 }),
  );

const arenaScene = part(
  'Arena/sceneArena@',
  arena(
    {
      theme: tarmac,
      title: 'rally_title',
      hero: 'LevelRushRally/hero',
      backdrop: 'LevelRushRally/circuit',
      side: card(
        gold,
        { id: 'xpBooster', edge: 'gold' },
        text('rally_booster', 'label', { id: 'xpBoosterTxt', at: 'top', y: 14, size: ['92%', 100], wrap: true, fontSize: 26 }),
        priceButton('buyBtn', { colour: 'blue', at: 'bottom', y: -14, size: [220, 72] }),
      ),
    },
    column(
      { size: full, gap: 8, upright: { gap: 20 } },
      card(
        tarmac,
        { id: 'way', size: ['100%', 86], upright: { size: ['100%', 176] } },
        text('', 'label', {
          id: 'goalTxt',
          at: 'top',
          y: 5,
          size: ['96%', 36],
          fontSize: 27,
          upright: { y: 26, size: ['84%', 36], scale: 1.14 },
        }),
        progressBar('wayProgress', {
          at: 'bottom',
          y: -8,
          size: ['94%', 34],
          upright: { y: -24, size: ['67%', 40], scale: 1.4 },
          colour: 'gold',
          caption: text('', 'label-small', { id: 'wayProgressTxt' }),
        }),
      ),
      container(
        { size: ['100%', '100%'] },
        row({
          id: 'podiums',
          at: 'bottom',
          pivot: 'bottom',
          gap: 8,
          fit: 0.96,
          size: ['own', podiumHeight],
          upright: { y: -34, gap: 2, fit: 1 },
        }),
      ),
      card(
        tarmac,
        { size: ['100%', 290], gone: true, upright: { gone: false } },
        rule('ui/clock', 'rally_ruleTime', 'top'),
        rule('LevelRushRally/wheel', 'rally_ruleKeep', 'bottom'),
      ),
      captionButton('spinBtn', 'rally_spin', { size: [280, 70] }),
    ),
  ),
);

const podium = part(
  'MilestonesContainer/sceneLRRallyItemContainer',
  container(
    { size: podiumSize },
    container(
      {
        id: 'milestonePH',
        size: full,
        state: 'idle',
        states: {
          idle: to({ scale: 1 }),
          popupCompletedAppear: [sound('LevelRushRally/podium'), par(to({ y: [60, 0] }, 420, 'spring'), to({ alpha: [0, 1] }, 160))],
          popupCompletedAppearLastPodium: [
            sound('LevelRushRally/podium'),
            par(to({ y: [90, 0] }, 520, 'spring'), to({ scale: [0.7, 1] }, 520, 'spring'), to({ alpha: [0, 1] }, 160)),
          ],
        },
      },
      container(
        {
          id: 'podiumLight',
          size: full,
          state: 'on',
          states: {
            on: [visible('podiumGlow'), on('podiumBody', to({ saturation: 1, brightness: 1 }))],
            off: [visible('podiumGlow', false), on('podiumBody', to({ saturation: 0.7, brightness: 0.8 }))],
          },
        },
        halo(330, tarmac.glow, { id: 'podiumGlow', y: -50, alpha: 0.9 }),
        container(
          { id: 'podiumBody', size: full },
          looks(
            { id: 'podiumType', at: 'bottom', size: [podiumWidth, 154] },
            {
              REGULAR: sprite('LevelRushRally/podium', { size: full }),
              GOLD: sprite('LevelRushRally/podium-gold', { size: full }),
              GOLD_COLLECTED: container(
                {},
                sprite('LevelRushRally/podium-gold', { size: full }),
                sprite('kit/disc', { at: 'bottom left', x: 20, y: -28, size: [70, 70], tint: '#9c1230' }),
                sprite('ui/trophy', { at: 'bottom left', x: 26, y: -34, size: [58, 58] }),
                glint(90, { x: 70, y: -50 }, 1800),
              ),
            },
          ),
          text('', 'title', { id: 'numberPodium', at: 'bottom left', x: 20, y: -30, size: [50, 74], fontSize: 58 }),
          container(
            { id: 'maxCoinsPrize', at: 'bottom right', x: -20, y: -28, size: [146, 76] },
            text('rally_upTo', 'label-small', { at: 'top', size: ['100%', 28], fontSize: 23 }),
            text('', 'label', { id: 'maxWinTxt', at: 'bottom', size: ['100%', 48], fontSize: 38 }),
          ),
          container(
            {
              id: 'milestoneState',
              at: 'top',
              y: 4,
              size: [170, 200],
              state: 'idle',
              states: { idle: to({ scale: 1 }), appear: to({ scale: [0.3, 1] }, 520, 'spring') },
            },
            holder('podiumIcon', { at: 'top', size: [170, 170] }),
            container(
              { at: 'bottom', size: [150, 40] },
              sprite('ui/field', { size: full }),
              text('', 'label-small', { id: 'ballsCountTxt', size: full, margin: [10, 2, 10, 4] }),
            ),
          ),
        ),
      ),
      container(
        { id: 'guaranteed', at: 'top left', x: 2, y: 18, size: [96, 36], angle: -10 },
        sprite('ui/badge-green', { size: full }),
        text('rally_guaranteed', 'badge', { size: full, margin: [8, 2, 8, 4], fontSize: 19 }),
      ),
      holder('pachinkoItemHolder', { at: 'top right', x: -2, y: 4, size: [74, 74] }),
    ),
  ),
);
const pachinkoLogo = part(
  'MilestonesContainer/scenePachinkoLogo',
  container(
    { id: 'pachinkoLogo', states: { idle: to({ scale: 1 }), show: to({ scale: [2, 1], angle: [-40, 0] }, 420, 'spring') }, state: 'idle' },
    sprite(`Rewards/${SkuId.PACHINKO}`, { size: full, ...floating(4, 1200) }),
  ),
);

// --- what the race brings ------------------------------------------------------------------------------------------

const popupFrame = (theme: Theme, title: string, more: States, ...children: SourceNode[]) =>
  container(
    { size: [740, 590], fit: 0.93, y: 20, upright: { size: [640, 860] }, states: { ...arriving('ribbon', 'content'), ...more } },
    themedFrame(theme, rays(1300, theme.glow, { alpha: 0.35 })),
    sprite('LevelRushRally/finish-line', { at: 'top', y: 56, size: ['98%', 26], alpha: 0.5 }),
    container({ id: 'content', margin: [30, 62, 30, 26] }, children),
    themedRibbon(theme, title, { at: 'top', y: -48, size: [600, 88] }),
  );
const podiumHolder = (id: string) => holder(id, { size: podiumSize });
/** As large as there is room. */
const largePodium = (id: string) => container({ size: podiumSize, scale: 1.5, fit: 1 / 1.5 }, podiumHolder(id));
/** Upright there is room above it. */
const enlarged = (upright: number, id: string, scale: number) =>
  container({ at: 'bottom', pivot: 'bottom', size: podiumSize, scale, upright: { scale: upright } }, podiumHolder(id));
const line = (key: string, look = {}) => text(key, 'label', { size: ['98%', 68], wrap: true, fontSize: 28, ...look });

const screens = { celebration: ['celebrationScreen'], decision: ['decisionScreen', 'nextCard'], areYouSure: ['areYouSureScreen'] };
const screen = (id: string, key: string, ...buttons: SourceNode[]) =>
  container(
    { id, size: full },
    line(key, { id: `${id}Txt`, at: 'bottom', y: -103, size: ['96%', 66], upright: { y: -202 } }),
    row({ id: `${id.replace('Screen', '')}Buttons`, at: 'bottom', gap: 20, upright: { flow: 'down', gap: 12 } }, buttons),
  );
const wide = { size: [320, 80], fontSize: 30 } as const;
const shown = showingOnly(screens);

const milestoneSucceed = part(
  'MilestoneSucceed/sceneMilestoneSucceed@',
  container(
    {},
    popupFrame(
      tarmac,
      'rally_title',
      {},
      container(
        {
          id: 'screens',
          size: full,
          state: 'celebration',
          states: {
            celebration: [shown['celebration']!, on('reachedCard', to({ x: 0, scale: 1 }))],
            decision: [shown['decision']!, on('reachedCard', to({ x: -150, scale: 0.88 }, 360, 'spring'))],
            areYouSure: [shown['areYouSure']!, on('reachedCard', to({ x: 0, scale: 1 }, 360, 'spring'))],
          },
        },
        container(
          { at: 'top', y: 4, size: [700, 316], upright: { y: 10, size: [560, 470] } },
          halo(620, gold.glow, { alpha: 0.55 }),
          halo(100, '#0a0216', { at: 'bottom', y: 26, size: [620, 56], alpha: 0.7 }), // their shadow on the ground
          // Podiums of two sizes stand on one line.
          container({ id: 'reachedCard', at: 'bottom', pivot: 'bottom', size: podiumSize, fit: 1 }, enlarged(1.22, 'reachedPodium', 0.9)),
          container({ id: 'nextCard', at: 'bottom', pivot: 'bottom', size: podiumSize, x: 130, fit: 1 }, enlarged(1.14, 'nextPodium', 0.9)),
        ),
        screen('celebrationScreen', 'rally_reachedLine', captionButton('nextBtn', 'rally_next', wide)),
        screen(
          'decisionScreen',
          'rally_decisionLine',
          captionButton('playDidorovoBtn', 'rally_playNow', { ...wide, colour: 'blue' }),
          captionButton('keepSpinningBtn', 'rally_keepSpinning', wide),
        ),
        screen(
          'areYouSureScreen',
          'rally_sureLine',
          captionButton('quitRallyBtn', 'rally_quit', { ...wide, colour: 'red' }),
          captionButton('playOnBtn', 'rally_playOn', wide),
        ),
      ),
    ),
    confetti(),
  ),
);

const challengeSucceed = part(
  'ChallengeSucceed/sceneChallengeSucceed@',
  container(
    {},
    popupFrame(
      tarmac, // the podium is of gold
      'rally_succeedTitle',
      { show: par(sound('LevelRushRally/winner'), arriving('ribbon', 'content')['show']!) },
      container(
        { at: 'top', y: 8, size: [320, 306], upright: { y: 26, size: [400, 550] } },
        halo(520, gold.glow, { alpha: 0.8 }),
        container({ size: podiumSize, fit: 1, upright: { scale: 1.54 } }, podiumHolder('goldPodium')),
      ),
      line('', { id: 'succeedTxt', at: 'bottom', y: -102 }),
      captionButton('playBoardBtn', 'rally_takeBoard', { at: 'bottom', size: [340, 80], fontSize: 31 }),
    ),
    confetti(),
  ),
);

const challengeFailed = part(
  'ChallengeFailed/sceneChallengeFailed@',
  popupFrame(
    { ...tarmac, light: '#6a6488', dark: '#1c1830' },
    'rally_failedTitle',
    {},
    container(
      { at: 'bottom left', x: 4, y: -12, size: [320, 446], upright: { at: 'top', x: 0, y: 20, size: [500, 560] } },
      holder('timesUp', { size: [380, 380], upright: { size: [440, 440] } }),
      largePodium('keptPodium'),
    ),
    line('', {
      id: 'failedTxt',
      at: 'right',
      y: -30,
      size: [340, 250],
      fontSize: 36,
      upright: { at: 'bottom', y: -102, size: ['98%', 68], fontSize: 28 },
    }),
    captionButton('failedBtn', '', {
      textId: 'failedBtnTxt',
      at: 'bottom right',
      y: -8,
      size: [330, 88],
      fontSize: 31,
      upright: { at: 'bottom', y: 0, size: [340, 80] },
    }),
  ),
);

const promo = part(
  'Facelift/scenePromo@',
  container(
    { size: [1000, 580], fit: 0.93, y: 20, upright: { size: [650, 900] }, states: arriving('ribbon', 'content') },
    themedFrame(
      tarmac,
      // Upright the stripe beside the road ends above the words.
      sprite('LevelRushRally/circuit', { size: full, stretch: 'pan', upright: { y: -124, size: ['100%', '128%'] } }),
    ),
    container(
      { at: 'left', x: 38, y: 36, size: [384, 384], upright: { at: 'top', x: 0, y: 76, size: [440, 370] } },
      halo(560, tarmac.glow),
      sprite('LevelRushRally/hero', { size: full, stretch: 'fit', ...floating(8) }),
    ),
    container(
      { id: 'content', at: 'right', x: -30, y: 20, size: [520, 420], upright: { at: 'bottom', x: 0, y: -30, size: [580, 400] } },
      card(
        tarmac,
        { at: 'top', size: ['100%', 290], edge: 'gold' },
        text('rally_promoLine', 'body', { at: 'top', y: 18, size: ['90%', 120], wrap: true, fontSize: 31 }),
        text('', 'amount', { id: 'promoPrizeTxt', at: 'bottom', y: -26, size: ['92%', 100], fontSize: 54 }),
      ),
      captionButton('raceBtn', 'rally_race', { at: 'bottom', size: [340, 92] }),
    ),
    themedRibbon(tarmac, 'rally_promoTitle', { at: 'top', y: -48, size: [600, 88] }),
    closeButton(),
  ),
);

// --- in the bar and below it ---------------------------------------------------------------------------------------

const indication = scene(
  'LevelRushRallyIcon/sceneIndication.object',
  button(
    'rallyIndicationBtn',
    { size: [76, 60] },
    container(
      {
        id: 'rallyEntrance',
        size: full,
        states: { appear: [par(to({ scale: [0, 1.25] }, 360, 'out')), to({ scale: 1 }, 260, 'spring')], shown: to({ scale: 1 }) },
      },
      sprite('LevelRushRallyIcon/car', { at: 'top', x: -8, y: -20, size: [56, 56] }),
      container(
        { at: 'top right', y: -2, size: [32, 32] },
        sprite('ui/round-red', { size: full }),
        text('', 'badge', { id: 'rallyLevelsTxt', size: full, margin: 2, fontSize: 23 }),
      ),
      container(
        { at: 'bottom', y: 3, size: [78, 25] },
        sprite('ui/progress-track', { size: full }),
        progress('rallyProgress', 'ui/progress-gold', { size: full, margin: 2 }),
        text('', 'label-small', { id: 'rallyTimeTxt', size: full, margin: [3, 0, 3, 1] }),
      ),
    ),
  ),
);

export default [
  arenaScene,
  podium,
  pachinkoLogo,
  milestoneSucceed,
  challengeSucceed,
  challengeFailed,
  promo,
  indication,
  scene('LevelRushRallyIcon/sceneNotice.object', notice(tarmac, sprite(logo, { size: full }))),
];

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
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { arena, themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { priceButton, showingOnly, timerChip } from '../../../framework/look/controls.ts';
import { confetti } from '../../../framework/look/particles.ts';
import { floating, glint, halo, rays } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card, type Theme, well } from '../../../framework/look/theme.ts';
import { rewardTile, tick } from '../../../framework/look/tiles.ts';
import { toast, toastCard, toastWords } from '../../../framework/look/toast.ts';
import { bigLevel, launch, logo, superLevel } from './theme.ts';

const part = (name: string, root: SourceNode) => scene(`LevelBar/${name}.object`, root);

const arenaScene = part(
  'ArenaV2/sceneArena@',
  arena(
    {
      theme: launch,
      title: 'levelBar_title',
      hero: logo,
      backdrop: 'LevelBar/sky',
      timer: false,
      side: holder('arenaBoosterPanelContainer'),
    },
    column(
      { size: full, gap: 12 },
      holder('bannerHolder', { size: ['100%', 96] }),
      well(
        { size: ['100%', '100%'] },
        list('levelTable', { size: full, margin: [8, 8, 8, 8], flow: 'right', upright: { flow: 'down', columns: 4 } }),
      ),
      holder('playHolder', { size: ['100%', 78] }, captionButton('playBtn', 'levelBar_play', { size: [280, 76] })),
    ),
  ),
);

const ground = (theme: Theme, id?: string) => card(theme, { ...(id && { id }), edge: 'gold' });

const levelItem = part(
  'ArenaV2/sceneLevelItem',
  container(
    { size: [150, '100%'], upright: { size: ['100%', 264] } },
    container(
      {
        id: 'levelItem',
        margin: [5, 6, 5, 6],
        state: 'waiting',
        states: {
          waiting: to({ alpha: 0, scale: 0.6 }),
          appear: [sound('LevelBar/appear'), to({ alpha: 1 }, 60), to({ scale: 1 }, 300, 'spring')],
          shown: to({ alpha: 1, scale: 1 }),
        },
      },
      looks(
        { id: 'levelLook' },
        {
          regular: card(launch),
          big: ground(bigLevel),
          super: container({}, ground(superLevel), halo(220, superLevel.glow, { alpha: 0.5 })),
          past: card({ ...launch, light: '#34508c', dark: '#18264c' }),
        },
      ),
      container(
        { id: 'levelPlace', state: 'elsewhere', states: showingOnly({ here: ['hereLight', 'hereRocket'], elsewhere: [] }) },
        sprite('kit/card-edge', { id: 'hereLight', size: full, margin: -4, tint: '#ffe45c' }),
        sprite(logo, { id: 'hereRocket', at: 'top right', x: 8, y: -2, size: [50, 50] }),
      ),
      container(
        { at: 'top', y: 6, size: [72, 72] },
        sprite('ui/star', { size: full }),
        text('', 'button-gold', { id: 'levelNumberTxt', size: [42, 32], fontSize: 26, y: 3 }),
      ),
      container(
        {
          id: 'levelHolders',
          margin: [8, 82, 8, 8],
          state: 'single',
          states: {
            single: on('rewardHolder', to({ y: 24 })),
            double: on('rewardHolder', to({ y: 0 })),
          },
        },
        container(
          { id: 'rewardHolder', at: 'top', size: [120, 138] },
          rewardTile(launch, { at: 'top', size: [118, 104] }),
          button(
            'bundleBtn',
            { at: 'bottom', size: [124, 36] },
            sprite('ui/badge-red', { size: full }),
            text('levelBar_bundle', 'badge', { size: full, margin: [6, 1, 6, 3], fontSize: 22 }),
          ),
        ),
        row(
          { at: 'bottom', size: [132, 60], gap: 4 },
          button(
            'missionBtn',
            { size: [64, 60] },
            container(
              { id: 'challenge', state: 'default', states: showingOnly({ default: [], completed: ['challengeDone'] }) },
              halo(96, launch.glow, { alpha: 0.6 }),
              sprite('LevelBar/target', { size: full, stretch: 'fit' }),
              tick(34, { id: 'challengeDone', at: 'bottom right', x: 8 }),
            ),
          ),
          button(
            'rallyBtn',
            { size: [64, 60] },
            halo(96, bigLevel.glow, { alpha: 0.6 }),
            sprite('LevelBar/rally', { size: full, stretch: 'fit' }),
          ),
        ),
      ),
    ),
  ),
);

const banner = part(
  'ArenaV2/sceneBanner',
  container(
    {},
    card(launch),
    holder('bannerPicture', { margin: 3 }),
    text('', 'title', { id: 'bannerTxt', at: 'left', x: 24, size: ['58%', 60], fontSize: 32, align: 'left' }),
    sprite('kit/card-edge', { size: full }),
    timerChip({ at: 'bottom right', x: -10, y: -8, scale: 0.8 }),
  ),
);

const boostersPanel = part(
  'BoostersPanel/sceneBoostersPanel',
  card(
    superLevel,
    {
      edge: 'gold',
      state: 'showPanel',
      states: { showPanel: [to({ scale: 0, alpha: 0 }), wait(200), par(to({ alpha: 1 }, 120), to({ scale: 1 }, 320, 'spring'))] },
    },
    button(
      'boosterInfoBtn',
      { at: 'top', size: ['100%', 104] },
      sprite('LevelBar/coins', { at: 'top left', x: 12, y: 14, size: [88, 88], ...floating(4) }),
    ),
    container(
      {
        id: 'multiplier',
        at: 'top left',
        x: 64,
        y: 4,
        size: [62, 62],
        state: 'showMultiplier',
        states: showingOnly({ showMultiplier: ['multiplierBadge', 'multiplierTxt'], hideMultiplier: [] }),
      },
      sprite('ui/burst-red', { id: 'multiplierBadge', size: full }),
      text('×2', 'label-burst', { id: 'multiplierTxt', size: full, margin: 10 }),
    ),
    text('', 'label', {
      id: 'boosterTxt',
      acceptTouch: false,
      at: 'top right',
      x: -14,
      y: 14,
      size: [160, 92],
      wrap: true,
      fontSize: 25,
      narrow: { x: -16, size: [126, 92] },
    }),
    priceButton('buyBtn', { at: 'bottom', y: -14, size: [220, 72] }),
    container(
      {
        id: 'multiplierBurst',
        at: 'top left',
        x: -6,
        y: -6,
        size: [124, 124],
        state: 'hidden',
        states: {
          hidden: to({ alpha: 0 }),
          show: [sound('LevelBar/appear'), par(to({ alpha: [0, 1] }, 100), to({ scale: [0.3, 1] }, 360, 'spring')), wait(1100)],
          hide: par(to({ alpha: 0 }, 260), to({ scale: 1.5 }, 260, 'in')),
        },
      },
      sprite('ui/burst-red', { size: full }),
      text('', 'label-burst', { id: 'multiplierBurstTxt', size: full, margin: 22, fontSize: 54 }),
    ),
  ),
);

const tooltip = part(
  'Tooltips/sceneTooltip',
  toast(
    toastCard(
      launch,
      container(
        {
          id: 'tooltipEntrance',
          size: full,
          states: {
            plain: to({ scale: 1 }),
            start: [sound('LevelBar/appear'), to({ scale: [0.2, 1.4] }, 320, 'out'), to({ scale: 1 }, 300, 'spring')],
          },
        },
        looks(
          { id: 'tooltipIcon' },
          {
            mission: sprite('LevelBar/target', { size: full, margin: 12 }),
            booster: sprite('LevelBar/coins', { size: full, margin: 6 }),
            level: sprite(logo, { size: full }),
          },
        ),
      ),
    ),
    toastWords('tooltipTitleTxt', 'tooltipLineTxt'),
    row({ id: 'tooltipRewards', at: 'top right', x: -22, y: 12, size: ['own', 36], gap: 12 }), // beside the title
    button('tooltipBtn', { size: full }),
  ),
);

const popupPlace = { size: [700, 480], fit: 0.93, y: 18, upright: { size: [640, 640] } } as const;
const popupFrame = (theme: Theme, title: string, states: States, ...children: SourceNode[]) =>
  container(
    { ...popupPlace, states: { ...arriving('ribbon', 'content'), ...states } },
    themedFrame(theme, rays(1100, theme.glow, { alpha: 0.35 })),
    container({ id: 'content', margin: [30, 56, 30, 26] }, children),
    themedRibbon(theme, title, { at: 'top', y: -48, size: [560, 88] }),
  );
const rewards = row({ id: 'rewards', gap: 14, fit: 1, y: 4 });

const missionWon = part(
  'Popups/sceneMissionWon@',
  container(
    {},
    popupFrame(
      superLevel,
      'levelBar_missionWon',
      { show: par(sound('LevelBar/won'), arriving('ribbon', 'content')['show']!) },
      container(
        // Lying, it breaks through the frame.
        { at: 'left', x: -92, y: 6, size: [330, 330], upright: { at: 'top', x: 0, y: -20, size: [240, 240] } },
        halo(460, superLevel.glow, { upright: { scale: 0.8 } }),
        sprite('LevelBar/target', { size: full }),
        glint(90, { x: 90, y: -90, upright: { x: 60, y: -60 } }, 2200),
      ),
      container({ x: 130, y: -30, size: [380, 180], scale: 1.25, upright: { x: 0, y: 66, scale: 1.4 } }, rewards),
      captionButton('collectBtn', 'kit_collect', { at: 'bottom', x: 130, size: [280, 84], upright: { x: 0, size: [340, 88] } }),
    ),
    confetti(),
  ),
);
const popupClose = container(popupPlace, closeButton());
const boosterOver = part(
  'Popups/sceneBoosterOver@',
  container(
    {},
    popupFrame(
      superLevel,
      'levelBar_boosterOver',
      {},
      container(
        { at: 'top', y: -6, size: [210, 210], upright: { y: 20, scale: 1.5 } },
        halo(340, superLevel.glow),
        sprite('LevelBar/coins', { size: full, ...floating(5) }),
      ),
      text('levelBar_boosterAgain', 'label', { y: 58, size: ['96%', 90], wrap: true, fontSize: 32, upright: { y: 112 } }),
      captionButton('levelsBtn', 'levelBar_toLevels', { at: 'bottom', size: [320, 84] }),
    ),
    popupClose,
  ),
);
const bundle = part(
  'Popups/sceneBundle@',
  container(
    {},
    popupFrame(
      launch,
      'levelBar_bundleTitle',
      {},
      text('', 'body', { id: 'levelTxt', at: 'top', size: ['100%', 60], fontSize: 28 }),
      container({ y: 40, size: ['100%', 190], upright: { size: ['100%', 330] } }, { ...rewards, scale: 1.5, upright: { scale: 2.1 } }),
    ),
    popupClose,
  ),
);

const tooltipReward = part(
  'Tooltips/sceneReward',
  row({ gap: 6 }, holder('rewardIcon', { size: [36, 32] }), text('', 'label-small', { id: 'rewardTxt', fontSize: 23 })),
);

export default [
  arenaScene,
  tooltipReward,
  levelItem,
  banner,
  boostersPanel,
  tooltip,
  missionWon,
  boosterOver,
  bundle,
  part('Popups/sceneReward', rewardTile(launch, { size: [126, 132] })),
];

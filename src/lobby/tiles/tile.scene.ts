import {
  button,
  type Child,
  container,
  forever,
  full,
  holder,
  type Look,
  on,
  par,
  scene,
  type SceneSource,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { closeButton, mark } from '../../framework/look/buttons.ts';
import { field, floating, glint, progressBar, spinner } from '../../framework/look/parts.ts';
import { jackpotLabels, medals } from './indications.ts';

const hidden = true;

const ribbon = (id: string, colour: 'green' | 'gold' | 'red', caption: string, size = 66) =>
  container(
    { id, hidden, angle: 10, size: [size, size], x: (66 - size) / 2, y: (size - 66) / 2 }, // a larger one grows inwards
    sprite(`ui/burst-${colour}`, { size: full }),
    text(caption, 'label-burst', { size: [size - 10, 46], wrap: id === 'reel_owners', fontSize: 21 }),
  );

const shade = sprite('lobby/shade', { size: full, margin: 7 });
const sign = (picture: string) => sprite(picture, { size: [60, 60], y: -16 });
/** Why a machine can't be opened now. */
const reason = (caption: string, captionId: string, look: Look) =>
  field({ y: 26, size: [132, 32], ...look }, text(caption, 'label-small', { id: captionId, size: [116, 26], fontSize: 22 }));

const treasure = [
  sprite('ui/coins-4', { at: 'top', x: -88, y: 240, size: [160, 125] }),
  sprite('ui/coins-3', { at: 'top', x: 88, y: 232, size: [172, 134] }),
];

const preloader = container(
  {
    id: 'Preloader',
    hidden,
    acceptTouch: false,
    states: {
      ShowStartAnimation: [visible('PreloaderFinish', false), visible('downloading'), to({ alpha: [0, 1] }, 160)],
      ShowFinishAnimation: [
        visible('downloading', false),
        on('PreloaderFinish', par(to({ visible: true }), to({ scale: [0.5, 1] }, 200, 'spring'))),
        to({ alpha: 0 }, 240),
        to({ visible: false }),
      ],
    },
  },
  shade,
  container(
    { id: 'PreloaderFinish', hidden, size: [64, 64] },
    sprite('MachineBadges/ring', { id: 'progressGreenRing' }),
    mark('check', 32),
  ),
  container(
    { id: 'downloading' },
    progressBar('PreloaderProgress', { size: [126, 26], y: -12 }),
    container(
      { id: 'centralContainer' },
      text('', 'label-small', { id: 'PreloaderTxt', y: -42, size: [130, 26] }),
      text('', 'caption', { id: 'SizeTxt', y: 16, size: [130, 22] }),
      closeButton('stopLoadingBtn', { size: 40, x: -10, y: 10 }),
    ),
  ),
);

const dummy = button(
  'FavoritesDummy',
  { hidden, size: full },
  sprite('ui/panel-purple', { size: full }),
  sprite('ui/star-empty', { size: [104, 104], y: -40 }),
  container({ size: [48, 48], x: 36, y: -8 }, sprite('ui/round-green', { size: full }), mark('plus', 26)),
  text('lobby_add', 'tile', { id: 'txt_add', y: 48, size: [140, 32], fontSize: 28 }),
  text('lobby_to_favorites', 'label-small', { id: 'ToTxt', y: 78, size: [140, 24] }),
);

/** One machine in the hall. Its marks stay hidden until the code shows them. */
function tile(path: string, [width, height]: readonly [number, number], uprightScale: number, letters: number): SceneSource {
  const isLarge = width > 200;
  const isLegible = letters > 26 && !isLarge;
  const jackpotShare = isLarge ? 0.8 : 0.96;
  const plaqueScale = (1.08 * letters) / 42;
  const plaque = (id: string, ...behind: Child[]) =>
    container(
      { id, hidden, size: [(width * jackpotShare) / plaqueScale, 42], scale: plaqueScale },
      sprite(`MachineBadges/${id}`, { size: full }),
      behind,
      text('', 'number', { id: 'JackpotTxt', size: full, margin: [16, 0, 16, 2], fontSize: 30 }),
    );
  const chain = (id: string) => sprite('MachineBadges/chain', { id, hidden, at: 'left', x: -18 });
  const corner = isLarge ? 20 : 6;
  const readable = isLegible ? { scale: 1.15 } : {};
  return scene(
    path,
    container(
      { id: 'sceneIconRoot', size: [width, height], upright: { scale: uprightScale } },
      dummy,
      button(
        'GameButton',
        { size: full },
        sprite('lobby/tile', { id: 'GameContainer', size: full }),
        isLarge && treasure,
        container(
          { id: 'NoIndicationLogo', at: 'top', y: isLarge ? 76 : 24, size: isLarge ? [320, 280] : [168, 147], ...(isLarge && floating(6)) },
          sprite('machines/secret', { id: 'heroes', size: full }),
        ),
        container({ id: 'MachineAnim', hidden }, glint(width * 0.28, { at: 'top', x: width * 0.2, y: height * 0.25 }, 3700)),
        sprite('MachineBadges/club-frame', { id: 'glimclubFrameStatic', hidden, size: full }),
        sprite('MachineBadges/club-frame', {
          id: 'GlimClubFrameAnimation',
          hidden,
          size: full,
          blend: 'add',
          states: { shine: forever(to({ alpha: [0, 0.7] }, 700), to({ alpha: 0 }, 900), wait(1800)) },
        }),
        container(
          { id: 'SimpleLock', hidden },
          shade,
          sign('ui/lock'),
          reason('', 'levelTxt', { id: 'slotAvailabilityTooltip', ...readable }),
        ),
        container({ id: 'Maintenance', hidden }, shade, sign('ui/warning'), reason('lobby_back_soon', 'maintenanceTxt', readable)),
        container(
          { id: 'ComingSoon', hidden },
          shade,
          container({ id: 'ComingSoonIconWithoutLabel' }, sign('ui/calendar')),
          reason('lobby_coming_soon', 'coming_soon', { id: 'ComingSoonIcon', ...readable }),
        ),
        text('', 'tile', {
          id: 'nameTxt',
          at: 'bottom',
          y: -12 - 0.16 * letters,
          size: [width - (isLegible ? 24 : letters), 2.2 * letters],
          fontSize: letters,
          wrap: true,
        }),
        container(
          { id: 'JackpotJp', at: 'top', y: isLarge ? 20 : -1, size: [width * jackpotShare, 1.08 * letters] },
          jackpotLabels.map((id) => plaque(id, id === 'DynamicJackpot' && holder('backgroundHolder'))),
          chain('LinkedJackpotChain'),
          chain('TrillionaireLinkChain'),
          holder('SuperJackpotForBanner'),
          holder('JackpotForBanner'),
        ),
        container(
          { at: 'top left', x: corner - 8, y: isLarge ? 84 : 32, size: [48, 48] },
          medals.map((id) => sprite(`MachineBadges/${id}`, { id, hidden })),
        ),
        sprite('MachineBadges/GameCrazeLogo', { id: 'GameCrazeLogo', hidden, at: 'top left', x: -6, y: -8 }),
        container(
          { id: 'FavoritesIndicationHolder', hidden, at: 'left', x: corner, y: 0.12 * height, size: [36, 36] },
          sprite('ui/star', { size: full }),
        ),
        sprite('MachineBadges/download', { id: 'DownloadIcon', hidden, at: 'right', x: -corner, y: 0.12 * height }),
        holder('watermarks_holder', { at: 'right', x: -corner, y: -0.04 * height, size: [48, 48] }),
        container(
          { id: 'ribbons', at: 'top right', x: 8, y: -8, size: [66, 66], ...readable },
          ribbon('New', 'green', 'lobby_new'),
          ribbon('NewContent', 'green', 'lobby_new_content', 84),
          ribbon('VipPremium', 'gold', 'lobby_vip'),
          ribbon('reel_owners', 'red', 'lobby_owners'),
        ),
      ),
      container({ id: 'Pending', hidden }, shade, sign('ui/clock')),
      preloader,
    ),
  );
}

/** Upright, four stand side by side, a little smaller. */
export default [
  tile('MachineBadges/sceneIcon@.object', [168, 234], 163 / 168, 26),
  /** As wide as two of them, and as high. */
  tile('MachineBadges/sceneIconLarge@.object', [352, 484], 338 / 352, 48),
  /** Half of its size it can still be read. */
  tile('MachineBadges/sceneIconLegible@.object', [168, 234], 1, 34),
  scene(
    'MachineBadges/sceneLoading@.object',
    container(
      { id: 'sceneLoadingRoot', size: [200, 200], states: { show: [to({ alpha: 0 }), wait(300), to({ alpha: 1 }, 200)] }, state: 'show' },
      container({ id: 'Loading' }, spinner({ y: -20 }), text('lobby_loading', 'label', { id: 'loading', at: 'bottom', size: [200, 36] })),
    ),
  ),
];

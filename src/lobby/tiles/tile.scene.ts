import { button, column, container, full, looks, scene, type SceneSource, sprite, text } from '../../engine/scenes/source.ts';
import { field, floating, glint, progressBar } from '../../framework/look/parts.ts';

const ribbon = (colour: 'green' | 'gold' | 'red', caption: string) =>
  container({ angle: 10 }, sprite(`ui/burst-${colour}`, { size: full }), text(caption, 'label-burst', { size: [46, 40], wrap: true }));

const mark = (id: string, picture: string) =>
  container({ id, hidden: true, size: [36, 36] }, sprite('ui/round-purple', { size: full }), sprite(picture, { size: [24, 24], y: -1 }));

const shade = sprite('lobby/shade', { size: full, margin: 7 });
/** Why a machine can't be opened now. */
const notice = (id: string, picture: string, caption: string, captionId?: string) =>
  container(
    { id, hidden: true },
    shade,
    sprite(picture, { size: [60, 60], y: -16 }),
    field({ y: 26, size: [132, 32] }, text(caption, 'label-small', { ...(captionId && { id: captionId }), size: [116, 26], fontSize: 22 })),
  );

const treasure = [
  sprite('ui/coins-4', { at: 'top', x: -88, y: 240, size: [160, 125] }),
  sprite('ui/coins-3', { at: 'top', x: 88, y: 232, size: [172, 134] }),
];

/** One machine in the hall. Its marks stay hidden until the code shows them. */
function tile(path: string, [width, height]: readonly [number, number], uprightScale: number, letters: number): SceneSource {
  const isLarge = width > 200;
  const plaque = Math.round(1.08 * letters);
  return scene(
    path,
    container(
      { id: 'sceneIconRoot', size: [width, height], upright: { scale: uprightScale } },
      button(
        'GameButton',
        { size: full },
        sprite('lobby/tile', { id: 'GameContainer', size: full }),
        isLarge && treasure,
        container(
          { at: 'top', y: isLarge ? 76 : 24, size: isLarge ? [320, 280] : [168, 147], ...(isLarge && floating(6)) },
          sprite('machines/secret', { id: 'heroes', size: full }),
        ),
        isLarge && glint(90, { at: 'top', x: 70, y: 130 }, 3700),
        notice('SimpleLock', 'ui/lock', '', 'levelTxt'),
        notice('Maintenance', 'ui/clock', 'lobby_back_soon'),
        text('', 'tile', {
          id: 'nameTxt',
          at: 'bottom',
          y: -12 - 0.16 * letters,
          size: [width - letters, 2.2 * letters],
          fontSize: letters,
          wrap: true,
        }),
        container(
          { id: 'JackpotLabel', hidden: true, at: 'top', y: isLarge ? 20 : -1, size: [width * 0.8, plaque] },
          sprite(isLarge ? 'lobby/plaque-large' : 'lobby/plaque', { size: full }),
          text('', 'number', { id: 'JackpotTxt', size: full, margin: [10, 0, 10, 2], fontSize: 0.76 * letters }),
        ),
        column(
          { at: 'left', x: 12, y: 0.06 * height, gap: 4 },
          mark('FavoritesIndication', 'ui/star'),
          mark('BetBoosterIndication', 'ui/icon-bolt'),
          mark('BetIndexIndicator', 'ui/trophy'),
        ),
        looks(
          { id: 'ribbons', at: 'top right', x: 8, y: -8, size: [66, 66] },
          {
            none: container({}),
            New: ribbon('green', 'lobby_new'),
            VipPremium: ribbon('gold', 'lobby_vip'),
            ReelOwners: ribbon('red', 'lobby_owners'),
          },
        ),
      ),
      container(
        { id: 'Preloader', hidden: true },
        shade,
        progressBar('PreloaderProgress', { size: [126, 26], y: 10 }),
        text('', 'label-small', { id: 'PreloaderTxt', y: -20, size: [130, 26] }),
      ),
    ),
  );
}

/** Upright, four stand side by side, a little smaller. */
export default [
  tile('MachineBadges/sceneIcon@.object', [168, 234], 163 / 168, 26),
  /** As wide as two of them, and as high. */
  tile('MachineBadges/sceneIconLarge@.object', [352, 484], 338 / 352, 48),
];

import {
  button,
  container,
  forever,
  full,
  looks,
  row,
  scene,
  type SceneSource,
  type Size,
  sprite,
  text,
  to,
} from '../engine/scenes/source.ts';
import { progressBar } from '../framework/look/parts.ts';

const ribbon = (colour: 'green' | 'gold' | 'red', caption: string) =>
  container({ angle: 10 }, sprite(`ui/burst-${colour}`, { size: full }), text(caption, 'label-small', { size: [48, 24] }));

const mark = (id: string, picture: string) =>
  container({ id, hidden: true, size: [36, 36] }, sprite('ui/round-purple', { size: full }), sprite(picture, { size: [24, 24], y: -1 }));

/** One machine in the hall. Its marks stay hidden until the code shows them. */
const tile = (path: string, size: readonly [number, number], upright: Size, letters: number): SceneSource =>
  scene(
    path,
    container(
      { id: 'sceneIconRoot', size, upright: { size: upright } },
      button(
        'GameButton',
        { size: full },
        sprite('lobby/tile', { id: 'GameContainer', size: full }),
        text('', 'tile', {
          id: 'nameTxt',
          at: 'bottom',
          y: -0.6 * letters,
          size: [size[0] - 0.85 * letters, 2.3 * letters],
          fontSize: letters,
          wrap: true,
          align: 'bottom',
        }),
        container(
          { id: 'JackpotLabel', hidden: true, at: 'top', y: 10, size: [size[0] - 24, 1.08 * letters] },
          sprite('ui/badge-red', { size: full }),
          text('', 'number', { id: 'JackpotTxt', size: full, margin: [10, 0, 10, 2], fontSize: 0.66 * letters }),
        ),
        row(
          { at: 'left', x: 12, y: 0.12 * size[1], flow: 'down', gap: 4 },
          mark('FavoritesIndication', 'ui/star'),
          mark('BetBoosterIndication', 'ui/icon-bolt'),
          mark('BetIndexIndicator', 'ui/trophy'),
        ),
        container(
          { id: 'SimpleLock', hidden: true },
          sprite('lobby/shade', { size: full }),
          sprite('ui/lock', {
            size: [78, 78],
            y: -26,
            id: 'lock',
            states: { shake: [to({ angle: -10 }, 60), to({ angle: 9 }, 90), to({ angle: -6 }, 80), to({ angle: 0 }, 80)] },
          }),
          text('', 'label-small', { id: 'levelTxt', y: 30, size: [140, 28], fontSize: 23 }),
        ),
        container(
          { id: 'Maintenance', hidden: true },
          sprite('lobby/shade', { size: full }),
          sprite('ui/clock', { size: [74, 74], y: -26 }),
          text('lobby_back_soon', 'label-small', { y: 32, size: [140, 28] }),
        ),
      ),
      container(
        { id: 'Preloader', hidden: true },
        sprite('lobby/shade', { size: full }),
        progressBar('PreloaderProgress', { size: [126, 26], y: 10 }),
        text('', 'label-small', { id: 'PreloaderTxt', y: -20, size: [130, 26] }),
      ),
      looks(
        {
          at: 'top right',
          x: 8,
          y: -24,
          size: [68, 68],
          id: 'ribbons',
          states: { turn: forever(to({ angle: -6 }, 900, 'linear'), to({ angle: 6 }, 900, 'linear')) },
        },
        {
          none: container({}),
          New: ribbon('green', 'lobby_new'),
          VipPremium: ribbon('gold', 'lobby_vip'),
          ReelOwners: ribbon('red', 'lobby_owners'),
        },
      ),
    ),
  );

export default [
  tile('MachineBadges/sceneIcon@.object', [168, 234], [168, 234], 26),
  /** As wide as two of them, and as high. */
  tile('MachineBadges/sceneIconLarge@.object', [352, 484], [344, 476], 44),
];

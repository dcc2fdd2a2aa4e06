import { button, container, forever, full, looks, scene, sprite, text, to } from '../engine/scenes/source.ts';
import { progressBar } from '../framework/look/parts.ts';

/** One machine in the hall. Its marks stay hidden until the code shows them. */
export default scene(
  'MachineBadges/sceneIcon@.object',
  container(
    { id: 'sceneIconRoot', size: [168, 234] },
    button(
      'GameButton',
      { size: full },
      sprite('machines/1', { id: 'GameContainer', size: full }),
      text('', 'tile', { id: 'nameTxt', at: 'bottom', y: -14, size: [146, 58], wrap: true, align: 'bottom' }),
    ),
    container(
      { id: 'JackpotLabel', hidden: true, at: 'top', y: 10, size: [144, 28] },
      sprite('ui/badge-red', { size: full }),
      text('', 'number', { id: 'JackpotTxt', size: full, margin: [10, 0, 10, 2], fontSize: 17 }),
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
      { id: 'Preloader', hidden: true },
      sprite('lobby/shade', { size: full }),
      progressBar('PreloaderProgress', { size: [126, 26], y: 10 }),
      text('', 'label-small', { id: 'PreloaderTxt', y: -20, size: [130, 26] }),
    ),
    container(
      { id: 'Maintenance', hidden: true },
      sprite('lobby/shade', { size: full }),
      sprite('ui/clock', { size: [74, 74], y: -26 }),
      text('lobby_back_soon', 'label-small', { y: 32, size: [140, 28] }),
    ),
    looks(
      {
        at: 'top right',
        x: 16,
        y: -18,
        size: [76, 76],
        id: 'ribbons',
        states: { turn: forever(to({ angle: -6 }, 900, 'linear'), to({ angle: 6 }, 900, 'linear')) },
      },
      {
        none: container({}),
        New: container({ angle: 10 }, sprite('ui/burst-green', { size: full }), text('lobby_new', 'label-small', { size: [54, 26] })),
        Hot: container({ angle: 10 }, sprite('ui/burst-red', { size: full }), text('lobby_hot', 'label-small', { size: [54, 26] })),
      },
    ),
  ),
);

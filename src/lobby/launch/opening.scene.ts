import { container, forever, full, row, scene, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';

const dot = (i: number) =>
  sprite('ui/coin', {
    size: [26, 26],
    states: { hop: [wait(i * 140), forever(to({ y: [0, -14] }, 200), to({ y: 0 }, 200, 'in'), wait(440))] },
    state: 'hop',
  });

/** The player is on the way from the hall to a machine: its heroes come near, and they go through them. */
export default scene(
  'Lobby/sceneOpening.object',
  container(
    {},
    // Twice, since it lets a little of the rooms behind it shine through.
    container({ id: 'ground', tint: '#9a80ff' }, sprite('fx/stage-red', { size: full }), sprite('fx/stage-red', { size: full })),
    container(
      { id: 'stage', size: [600, 620] },
      rays(980, '#fff0b0', { alpha: 0.3, y: -40 }),
      halo(760, '#ffd67a', { alpha: 0.5, y: -40 }),
      text('', 'title', { id: 'nameTxt', at: 'bottom', y: -64, size: [600, 64] }),
      row({ at: 'bottom', size: ['own', 40], gap: 12 }, dot(0), dot(1), dot(2)),
    ),
    sprite('machines/secret', { id: 'picture', size: [256, 224], stretch: 'fit', y: -50, scale: 1.55 }),
    container({ id: 'preloader', size: full }),
  ),
);

import { container, full, scene, sprite, text } from '../../../../engine/scenes/source.ts';

export default scene(
  'HighRollerJackpot/LobbyCounter/sceneJackpotCounter.object',
  container(
    {},
    sprite('ui/field', { size: full }),
    sprite('ui/gem', { at: 'left', x: -14, size: [52, 52] }),
    text('', 'number', { id: 'txtAmount', size: full, margin: [42, 0, 14, 2] }),
  ),
);

/*
 * Describes the profile button, 62 by 62: a disc, the avatar masked by that disc's id, and a ring.
 */
import { button, container, full, holder, scene, sprite } from '../../../engine/scenes/source.ts';

export default scene(
  'TopPanel/sceneProfileIcon.object',
  button(
    'profileBtn',
    { size: [62, 62] },
    sprite('kit/disc', { id: 'round', size: full, margin: 2 }),
    container({ mask: 'round' }, holder('avatar', {}, sprite('ui/avatar', { size: full }))),
    sprite('kit/ring', { size: full }),
  ),
);

import { container, full, scene, sprite, text } from '../engine/scenes/source.ts';
import { captionButton } from '../framework/look/buttons.ts';
import { glint, rays } from '../framework/look/parts.ts';

/** The machine of the day, at the left end of the hall. */
export default scene(
  'Lobby/sceneBanner.object',
  container(
    { size: [262, 484] },
    sprite('lobby/banner', { size: full }),
    text('lobby_machine_of', 'title', { at: 'top', y: 20, size: [222, 42], fontSize: 36 }),
    text('lobby_the_day', 'amount', { at: 'top', y: 58, size: [222, 50], fontSize: 46 }),
    container(
      { at: 'top', y: 122, size: [178, 248] },
      rays(360, '#fff0b0', { alpha: 0.4 }),
      sprite('machines/1', { id: 'picture', size: full }),
      text('', 'tile', { id: 'nameTxt', at: 'bottom', y: -16, size: [156, 58], wrap: true, align: 'bottom' }),
    ),
    glint(58, { at: 'top', x: 74, y: 128 }),
    captionButton('playBtn', 'lobby_play_now', { at: 'bottom', y: -24, size: [196, 64] }),
  ),
);

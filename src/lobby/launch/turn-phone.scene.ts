import { container, forever, full, scene, sprite, to, wait } from '../../engine/scenes/source.ts';
import { themes } from '../../framework/look/theme.ts';
import { notice } from '../../framework/look/toast.ts';

const turns = forever(wait(500), to({ angle: -90 }, 500), wait(1100), to({ angle: 0 }, 300));
const phone = container(
  { size: [60, 104], states: { turns }, state: 'turns' },
  sprite('kit/card', { size: full, tint: '#2b0a3d' }),
  sprite('kit/card', { size: full, margin: [7, 12, 7, 12], tint: '#8fe6ff' }),
);

/** In the picture the phone is held upright, and lies down. */
export default scene('Lobby/sceneTurnPhone.object', container({ at: 'top', y: 84, size: [560, 96] }, notice(themes.royal, phone)));

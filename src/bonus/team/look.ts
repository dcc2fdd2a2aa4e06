import { type Child, to } from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';

/** Sounds, and in a machine the way back to its reels. In a room the room's own buttons stay within reach. */
export const gameButtons = (inRoom: boolean): Child[] => [
  roundButton('sound_btn', 'sound', { size: 56, states: { up: to({ alpha: 1 }), dis: to({ alpha: 0.5 }) } }),
  !inRoom && roundButton('btn_leave', 'close', { colour: 'red', size: 56 }),
];

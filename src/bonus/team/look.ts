import { type Child, fill, type Look, type SourceNode, to } from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';

/** In a room the game is smaller than its ground, and its shade must cover all of that. */
export const shade = (colour: string, look: Look): SourceNode => fill(colour, { size: ['200%', '200%'], ...look });

/** Sounds, and in a machine the way back to its reels. In a room the room's own buttons stay within reach. */
export const gameButtons = (inRoom: boolean): Child[] => [
  roundButton('sound_btn', 'sound', { size: 56, states: { up: to({ alpha: 1 }), dis: to({ alpha: 0.5 }) } }),
  !inRoom && roundButton('btn_leave', 'close', { colour: 'red', size: 56 }),
];

import { type Child, container, fill, full, type Look, row, type SourceNode, to } from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';
import { range } from '../../runtime/numbers.ts';

/** In a room the game is smaller than its ground, and its shade must cover all of that. */
export const shade = (colour: string, look: Look): SourceNode => fill(colour, { size: ['200%', '200%'], ...look });

/** Sounds, and in a machine the way back to its reels. In a room the room's own buttons stay within reach. */
export const gameButtons = (inRoom: boolean): Child[] => [
  roundButton('sound_btn', 'sound', { size: 56, states: { up: to({ alpha: 1 }), dis: to({ alpha: 0.5 }) } }),
  !inRoom && roundButton('btn_leave', 'close', { colour: 'red', size: 56 }),
];

/**
 * Up to eight people side by side. Upright, five fill a line, and more of them a second one; `upright` is the room for both
 * lines, in whose middle a single one stands. Empty seats leave no gap.
 */
export const seats = (seat: (i: number) => SourceNode, { gap = 0, upright = {}, ...look }: Look): SourceNode =>
  container(
    { size: full, upright: { at: 'bottom', ...upright } },
    row(
      { at: 'bottom', gap, size: ['own', 'own'], fit: 1, ...look, upright: { at: 'middle', flow: 'down', x: 0, y: 0 } },
      [range(5), [5, 6, 7]].map((line) => row({ gap, size: ['own', 'own'] }, line.map(seat))),
    ),
  );

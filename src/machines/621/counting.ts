import { numbersDrawing } from '../../machine/kit/numbers-drawing.ts';

export const scattersNeeded = 5;
export const mostOnScatter = 3;
export const revealIconsPath = 'slot/counting/reveal.object';
/** It adds up what the scatters have drawn. */
export const fsCounterPopupPath = 'slot/counting/counter.object';

/** Every scatter opens, and shows how many free spins it brings. */
export const counting = numbersDrawing({ when: ({ freeSpins }) => freeSpins.won > 0, scene: revealIconsPath });

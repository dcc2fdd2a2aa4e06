/** Kinds of free spins: three scatters bring the first, more of them the third, and the encore the others, which are super. */
export const regular = 0;
export const long = 2;
export const superModes = [1, 3] as const;
export const modes = [regular, superModes[0], long, superModes[1]];
export const isSuper = (mode: number): boolean => mode !== regular && mode !== long;

const multipliers: Readonly<Record<number, number>> = { [superModes[0]]: 2, [superModes[1]]: 3 };
export const multiplierOf = (mode: number): number => multipliers[mode] ?? 1;

export const paths = {
  superStart: 'slot/popups/freespins/start/super.object',
  regularWin: 'slot/popups/freespins/win/regular.object',
  superWin: 'slot/popups/freespins/win/super.object',
  encoreWin: 'slot/popups/encoreWin.object',
};

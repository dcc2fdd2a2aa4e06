/** What is on the cards of the harbour, and which sets they make. Only the server and those who draw them know that. */

/** Each has five cards. */
export const families = { 1: 'anchor', 2: 'sailboat', 3: 'octopus', 4: 'crab', 5: 'tropical-fish', 6: 'spiral-shell' } as const;
/** Stands for any card. */
export const PARROT = 20;
/** Washes the hand away. */
export const WAVE = 21;
export const cardIds: readonly number[] = [...Object.keys(families).map(Number), PARROT, WAVE];

export type SetId = '1' | '2' | '3' | '4';
/** The best set of a hand: three, three and two, four or five alike. */
export function bestSet(hand: readonly number[]): SetId | undefined {
  if (hand.includes(WAVE)) return undefined;
  const parrots = hand.filter((card) => card === PARROT).length;
  const counts = [0, 0, ...Object.keys(families).map((id) => hand.filter((card) => card === Number(id)).length)].sort((a, b) => b - a);
  const [most, next] = [counts[0]! + parrots, counts[1]!];
  if (most >= 5) return '4';
  if (most === 4) return '3';
  return most === 3 ? (next === 2 ? '2' : '1') : undefined;
}

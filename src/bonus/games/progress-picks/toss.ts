type Side = 'sun' | 'moon';
export interface Coin {
  readonly id: number;
  readonly startState: Side;
  readonly endState: Side;
}

/** How the coins lie after each of the four tosses that there are. */
const itemCoinsMap: readonly (readonly Side[])[] = [
  ['moon', 'moon', 'moon'],
  ['moon', 'sun', 'moon'],
  ['sun', 'moon', 'sun'],
  ['sun', 'sun', 'sun'],
];

/** Before the first toss they lie as after the third kind; without earlier coins each starts as it ends. */
export const coinsOf = (selectedItemId = 2, previous?: readonly Coin[]): Coin[] =>
  itemCoinsMap[selectedItemId]!.map((endState, id) => ({ id, endState, startState: previous?.[id]?.endState ?? endState }));

import { sum } from '../../../runtime/numbers.ts';
import type { Random } from '../../../runtime/random.ts';
import type { BetKey } from './bets.ts';

interface DealtCard {
  readonly owner: 'player' | 'banker';
  readonly value: number;
  /** From 0 to 51, aces first, one colour after the other. */
  readonly card: number;
}
/** Tens and faces count nothing. */
const valueOf = (card: number): number => ((card % 13) + 1 >= 10 ? 0 : (card % 13) + 1);

export const totalOf = (cards: readonly DealtCard[], owner: DealtCard['owner']): number =>
  sum(cards.filter((card) => card.owner === owner).map(({ value }) => value)) % 10;

/** Whether the banker draws, by the player's third card. */
const drawsOn = [[0, 9], [0, 9], [0, 9], [0, 7, 9], [2, 7], [4, 7], [6, 7]] as const; // prettier-ignore
function bankerDraws(total: number, third: number | undefined): boolean {
  if (third === undefined) return total <= 5;
  const rule: readonly number[] | undefined = drawsOn[total];
  return rule !== undefined && ((third >= rule[0]! && third <= rule[1]!) || third === rule[2]);
}

/** The cards of a round: two each, in turns, and the third ones. */
export function deal(draw: () => number): readonly DealtCard[] {
  const cards: DealtCard[] = [];
  const give = (owner: DealtCard['owner']) => {
    const card = draw();
    cards.push({ owner, card, value: valueOf(card) });
    return valueOf(card);
  };
  for (const owner of ['player', 'banker', 'player', 'banker'] as const) give(owner);
  if (isNatural(cards)) return cards;
  const third = totalOf(cards, 'player') <= 5 ? give('player') : undefined;
  if (bankerDraws(totalOf(cards, 'banker'), third)) give('banker');
  return cards;
}
export const dealFrom = (random: Random): readonly DealtCard[] => deal(() => random.next(52)); // eight packs: one card more or less tells nothing

const isNatural = (cards: readonly DealtCard[]) => (['player', 'banker'] as const).some((owner) => totalOf(cards.slice(0, 4), owner) >= 8);

export function winnersOf(cards: readonly DealtCard[]): readonly BetKey[] {
  const [player, banker] = [totalOf(cards, 'player'), totalOf(cards, 'banker')];
  const winner = player === banker ? 'tie' : player > banker ? 'player' : 'banker';
  return isNatural(cards) ? [winner, 'natural'] : [winner];
}

import { rangeWithout } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { item } from '../../../stand-in/inventory.ts';
import { sells } from '../../../stand-in/sales.ts';
import { heldBonusGames, playsBonusGame } from '../../games.stand-in.ts';
import type { Modification } from '../wizard-wheel/cards.ts';
import type { Sector } from '../wizard-wheel/model.ts';
import { freshSectors, modify, tellCardWheel, turnWheel } from '../wizard-wheel/sectors.stand-in.ts';
import { DELUXE_TYPE, ticketTypes, WITH_INFO_DELUXE_TYPE } from './types.ts';

const recipes: readonly Modification[] = [
  'DUPLICATE_BEST',
  'DUPLICATE_BEST',
  'NEW_SLICE',
  'NEW_SLICE',
  'NEW_SLICE',
  'PLUS_TWO_SPINS',
  'REMOVE_BAD',
  'REMOVE_BAD',
];
const picks = 3;

interface Kitchen {
  readonly recipes: readonly Modification[];
  readonly opened: number[];
  readonly sectors: Sector[];
  spinsLeft: number;
  total: number;
  /** The sector that the last card has changed, or at which the pizza has stopped. */
  last: number;
  wasSpin: boolean;
}
const isPicking = ({ opened }: Kitchen) => opened.length < picks;

const deluxe = 3;

const rules = (types: readonly string[], better: number) =>
  playsBonusGame<Kitchen>({
    types,
    begin: (random) => ({
      recipes: random.shuffle(recipes),
      opened: [],
      sectors: freshSectors(better),
      spinsLeft: 1,
      total: 0,
      last: -1,
      wasSpin: false,
    }),
    choices: (game) => (isPicking(game) ? rangeWithout(recipes.length, game.opened) : [0]),
    play(game, choice, random) {
      if (isPicking(game)) {
        game.opened.push(choice);
        game.last = modify(game.sectors, game.recipes[choice]!, better * random.nextInRange(4, 8));
        return;
      }
      game.wasSpin = true;
      game.last = turnWheel(game, random);
    },
    prize: ({ spinsLeft, total }) => (spinsLeft === 0 ? { bets: total } : undefined),
    tell(game, bet, choice) {
      const told = tellCardWheel({ ...game, cards: game.recipes, picks }, bet, choice);
      const isOver = game.spinsLeft === 0;
      const others = isOver ? freshSectors(deluxe).map((sector) => ({ ...sector, isOpened: sector.kind === 'MULTIPLIER' })) : [];
      return { ...told, info: { ...told.info, deluxe: others } };
    },
  });

export const pizzaCards = rules(['PizzaCards', 'PizzaCards_mfe', ...ticketTypes, WITH_INFO_DELUXE_TYPE], 1);
export const deluxePizzaCards = rules([DELUXE_TYPE], deluxe);

/** Whoever has played to the end may go on with a better pizza. */
sells('CARD_PICK_SHOW_EXTRA_PICK', (player) =>
  heldBonusGames(player, WITH_INFO_DELUXE_TYPE)
    .filter(({ game }) => pizzaCards.prize(game as Kitchen))
    .slice(0, 1)
    .map(({ bet }) => ({ cost: 2.99, items: [item(SkuId.MFE_BONUS_GAME, { gameType: DELUXE_TYPE, bet })] })),
);

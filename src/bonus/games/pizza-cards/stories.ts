import { Random } from '../../../runtime/random.ts';
import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../held.stand-in.ts';
import { pizzaCards } from './stand-in.ts';
import { WITH_INFO_DELUXE_TYPE } from './types.ts';

const cooked = (spinsLeft: number) => {
  const random = new Random(4);
  const game = pizzaCards.begin(random);
  for (const card of [1, 4, 6]) pizzaCards.play(game, card, random);
  return spinsLeft ? game : { ...game, spinsLeft, total: 5, wasSpin: true };
};

export default stories(
  {},
  {
    'a pizza and its recipes': { ...playsHeld('PizzaCards'), taps: ['btn_start', 'item_2'], sees: 'item_1' },
    'the pizza spins': { ...playsHeld('PizzaCards', cooked(1)), sees: 'btn_spin' },
    'a pizza deluxe on offer': { ...playsHeld(WITH_INFO_DELUXE_TYPE, cooked(0)), taps: ['btn_backToGame'], sees: 'btn_buyDeluxe' },
  },
);

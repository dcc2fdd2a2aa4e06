/*
 * Opens machine 698 with four loaded carts, and taps spin with a forced win.
 */
import { stories } from '../../../stand-in/story.ts';
import { cartsOf } from './stand-in.ts';

export default stories(
  { machine: 698, given: (player) => (cartsOf(player).carts = [1, 0, 3, 2, 1]), sees: 'cartContent' },
  { rolling: { forces: ['win'], taps: ['spinBtn'] } },
);

/*
 * Shows a set with two of its four symbols found, and the panel's tip.
 */
import { stories } from '../../../stand-in/story.ts';
import { collectionsOf } from './stand-in.ts';

export default stories(
  { machine: 698, sees: 'itemSymbol' },
  { half: { given: (player) => (collectionsOf(player).found = [2, 6]), taps: ['collectionsBtn'], sees: 'tooltipText' } },
);

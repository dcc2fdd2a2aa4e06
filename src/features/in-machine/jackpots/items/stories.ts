import { stories } from '../../../../stand-in/story.ts';
import { findRegalia } from './stand-in.ts';

const machine = 7;

export default stories(
  { machine, opens: () => {}, sees: 'shelves', isInRoom: true },
  {
    begun: (player) => (findRegalia(player, machine, 0, 2), findRegalia(player, machine, 1, 3)),
    found: { happens: (player) => findRegalia(player, machine, 2) },
    full: { given: (player) => findRegalia(player, machine, 0, 2), happens: (player) => findRegalia(player, machine, 0) },
  },
);

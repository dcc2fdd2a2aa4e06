import { stories } from '../../../../stand-in/story.ts';
import { openVault } from './stand-in.ts';

const machine = 11;

export default stories(
  { machine, opens: () => {}, sees: 'door', isInRoom: true },
  {
    closed: {},
    won: { happens: (player) => openVault(player, machine, 'MAJOR', 10_000), sees: 'wonTxt' },
    inTheDrawer: { machine: 396, unfolds: ['guestsBtn'] },
  },
);

import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../../games/held.stand-in.ts';

export default stories(
  {},
  {
    'panda against tiger': {
      ...playsHeld('LanternBattle', { board: [1, 0, 2, 1, 2, 0, 1, 2, 0, 1, 2, 0], picked: [0, 2, 8, 4] }),
      taps: ['item_3'],
      sees: 'item_1',
    },
    monsters: {
      ...playsHeld('MonsterRing', { progress: [1, 3, 5, 2], chosen: [1], wasByChance: false, isOver: false }),
      sees: 'btn_chance',
    },
    'monsters, the question': {
      ...playsHeld('MonsterRing', { progress: [1, 3, 5, 2], chosen: [], wasByChance: false, isOver: false }),
      taps: ['monster_2'],
      sees: 'confirm_2',
    },
    'monsters, before the show': {
      ...playsHeld('MonsterRing', { progress: [1, 4, 5, 2], chosen: [1, 2], wasByChance: false, isOver: false }),
      taps: ['btn_start_feature'],
      sees: 'confirm_4',
    },
  },
);

import { stories } from '../../../stand-in/story.ts';
import { betIndexMissionOf } from '../../events/time-challenges/stand-in.ts';
import { openArena } from './arena.ts';

export default stories(
  { given: (player) => (betIndexMissionOf(player).progress = 13) },
  {
    arena: { opens: openArena, sees: 'missionTxt', closes: ['closeBtn'] },
    indicator: { machine: 11, taps: ['moreBtn'], sees: 'betIndexTxt' },
  },
);

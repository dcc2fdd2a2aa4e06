import { stories } from '../../stand-in/story.ts';

export default stories(
  { machine: 581, taps: ['spinBtn'], mustBePlayed: true },
  { 'third strike': { forces: ['lastStrike'], sees: 'btn_remove_strike' }, 'all answers': { forces: ['survey'], sees: 'btn_start' } },
);

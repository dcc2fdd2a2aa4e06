import { stories } from '../../stand-in/story.ts';

export default stories({ machine: 591, mustBePlayed: true }, { 'how many reels': { sees: 'btn_0' } });

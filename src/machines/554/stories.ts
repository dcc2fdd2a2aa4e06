import { stories } from '../../stand-in/story.ts';

export default stories({ machine: 554, forces: ['choice_1'], taps: ['spinBtn'], sees: 'item_0', mustBePlayed: true }, { saucers: {} });

import { stories } from '../../stand-in/story.ts';

export default stories({ machine: 650 }, { islands: { sees: 'item_0', mustBePlayed: true } });

import { stories } from '../../../stand-in/story.ts';

export default stories({ machine: 7 }, { widget: {} });

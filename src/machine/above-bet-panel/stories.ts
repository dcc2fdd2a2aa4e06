import { stories } from '../../stand-in/story.ts';

export default stories({ machine: 585 }, { open: { taps: ['activeArrowBtn'], sees: 'arrowDown' } });

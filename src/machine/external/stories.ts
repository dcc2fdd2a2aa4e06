import { stories } from '../../stand-in/story.ts';

/** Lantern Lagoon, whose makers are somebody else. */
export default stories({ machine: 690 }, { spinning: { taps: ['spinBtn'] }, payTable: { taps: ['//panel/infoBtn'] } });

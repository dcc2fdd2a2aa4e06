/*
 * Opens the tutorial's explanation in machine 11, with a hint story that closes it by two ids.
 */
import { stories } from '../../../stand-in/story.ts';
import { explainQuickSpins } from './index.ts';

export default stories({ machine: 11, opens: explainQuickSpins }, { hint: { closes: ['spinBtn', 'back'] } });

import { stories } from '../../../stand-in/story.ts';
import { showHint } from './index.ts';

export default stories({ machine: 11, opens: (host) => showHint(host, 500_000) }, { hint: {} });

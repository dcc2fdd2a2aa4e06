import { stories } from '../../../stand-in/story.ts';
import { IdfaInstructionsPopup } from './index.ts';

export default stories({ opens: (host) => host.show(IdfaInstructionsPopup) }, { instructions: {} });

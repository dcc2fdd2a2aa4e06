import { IdfaInstructionsPopup } from './index.ts';
import { stories } from '../../../stand-in/story.ts';

export default stories({ opens: (host) => host.show(IdfaInstructionsPopup) }, { instructions: {} });

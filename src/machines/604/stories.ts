import { stories } from '../../stand-in/story.ts';

export default stories({ machine: 604 }, { map: { taps: ['btn_map'], sees: 'train_anim', closes: ['btn_backToGame'] } });

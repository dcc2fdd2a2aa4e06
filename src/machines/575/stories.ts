import { stories } from '../../stand-in/story.ts';

export default stories({ machine: 575, mustBePlayed: true }, { frames: { taps: ['btn_betMode'], sees: 'btn_0' } });

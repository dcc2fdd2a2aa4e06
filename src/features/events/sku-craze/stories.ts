import { stories } from '../../../stand-in/story.ts';
import { showWelcome } from './welcome.ts';

const machine = 573;

export default stories(
  { machine },
  {
    welcome: { opens: (host) => showWelcome(host, 'sku_craze_letters'), sees: 'welcomeTxt' },
    chance: { taps: ['spinBtn'], sees: 'probability' },
    info: { taps: ['spinBtn', 'skuCrazeInfoBtn'], sees: 'screenHolder' },
  },
);

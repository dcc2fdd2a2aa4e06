import { feature } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import { Loyalty } from './api.ts';
import { openPage, rewardsIcon } from './programme.ts';

export default feature({ always: [answer(Loyalty, { openPage, rewardsIcon })] });

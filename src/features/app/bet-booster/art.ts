import { art, icon } from '../../../../assets/package.ts';

export default art('BetBooster', { pictures: { pepper: icon('hot-pepper', 256), fire: icon('fire', 128) } });

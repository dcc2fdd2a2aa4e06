import { art, icon } from '../../../../assets/package.ts';

export default art('MegaWin', { pictures: { trophy: icon('trophy', 256), fireworks: icon('fireworks', 200) } });

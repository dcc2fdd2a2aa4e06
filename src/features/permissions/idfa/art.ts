import { art, icon } from '../../../../assets/package.ts';

export default art('Idfa', { pictures: { compass: icon('compass', 290) } });

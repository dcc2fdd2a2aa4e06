import { art, icon } from '../../../../assets/package.ts';

export default art('WatermarksBar', { pictures: { mark: icon('four-leaf-clover', 190) } });

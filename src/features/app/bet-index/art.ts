import { art, icon } from '../../../../assets/package.ts';

export default art('betIndex', { pictures: { rocket: icon('rocket', 220), chart: icon('chart-increasing', 96) } });

import { art, icon } from '../../../../assets/package.ts';

export default art('Scoreboard', { pictures: { trophy: icon('trophy', 84) } });

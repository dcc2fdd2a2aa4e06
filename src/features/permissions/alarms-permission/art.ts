import { art, icon } from '../../../../assets/package.ts';

export default art('AlarmsPermission', { pictures: { clock: icon('alarm-clock', 300) } });

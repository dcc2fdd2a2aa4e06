import { art, icon } from '../../../../assets/package.ts';

export default art('PushNotifications', { pictures: { bell: icon('bell', 290) } });

import { stories } from '../../../stand-in/story.ts';
import { AlarmsPermissionPopup } from './index.ts';

export default stories({ opens: (host) => host.show(AlarmsPermissionPopup) }, { asked: {} });

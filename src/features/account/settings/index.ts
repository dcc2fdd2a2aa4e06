import { feature } from '../../../framework/feature.ts';
import { menuItem } from '../../../lobby/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Settings } from './api.ts';
import { SettingsPopup } from './popup.ts';
import { answerClientLogs } from './send-logs.ts';
import { obeyVibrationSetting } from './vibration.ts';

const openSettings = async (host: Host) => void (await host.show(SettingsPopup));

export default feature({
  always: [
    answer(Settings, { open: openSettings }),
    answerClientLogs,
    obeyVibrationSetting,
    (host) => menuItem(host, { id: 'settings', icon: 'settings', caption: 'settings_title', open: openSettings }),
  ],
});

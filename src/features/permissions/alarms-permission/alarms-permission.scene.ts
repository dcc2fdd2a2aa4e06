import { container, forever, repeat, scene, sprite, to, wait } from '../../../engine/scenes/source.ts';
import { appeal } from '../../../framework/look/appeal.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { themes } from '../../../framework/look/theme.ts';

const ring = forever(repeat(5, to({ angle: 7 }, 50, 'linear'), to({ angle: -7 }, 50, 'linear')), to({ angle: 0 }, 80), wait(1800));
const hero = container(
  {},
  sprite('AlarmsPermission/clock', { size: [284, 284], x: 8, y: -16, upright: { x: 0 }, states: { ring }, state: 'ring' }),
  sprite('ui/gift', { at: 'bottom right', x: -6, size: [130, 130], angle: 10 }),
);

export default scene(
  'AlarmsPermission/sceneAlarmsPermission@.object',
  appeal(
    { theme: themes.night, hero, title: ['alarms_first', 'alarms_second'], body: 'alarms_body' },
    captionButton('allowBtn', 'alarms_allow', { icon: 'bell', size: [420, 80] }),
    captionButton('laterBtn', 'alarms_later', { colour: 'blue', size: [260, 72] }),
  ),
);

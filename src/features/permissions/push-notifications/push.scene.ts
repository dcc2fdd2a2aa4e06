import { container, forever, repeat, scene, sprite, to, wait } from '../../../engine/scenes/source.ts';
import { appeal } from '../../../framework/look/appeal.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { type Theme, themes } from '../../../framework/look/theme.ts';

const swing = forever(repeat(3, to({ angle: 12 }, 130), to({ angle: -12 }, 130)), to({ angle: 0 }, 200), wait(1600));
const bell = (beside: string) =>
  container(
    {},
    sprite('PushNotifications/bell', {
      size: [268, 268],
      x: 10,
      y: -16,
      upright: { x: 0 },
      pivot: 'top',
      states: { swing },
      state: 'swing',
    }),
    sprite(beside, { at: 'bottom right', size: [130, 130], angle: 10 }),
  );

const asking = (name: string, theme: Theme, beside: string) =>
  appeal(
    { theme, hero: bell(beside), title: [`push_${name}_first`, `push_${name}_second`], body: `push_${name}_body` },
    captionButton('allowBtn', `push_${name}_allow`, { icon: 'bell', size: [420, 80] }),
    captionButton('laterBtn', 'push_later', { colour: 'blue', size: [260, 72] }),
  );

export default [
  scene('PushNotifications/sceneAllowNotifications@.object', asking('invite', themes.ocean, 'ui/gift')),
  scene('PushNotifications/sceneNotificationPermission@.object', asking('permission', themes.royal, 'ui/lock')),
];

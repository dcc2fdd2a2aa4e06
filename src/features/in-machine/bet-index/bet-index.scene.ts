import { column, container, full, holder, list, looks, row, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { arena } from '../../../framework/look/arena.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { progressBar } from '../../../framework/look/parts.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { theme } from './theme.ts';

const popup = arena(
  {
    theme,
    title: 'betIndex_title',
    hero: 'betIndex/WidgetCustomView/rocket',
    side: [
      well({ at: 'top', size: ['100%', 126] }, row({ id: 'rewards', gap: 18, fit: 0.9 })),
      captionButton('playBtn', 'betIndex_play', { at: 'bottom', size: [270, 80] }),
    ],
  },
  column(
    { size: full, gap: 12, upright: { gap: 24 } },
    text('', 'body', { id: 'missionTxt', size: ['94%', 92], wrap: true, fontSize: 31 }),
    progressBar('missionProgress', {
      size: ['90%', 50],
      colour: 'gold',
      caption: text('', 'label', { id: 'missionProgressTxt', fontSize: 29 }),
    }),
    text('betIndex_machines', 'caption', { size: ['94%', 28], fontSize: 25 }),
    list('machines', { size: ['100%', '100%'], flow: 'right', gap: 12, centersFew: true, upright: { flow: 'down', columns: 3 } }),
  ),
);

const indicator = container(
  { size: [310, 58], narrow: { size: [228, 58] } },
  looks({ id: 'betIndexIndicator' }, { counts: card(golden), tooLow: card(theme) }),
  sprite('betIndex/MachineBottomBarIndicator/chart', { at: 'left', x: 8, size: [46, 46] }),
  text('', 'label-small', { id: 'betIndexTxt', size: full, margin: [60, 4, 12, 6], fontSize: 25, wrap: true }),
);

export default [
  scene('betIndex/MissionPopup/sceneArena@.object', popup),
  scene(
    'betIndex/MissionPopup/sceneMachine.object',
    container({ size: [168, 246], upright: { size: [196, 280] } }, holder('machineIcon', { size: [168, 234], upright: { scale: 1.16 } })),
  ),
  scene('betIndex/MachineBottomBarIndicator/sceneIndicator.object', indicator),
];

import { column, container, full, holder, looks, row, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { arena } from '../../../framework/look/arena.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { progressBar } from '../../../framework/look/parts.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { theme } from './theme.ts';

const popup = arena(
  { theme, title: 'betIndex_title', hero: 'betIndex/WidgetCustomView/rocket' },
  column(
    { size: ['100%', 'own'], y: 14, gap: 8, upright: { gap: 16 } },
    text('', 'body', { id: 'missionTxt', size: ['94%', 72], wrap: true, fontSize: 28 }),
    progressBar('missionProgress', {
      size: ['90%', 46],
      colour: 'gold',
      caption: text('', 'label', { id: 'missionProgressTxt', fontSize: 26 }),
    }),
    well({ size: ['94%', 132], upright: { size: ['94%', 160] } }, row({ id: 'rewards', gap: 18, fit: 0.9 })),
    text('betIndex_machines', 'caption', { size: ['94%', 24] }),
    holder('machines', { size: ['own', 'own'], flow: 'down', columns: 4, gap: 8, fit: 1, upright: { columns: 2 } }),
    captionButton('playBtn', 'betIndex_play', { size: [260, 80] }),
  ),
);

const indicator = container(
  { size: [180, 52] },
  looks({ id: 'betIndexIndicator' }, { counts: card(golden), tooLow: card(theme) }),
  sprite('betIndex/MachineBottomBarIndicator/chart', { at: 'left', x: 6, size: [42, 42] }),
  text('', 'label-small', { id: 'betIndexTxt', size: full, margin: [52, 4, 8, 6], fontSize: 22, wrap: true }),
);

export default [
  scene('betIndex/MissionPopup/sceneArena@.object', popup),
  scene(
    'betIndex/MissionPopup/sceneMachine.object',
    container(
      { size: [182, 42], upright: { size: [270, 48] } },
      card(theme),
      text('', 'label-small', { id: 'machineNameTxt', size: full, margin: [8, 2, 8, 4], fontSize: 26 }),
    ),
  ),
  scene('betIndex/MachineBottomBarIndicator/sceneIndicator.object', indicator),
];

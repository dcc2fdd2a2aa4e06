import { appeal } from '../../../framework/look/appeal.ts';
import { button, container, full, holder, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { themes } from '../../../framework/look/theme.ts';

export default [
  scene(
    'InApps/sceneInAppPopup@.object',
    appeal(
      { theme: themes.candy, hero: holder('heroPicture', { size: [300, 300] }), title: ['', ''], body: '' },
      holder('coinsHolder', { size: [380, 60] }),
      captionButton('actionBtn', '', { textId: 'actionTxt', size: [360, 84] }),
    ),
  ),
  scene(
    'InApps/sceneInAppImage@.object',
    container(
      { size: [960, 600], fit: 0.92 },
      button('actionBtn', { size: full }, holder('image')),
      roundButton('closeBtn', 'close', { colour: 'red', at: 'top right', x: 16, y: -16, size: 62 }),
    ),
  ),
  scene(
    'Popups/LobbyPopups/sceneInAppCoinsField@.object',
    container(
      { size: [360, 52] },
      sprite('ui/field', { size: full }),
      sprite('ui/coin', { id: 'coinsImg', at: 'left', x: -12, size: [60, 60] }),
      text('', 'amount', { id: 'coinsTxt', size: full, margin: [54, 2, 18, 4], fontSize: 38 }),
    ),
  ),
];

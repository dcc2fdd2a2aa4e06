import { column, type Look, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { halo } from '../../../framework/look/parts.ts';
import { present } from '../../../framework/look/popups.ts';
import { well } from '../../../framework/look/theme.ts';

const side = (caption: string, id: string, picture: string, look: Look) =>
  well(
    { size: [300, 220], y: 92, ...look },
    halo(240, '#ffe46a', { y: -10, alpha: id === 'newTxt' ? 0.8 : 0.2 }),
    column(
      { size: ['92%', 'own'] },
      text(caption, 'label', { size: ['100%', 36], fontSize: 26 }),
      sprite(picture, { size: [150, 116] }),
      text('', 'amount', { id, size: ['100%', 48], fontSize: 38 }),
    ),
  );

export default scene(
  'CoinsReset/sceneConversion@.object',
  present(
    { size: [700, 560], title: 'coinsReset_title', ground: 'purple' },
    text('coinsReset_text', 'body', { at: 'top', size: ['100%', 80], wrap: true, fontSize: 26 }),
    side('coinsReset_before', 'oldTxt', 'ui/coins-4', { at: 'top left' }),
    side('coinsReset_now', 'newTxt', 'ui/coins-5', { at: 'top right' }),
    text('', 'amount', { id: 'extraTxt', at: 'top', y: 322, size: ['100%', 52], fontSize: 36 }),
    captionButton('okBtn', 'unlock_great', { at: 'bottom', size: [300, 84] }),
  ),
);

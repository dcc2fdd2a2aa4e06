import { holder, full, scene, sprite, text } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { glint, halo } from '../../framework/look/parts.ts';
import { present } from '../../framework/look/popups.ts';

export default scene(
  'UnlockFeature/sceneUnlockFeature@.object',
  present(
    { size: [600, 480], title: 'unlock_title', ground: 'pink' },
    halo(380, '#fff3b0', { at: 'top', y: -80 }),
    holder('featureHolder', { at: 'top', y: 8, size: [200, 200] }, sprite('ui/gift', { size: full })),
    glint(80, { at: 'top', x: 90, y: 8 }, 2400),
    text('', 'amount', { id: 'featureTxt', at: 'top', y: 216, size: ['100%', 64], fontSize: 54 }),
    text('', 'body', { id: 'levelTxt', at: 'top', y: 286, size: ['100%', 40], fontSize: 26 }),
    captionButton('okBtn', 'unlock_great', { at: 'bottom', y: 60, size: [300, 88] }),
  ),
);

import { full, holder, scene } from '../../engine/scenes/source.ts';
import { appeal } from '../../framework/look/appeal.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { themes } from '../../framework/look/theme.ts';

export default scene(
  'FeaturePromo/scenePromo@.object',
  appeal(
    { theme: { ...themes.jungle, light: '#1fb48c' }, hero: holder('promoPicture', { size: full }), title: ['', ''], body: '' },
    captionButton('goBtn', 'promo_go', { size: [340, 92] }),
  ),
);

import { scene, sprite } from '../../../engine/scenes/source.ts';
import { appeal } from '../../../framework/look/appeal.ts';
import { captionButton, linkButton } from '../../../framework/look/buttons.ts';
import { themes } from '../../../framework/look/theme.ts';

export default scene(
  'Idfa/sceneIdfaInstructions@.object',
  appeal(
    {
      theme: themes.royal,
      hero: sprite('Idfa/compass', { size: [268, 268], x: 12, upright: { x: 0 } }),
      title: ['idfa_first', 'idfa_second'],
      body: 'idfa_body',
    },
    captionButton('settingsBtn', 'idfa_settings', { icon: 'settings', size: [420, 80] }),
    linkButton('privacyBtn', 'idfa_privacy', 300),
  ),
);

import { container, row, scene, sprite } from '../../../engine/scenes/source.ts';
import { appeal } from '../../../framework/look/appeal.ts';
import { captionButton, linkButton } from '../../../framework/look/buttons.ts';
import { glint } from '../../../framework/look/parts.ts';
import { themes } from '../../../framework/look/theme.ts';

const hero = container(
  {},
  sprite('EmailConsent/letter', { size: [300, 300], y: -24, angle: -10 }),
  sprite('ui/coins-3', { at: 'bottom', x: 56, size: [190, 150] }),
  glint(76, { x: 116, y: -124 }, 2800),
);

export default scene(
  'EmailConsent/sceneEmailConsent@.object',
  appeal(
    { theme: themes.candy, hero, title: ['email_consent_first', 'email_consent_second'], body: 'email_consent_body' },
    row(
      { gap: 16, size: ['own', 84] },
      captionButton('noBtn', 'email_consent_no', { colour: 'blue', size: [170, 76] }),
      captionButton('yesBtn', 'email_consent_yes', { size: [250, 76] }),
    ),
    linkButton('privacyBtn', 'email_consent_privacy', 320),
  ),
);

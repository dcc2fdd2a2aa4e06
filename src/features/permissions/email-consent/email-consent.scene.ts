import { container, field, full, row, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { appeal } from '../../../framework/look/appeal.ts';
import { captionButton, linkButton } from '../../../framework/look/buttons.ts';
import { floating, glint } from '../../../framework/look/parts.ts';
import { tool } from '../../../framework/look/popups.ts';
import { themes } from '../../../framework/look/theme.ts';

const hero = container(
  {},
  sprite('EmailConsent/letter', { size: [330, 330], y: -40, angle: -10 }),
  sprite('ui/coins-3', { at: 'bottom', y: 30, size: [290, 230] }), // the letter stands in them
  glint(84, { x: 136, y: -150 }, 2800),
);

const consent = scene(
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

const reminder = scene(
  'EmailConsent/sceneEmailReminder@.object',
  tool(
    { id: 'emailReminder', size: [680, 500], title: 'email_reminder_title', icon: 'mail', close: 'closeBtn' },
    sprite('EmailConsent/letter', { at: 'top left', x: 4, y: -4, size: [150, 150], angle: -8, ...floating(4) }),
    text('email_reminder_body', 'body', { id: 'bodyTxt', at: 'top right', size: [440, 142], wrap: true, align: 'left', fontSize: 23 }),
    container(
      { at: 'top', y: 158, size: [540, 72] },
      sprite('ui/field', { size: full }),
      field('emailField', 'label', { margin: [28, 8, 28, 10], maxLength: 120, type: 'email', align: 'middle' }),
    ),
    text('', 'small', { id: 'ruleTxt', at: 'top', y: 236, size: [560, 30], tint: '#ffd23c' }),
    captionButton('confirmBtn', 'email_reminder_confirm', { at: 'bottom', size: [300, 76] }),
  ),
);

export default [consent, reminder];

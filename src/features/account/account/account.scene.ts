import { column, container, full, looks, row, scene, type SourceNode, sprite, text } from '../../../engine/scenes/source.ts';
import { appeal } from '../../../framework/look/appeal.ts';
import { type ButtonColour, captionButton, linkButton } from '../../../framework/look/buttons.ts';
import { loginButtons } from '../../../framework/look/logins.ts';
import { field, floating, glint, halo, withIcon } from '../../../framework/look/parts.ts';
import { message, tool } from '../../../framework/look/popups.ts';
import { card, type Theme, themes, well } from '../../../framework/look/theme.ts';

/** The owl with something under its wing, in a box of 360 × 360. */
const owlWith = (thing: string, size: number, angle: number): SourceNode =>
  container(
    {},
    sprite('Account/owl', { size: [320, 301] }),
    sprite(thing, { size: [size, size], at: 'bottom right', x: 4, y: -14, angle }),
    glint(70, { at: 'right', x: -6, y: 20 }, 2600),
  );

const account = scene(
  'Account/sceneAccount@.object',
  tool(
    { size: [840, 530], title: 'account_title', icon: 'person', close: 'closeBtn', upright: { size: [660, 860] } },
    container(
      { at: 'top left', size: [290, 330], upright: { at: 'top' } },
      halo(400, '#c8fff4', { y: -24, alpha: 0.45 }),
      looks(
        { id: 'safety', size: [360, 360], scale: 0.78, y: -26 },
        { unsafe: owlWith('Account/key', 130, 20), safe: owlWith('ui/shield', 150, 8) },
      ),
      field({ at: 'bottom', size: [250, 44] }, text('', 'caption', { id: 'idTxt', size: full, margin: [12, 2, 12, 4] })),
    ),
    well(
      { at: 'top right', size: [476, 330], upright: { at: 'top', y: 344, size: [520, 330] } },
      column(
        { gap: 10, size: ['own', 'own'] },
        text('', 'body', { id: 'statusTxt', wrap: true, size: [430, 112], align: 'middle', fontSize: 23 }),
        loginButtons(420),
      ),
    ),
    row(
      { at: 'bottom', y: -4, gap: 8, size: ['own', 48], upright: { scale: 0.95 } },
      linkButton('supportBtn', 'account_support', 150),
      linkButton('termsBtn', 'account_terms', 230),
      linkButton('verifyBtn', 'account_verify', 230),
    ),
  ),
);

const reminder = scene(
  'Account/sceneReminder@.object',
  appeal(
    {
      theme: themes.ocean,
      hero: looks({ id: 'mascot' }, { Phone: owlWith('Account/phone', 180, 14), Gift: owlWith('ui/gift', 160, 10) }),
      title: ['', ''],
      body: 'account_reminder_body',
    },
    loginButtons(420),
  ),
);

const game = (id: string, theme: Theme, picture: string, colour: ButtonColour): SourceNode =>
  card(
    theme,
    { size: [330, 330], edge: 'gold' },
    halo(260, theme.glow, { at: 'top', y: -50, alpha: 0.45 }),
    container({ at: 'top', y: -22, size: [116, 116] }, sprite(picture, { size: full, ...floating(4) })),
    column(
      { at: 'bottom', y: -18, gap: 6, size: ['own', 'own'] },
      text(`account_${id}`, 'caption', { id: `${id}NameTxt`, size: [290, 28], fontSize: 22 }),
      text('', 'label', { id: `${id}LevelTxt`, size: [290, 42], fontSize: 36 }),
      field({ size: [284, 50] }, withIcon('ui/coin', 36, text('', 'number', { id: `${id}CoinsTxt`, size: [216, 40], fontSize: 28 }))),
      captionButton(`${id}Btn`, `account_${id}_button`, { colour, size: [270, 76] }),
    ),
  );

const conflict = scene(
  'Account/sceneConflict@.object',
  message(
    { size: [800, 560], title: 'account_conflict_title', close: 'closeBtn', upright: { size: [700, 1060] } },
    text('', 'body', { id: 'bodyTxt', wrap: true, at: 'top', size: ['100%', 104], align: 'middle', fontSize: 23 }),
    row(
      { at: 'bottom', y: -4, gap: 32, size: ['own', 'own'], upright: { flow: 'down', y: -28, gap: 36, scale: 1.14 } },
      game('mine', themes.candy, 'Account/phone', 'blue'),
      game('other', themes.ocean, 'Account/cloud', 'green'),
    ),
  ),
);

export default [account, reminder, conflict];

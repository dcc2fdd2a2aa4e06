/*
 * Lays out the settings popup, the about popup, the popup on removing games, and two parts that
 * are scenes of their own: a settings row and a login card. The settings popup holds an empty list
 * and an empty holder whose sizes fit those parts, so a change of size on one side needs the same
 * on the other. Rows and card carry every control they may need, and named states pick which ones
 * show. Code reaches the nodes by id, and texts given without a key are left for it to fill.
 */
import {
  button,
  column,
  container,
  full,
  holder,
  list,
  looks,
  row,
  scene,
  scrollBar,
  sprite,
  text,
} from '../../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { showingOnly, tip } from '../../../framework/look/controls.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { tool } from '../../../framework/look/popups.ts';
import { card, golden, themes, well } from '../../../framework/look/theme.ts';
import { portrait } from '../../../framework/look/tiles.ts';

/**
 * The button measures 116 by 72 around a picture of 104 by 46, so a tap just beside the toggle
 * still counts. The knob changes sides between the two looks, and the caption moves 19 the other
 * way to stay clear of it. Each look has its own text node, hence the two different ids.
 */
const checkBox = button(
  'CheckBoxDefault',
  { at: 'right', x: -8, size: [116, 72] },
  looks(
    { id: 'checkBoxStates', size: [104, 46] },
    {
      off: container(
        {},
        sprite('ui/toggle-off', { size: full }),
        sprite('ui/knob', { at: 'left', size: [42, 42], margin: 2 }),
        text('settings_off', 'caption', { id: 'checkBoxDefaultBtnNameOff', x: 19 }),
      ),
      on: container(
        {},
        sprite('ui/toggle-on', { size: full }),
        sprite('ui/knob', { at: 'right', size: [42, 42], margin: 2 }),
        text('settings_on', 'caption', { id: 'checkBoxDefaultBtnName', x: -19 }),
      ),
    },
  ),
);
/**
 * Shared by the two caption buttons of a row. They may lie on the same spot because no layout
 * lists both. The const assertion keeps the literal types when this is spread into options.
 */
const rowButton = { colour: 'blue', at: 'right', x: -12, size: [104, 54], fontSize: 21 } as const;

/**
 * The value of "by" goes into three names: Email gives the button InviteEmailBtn, the text node
 * inviteEmailBtnBtnName and the text key settings_by_Email. Renaming a value therefore renames
 * nodes and needs a matching key.
 */
const inviteButton = (by: 'Email' | 'Text' | 'Whatsapp', icon: string, colour: 'blue' | 'green') =>
  roundButton(
    `Invite${by}Btn`,
    icon,
    { colour, size: 54 },
    text(`settings_by_${by}`, 'label-small', {
      id: `invite${by}BtnBtnName`,
      at: 'bottom',
      y: 9,
      size: [62, 20],
      fontSize: 19,
      upright: { size: [88, 24] },
    }),
  );

/**
 * One scene serves every kind of row. A row's layout, such as DefaultCheckbox for vibration, names
 * a state of typesOfButtons, and the state lists the ids to show; a new control has to be entered
 * there too. In the wide form the texts span 76 to 226 and the checkbox starts at 356 - 8 - 116 =
 * 232, so only 6 units are free between them. TailoredAds swaps the two lines for a single
 * wrapping text, and its info button, 56 wide from x 10, takes the place of the round icon at 12
 * to 64.
 */
const item = well(
  { size: [356, 76], upright: { size: [540, 76] } },
  container(
    { at: 'left', x: 12, size: [52, 52] },
    sprite('ui/round-purple', { size: full }),
    sprite('ui/icon-settings', { id: 'settingIcon', size: [28, 28] }),
  ),
  container(
    {
      id: 'typesOfButtons',
      states: showingOnly({
        DefaultCheckbox: ['texts', 'CheckBoxDefault'],
        TailoredAds: ['settingFieldAdsTxt', 'tailoredAdsInfo', 'CheckBoxDefault'],
        RemoveGamesBtn: ['texts', 'RemoveGamesInfoBtn'],
        Widget: ['texts', 'addBtn'],
        InviteFriendBtn: ['texts', 'inviteButtons'],
      }),
    },
    column(
      { id: 'texts', at: 'left', x: 76, size: [150, 'own'], upright: { size: [280, 'own'] } },
      text('', 'caption', { id: 'settingFieldTxt', size: ['100%', 28], align: 'left' }),
      text('', 'small', { id: 'settingNoteTxt', size: ['100%', 22], align: 'left' }),
    ),
    text('', 'caption', { id: 'settingFieldAdsTxt', at: 'left', x: 76, size: [150, 56], align: 'left', wrap: true }),
    roundButton(
      'tailoredAdsInfo',
      'info',
      { colour: 'blue', at: 'left', x: 10, size: 56 },
      tip(
        { ...themes.night, light: '#2e2078', dark: '#241660' },
        { id: 'TailoredAdsTooltip', width: 350, hidden: true },
        text('', 'body', { id: 'tailoredAdsTxt', size: ['100%', 'own'], wrap: true }),
      ),
    ),
    checkBox,
    captionButton('RemoveGamesInfoBtn', '', { ...rowButton, textId: 'BtnName' }),
    captionButton('addBtn', 'settings_add', rowButton),
    row(
      { id: 'inviteButtons', at: 'right', x: -8, gap: 4, size: ['own', 'own'], upright: { x: -24, gap: 36 } },
      inviteButton('Email', 'mail', 'blue'),
      inviteButton('Text', 'chat', 'blue'),
      inviteButton('Whatsapp', 'friends', 'green'),
    ),
  ),
);

/**
 * Used for the guest's title and the member's name alike. The portrait ends at 14 + 76 = 90, so x
 * 104 leaves a gap of 14.
 */
const headline = { at: 'left', x: 104, y: -16, size: [330, 36], fontSize: 28, align: 'left', upright: { size: [204, 36] } } as const;
/**
 * The second line under the headline. Upright it is narrower but 46 high instead of 26, which
 * gives the wrapped text room for two lines at size 19.
 */
const subline = {
  at: 'left',
  x: 104,
  y: 20,
  size: [330, 26],
  fontSize: 19,
  align: 'left',
  wrap: true,
  upright: { y: 23, size: [216, 46] },
} as const;
const wide = { size: [190, 68], fontSize: 28 } as const;

/**
 * Two states choose in turn: modeElement shows the guest or the member, and within the guest
 * statesConnectBtn chooses the ways to log in, with None for no button at all. At the holder's
 * width of 724, the widest choice takes 64 + 8 + 190 plus 14 at the edge, so it begins at 448,
 * while the texts end at 434.
 */
const login = card(
  golden,
  { id: 'modeElement', states: showingOnly({ ShowLogin: ['guest'], ShowLogout: ['member'] }) },
  portrait('avatar', 76, { at: 'left', x: 14 }),
  container(
    { id: 'guest' },
    text('settings_guest', 'label', headline),
    text('', 'caption-dark', { ...subline, id: 'guestTxt' }),
    row(
      {
        id: 'statesConnectBtn',
        at: 'right',
        x: -14,
        gap: 8,
        size: ['own', 'own'],
        states: showingOnly({
          Fb: ['facebookConnectBtn'],
          FbPlusApple: ['facebookConnectBtn', 'appleConnectBtn'],
          Platform: ['platformLoginBtn'],
          None: [],
        }),
      },
      roundButton('appleConnectBtn', 'person', { colour: 'red', size: 64 }),
      captionButton('facebookConnectBtn', 'settings_log_in', { ...wide, icon: 'friends' }),
      captionButton('platformLoginBtn', 'settings_log_in', wide),
    ),
  ),
  container(
    { id: 'member' },
    text('', 'label', { ...headline, id: 'nameTxt' }),
    text('', 'caption-dark', { ...subline, id: 'statusTxt' }),
    captionButton('signOutBtn', 'log_out', { ...wide, colour: 'blue', at: 'right', x: -14 }),
  ),
);

/**
 * A textId is needed only where code fills in the caption, as for siteTxt. Without one the spread
 * adds nothing, and the text node gets no id property.
 */
const link = (id: string, caption: string, width: number, textId?: string) =>
  button(id, { size: [width, 48] }, text(caption, 'caption', { ...(textId && { id: textId }), size: full, tint: '#ffe46a', fontSize: 19 }));

/**
 * The list's measures come from the rows: two columns take 2 * 356 + 10 = 722 of 724, and four
 * rows take 4 * 76 + 3 * 10 = 334 of 338. Upright, seven rows fill 7 * 76 + 6 * 10 = 592 exactly.
 * The scroll bar names the list by its id and repeats its y and both heights, so these have to
 * change together.
 */
const settings = tool(
  { size: [800, 646], upright: { size: [616, 944] }, title: 'settings_title', icon: 'settings', close: 'closeBtn' },
  list('placeItem', { at: 'top', y: 4, size: [724, 338], gap: 10, columns: 2, rowLength: 76, upright: { size: [540, 592], columns: 1 } }),
  container(
    { id: 'scrollBarContainer', at: 'top right', x: 6, y: 4, size: [8, 338], upright: { size: [8, 592] } },
    scrollBar('placeItem', 'ui/progress-gold', { id: 'scrollBar', track: 'ui/progress-track', size: full }),
  ),
  holder('loginHolder', { at: 'bottom', y: -62, size: [724, 100], upright: { y: -96, size: [540, 100] } }),
  text('', 'small', {
    id: 'playerTxt',
    at: 'bottom left',
    x: 16,
    y: -12,
    size: [320, 24],
    fontSize: 22,
    upright: { at: 'bottom', x: 0, y: -56 },
  }),
  row(
    { at: 'bottom right', size: ['own', 48], upright: { at: 'bottom' } },
    link('aboutBtn', 'about_link', 110),
    link('termsBtn', 'about_terms', 140),
    link('privacyBtn', 'about_privacy', 130),
  ),
);

/**
 * A name yields a button and a text: version gives versionBtn and versionTxt. The button makes the
 * fact tappable, which copying the user's number relies on.
 */
const fact = (name: string) =>
  button(
    `${name}Btn`,
    { size: [250, 52] },
    sprite('ui/field', { size: full, margin: 4 }),
    text('', 'caption', { id: `${name}Txt`, size: full, margin: [16, 0, 16, 0], fontSize: 20 }),
  );
/**
 * Both the buttons and the states below are built from this list, so their ids agree. States take
 * from the front: one extra button is extraBtn0, two are extraBtn0 and extraBtn1. A fourth id
 * would also need a state that shows it.
 */
const extras = ['extraBtn0', 'extraBtn1', 'extraBtn2'];

/**
 * The ids privacyBtn and termsBtn occur in the settings popup as well, so a search by id has to
 * know which popup it is in.
 */
const about = tool(
  { size: [640, 600], title: 'about_title', icon: 'info', close: 'closeBtn' },
  column(
    { size: ['100%', 'own'], gap: 12 },
    button('logoBtn', { size: [400, 150] }, halo(420, '#8ac8ff', { alpha: 0.4 }), sprite('Start/logo', { size: full })),
    row({ size: ['own', 'own'], gap: 12 }, fact('version'), fact('userId')),
    link('siteBtn', '', 400, 'siteTxt'),
    row(
      { size: ['own', 'own'] },
      link('privacyBtn', 'about_privacy', 160),
      link('termsBtn', 'about_terms', 160),
      link('rewardsTermsBtn', '', 220, 'rewardsTermsTxt'),
    ),
    column(
      {
        id: 'extraButtons',
        size: ['own', 'own'],
        gap: 12,
        states: showingOnly({ Default: [], OneExtraBtn: extras.slice(0, 1), TwoExtraBtn: extras.slice(0, 2), ThreeExtraBtn: extras }),
      },
      extras.map((id) => captionButton(id, '', { colour: 'blue', size: [380, 50], fontSize: 23 })),
    ),
  ),
  roundButton('adDebuggerBtn', 'bolt', { at: 'top right', size: 52 }),
);

const removeGames = tool(
  { size: [620, 420], title: 'settings_remove_games', icon: 'minus', close: 'closeBtn' },
  sprite('kit/pointer', { at: 'top left', x: 10, y: 30, size: [130, 130], stretch: 'fit', ...floating(6) }),
  text('settings_remove_games_how', 'body', { at: 'top right', y: 10, size: [390, 170], wrap: true, align: 'left', fontSize: 23 }),
  captionButton('okBtn', 'popups_btnName_Ok', { at: 'bottom', size: [240, 76] }),
);

export default [
  scene('Popups/CommonPopups/sceneSettings@.object', settings),
  scene('Popups/CommonPopups/sceneContainerTextFieldItem.object', item),
  scene('Popups/CommonPopups/sceneContainerLoginItem.object', login),
  scene('Popups/CommonPopups/sceneAbout@.object', about),
  scene('Popups/CommonPopups/sceneRemoveGameInfoPopup@.object', removeGames),
];

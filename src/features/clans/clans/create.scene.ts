/*
 * Lays out the popup in which a clan is founded or changed, as one tree that both of its scenes
 * share, and the small button for one crest in its list. Helper functions build the parts that
 * repeat, and four step pages lie in the container `createSteps`, whose state decides which of
 * them shows. Texts, pictures and states are left empty or at their start here; the views in
 * create.ts find these nodes by id and fill them. An id that changes here must therefore change
 * there too.
 */
import {
  button,
  type Child,
  column,
  container,
  field,
  full,
  holder,
  list,
  looks,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
} from '../../../engine/scenes/source.ts';
import { themedFrame } from '../../../framework/look/arena.ts';
import { captionButton, closeButton, mark, roundButton } from '../../../framework/look/buttons.ts';
import { showingOnly } from '../../../framework/look/controls.ts';
import { asTyped, floating, glint, halo, rays } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { tick } from '../../../framework/look/tiles.ts';
import { creationSettings } from './creation.ts';
import { clanTypes } from './server.ts';
import { banner, house } from './theme.ts';

/**
 * The fields stop the typing at these lengths, and create.ts writes the same settings into its
 * counters, such as "5/20".
 */
const { logoItemsPerRow, MAX_NAME_CHARACTERS_LIMIT: longestName, MAX_DESCRIPTION_CHARACTERS_LIMIT: longestText } = creationSettings;

/**
 * `typeButton` looks up its picture here by type, so a new entry in `clanTypes` needs one here as
 * well.
 */
const marks = { PUBLIC: 'friends', PRIVATE: 'mail', CLOSED: 'close' } as const;

const caption = (words: string): SourceNode => text(words, 'caption', { size: ['100%', 28], align: 'left' });

/** A field with how much of it is full, and a button that ends the typing where a keyboard covers the rest. */
const typed = (name: 'name' | 'description', height: number, look: { readonly maxLength: number; readonly wrap?: boolean }): Child =>
  container(
    { id: name === 'name' ? 'nameFieldZoom' : 'descriptionFieldContainer', size: ['100%', height] },
    sprite('ui/inset', { size: full }),
    field(`${name}Field`, 'body', { margin: [20, look.wrap ? 22 : 10, 92, 10], hint: `clans_create_${name}_hint`, ...look }),
    text('', 'caption', { id: `${name}CountTxt`, at: 'bottom right', x: -16, y: -12, size: [74, 26], align: 'right', fontSize: 18 }),
    roundButton(`${name}DoneBtn`, 'check', { colour: 'green', at: 'top right', x: 10, y: -10, size: 56 }),
  );

/**
 * The rule text keeps its 50 units while it is empty, so nothing moves when a refusal appears in
 * it. With the gaps the column is 28 + 84 + 28 + 190 + 50 + 4 × 8 = 412 high, and the wide layout
 * has 600 - 36 - 118 = 446 for a step.
 */
const profile = column(
  { id: 'stepPROFILE', at: 'top', size: ['100%', 'own'], gap: 8 },
  caption('clans_create_name'),
  typed('name', 84, { maxLength: longestName }),
  caption('clans_create_description'),
  typed('description', 190, { maxLength: longestText, wrap: true }),
  text('', 'caption', { id: 'createRuleTxt', size: ['100%', 50], wrap: true, tint: '#ffb0a8' }),
);

/**
 * Eight crests a row in the settings become 8 × 3 / 4 = 6 columns here, so 24 crests make four
 * rows of 96, which is 384 of the 408 units left under the caption. A setting that isn't a
 * multiple of four would give a fraction of a column.
 */
const logo = container(
  { id: 'stepLOGO' },
  container({ at: 'top', size: ['100%', 30] }, caption('clans_create_logo')),
  list('placeItem', {
    size: full,
    margin: [0, 38, 0, 0],
    columns: (logoItemsPerRow * 3) / 4,
    rowLength: 96, // and as much more as the room allows, so that all crests fill it
    growsFew: 2,
  }),
);

/**
 * The type goes into both ids: `PUBLIC` gives `typePUBLIC` for the touch and `lookPUBLIC` for the
 * state, and create.ts puts the same names together to light the chosen one.
 */
const typeButton = (type: (typeof clanTypes)[number]): SourceNode =>
  button(
    `type${type}`,
    { size: full },
    looks({ id: `look${type}` }, { off: card({ ...house, light: '#5a2cb4' }), on: card(golden, { edge: 'gold' }) }),
    mark(marks[type], 40, { at: 'top', y: 13 }),
    text(`clans_create_type_${type}`, 'label', { at: 'bottom', y: -13, size: ['90%', 34], fontSize: 24 }),
  );

/**
 * The closing button comes last and is as large as the card, so a touch anywhere on the tip closes
 * it.
 */
const tip = (id: string, closeId: string, words: string): SourceNode =>
  card(
    banner,
    { id, edge: 'gold', size: ['100%', 150], at: 'middle', hidden: true },
    text(words, 'body', { size: full, margin: 16, wrap: true }),
    button(closeId, { size: full }),
  );

/**
 * The tips follow the column, so that they lie over it when they open and take no room in it while
 * hidden.
 */
const settings = container(
  { id: 'stepSETTINGS' },
  column(
    { size: ['100%', 'own'], gap: 22 },
    row(
      { size: ['100%', 52], gap: 10 },
      caption('clans_create_type'),
      roundButton('crewTypeTooltipBtn', 'help', { colour: 'blue', size: 48 }),
    ),
    row({ size: ['100%', 106], gap: 12 }, clanTypes.map(typeButton)),
    row(
      { size: ['100%', 52], gap: 10 },
      caption('clans_create_tier'),
      roundButton('tierSelectTooltipBtn', 'help', { colour: 'blue', size: 48 }),
    ),
    well(
      { size: ['100%', 82] },
      roundButton('tierBackBtn', 'arrow-left', { colour: 'blue', at: 'left', x: 12, size: 60 }),
      row({ size: ['own', 70], gap: 10 }, holder('tierMedal', { size: [60, 60] }), text('', 'label', { id: 'tierTxt', fontSize: 27 })),
      roundButton('tierNextBtn', 'arrow-right', { colour: 'blue', at: 'right', x: -12, size: 60 }),
    ),
  ),
  tip('crewTypeTooltip', 'closeCrewTypeTooltipBtn', 'clans_create_type_tip'),
  tip('tierTooltip', 'closeTierTooltipBtn', 'clans_create_tier_tip'),
);

/**
 * The well has an id of its own besides that of its text, so that create.ts can hide the whole
 * fact when a clan has no description. The left margin of 92 clears the picture, which ends at 14
 * + 60 = 74.
 */
const fact = (name: string, picture: SourceNode, height = 76): SourceNode =>
  well(
    { id: `overview${name}`, size: ['100%', height] },
    container({ at: 'left', x: 14, size: [60, 60] }, picture),
    text('', 'body', { id: `overview${name}Txt`, size: full, margin: [92, 6, 18, 8], align: 'left', wrap: true, fontSize: 30, ...asTyped }),
  );
const overview = column(
  { id: 'stepOVERVIEW', size: ['100%', 'own'], gap: 14 },
  text('clans_create_ready', 'title', { size: ['100%', 54], fontSize: 40 }),
  fact('About', mark('chat', 46), 104),
  fact('Type', mark('friends', 46)),
  fact('Tier', holder('overviewMedal', { size: [56, 56] })),
);

/**
 * `SUBMIT` is missing because it has no page. Each name also gives the id of its page: `LOGO`
 * shows `stepLOGO`.
 */
const steps = ['PROFILE', 'LOGO', 'SETTINGS', 'OVERVIEW'];

/**
 * Founding and changing differ in two captions alone. The margins of `createSteps` keep the pages
 * clear of the ribbon and of the buttons below: 350 on the left passes a ribbon 330 wide, and when
 * upright 370 at the top passes one that is 368 high.
 */
const creation = (title: string, submit: string): SourceNode =>
  container(
    {
      id: 'clansCreate',
      size: [1100, 600],
      fit: 0.94,
      y: 8,
      upright: { size: [660, 950] },
      states: [arriving('ribbon', 'createSteps'), { Show: [] }],
    },
    themedFrame(house, rays(900, house.glow, { x: -360, alpha: 0.25, upright: { x: 0, y: -380 } })),
    card(
      banner,
      {
        id: 'ribbon',
        edge: 'gold',
        at: 'left',
        x: -14,
        size: [330, 640],
        upright: { at: 'top', x: 0, y: -24, size: [680, 368] }, // over both corners of the frame
      },
      text(title, 'title', { id: 'titleTxt', at: 'top', y: 22, size: ['88%', 56], fontSize: 42 }),
      container(
        { y: -8, size: [250, 250], upright: { y: 0, size: [200, 200] } },
        rays(430, '#c8f4ff', { alpha: 0.4 }),
        halo(330, '#ffffff', { alpha: 0.5 }),
        holder('createCrest', { ...floating(6) }),
        glint(80, { x: 70, y: -74 }, 3600),
      ),
      text('', 'label', { id: 'createNameTxt', at: 'bottom', y: -34, size: ['88%', 52], fontSize: 36, upright: { y: -14 }, ...asTyped }),
    ),
    container(
      {
        id: 'createSteps',
        margin: [350, 36, 36, 118],
        upright: { margin: [34, 370, 34, 124] },
        state: 'PROFILE',
        states: showingOnly(Object.fromEntries(steps.map((step) => [step, [`step${step}`]]))),
      },
      profile,
      logo,
      settings,
      overview,
    ),
    row(
      { at: 'bottom right', x: -36, y: -26, size: ['own', 80], gap: 16, upright: { at: 'bottom', x: 0 } },
      captionButton('backCloseBtn', 'clans_create_cancel', { colour: 'blue', size: [190, 72], fontSize: 28 }),
      captionButton('backBtn', 'clans_create_back', { colour: 'blue', size: [190, 72], fontSize: 28 }),
      captionButton('continueBtn', 'clans_create_next', { size: [260, 80] }),
      captionButton('createCrewBtn', submit, { size: [260, 80] }),
    ),
    closeButton(),
  );

/**
 * The look comes before the picture, so the golden card of a chosen crest lies behind it and shows
 * around it.
 */
const crest = button(
  'crestBtn',
  { size: [98, 98] },
  looks({ id: 'crestLook' }, { other: container({}), chosen: container({}, card(golden), tick(30, { at: 'bottom right' })) }),
  holder('crestPicture', { margin: 2 }),
);

/**
 * create.ts puts the first two paths together from "Create" or "Edit", so these names must stay in
 * step with it.
 */
export default [
  scene('Clans/Create/sceneClansCreate@.object', creation('clans_create_title', 'clans_create')),
  scene('Clans/Create/sceneClansEdit@.object', creation('clans_edit_title', 'clans_save')),
  scene('Clans/Create/sceneCrest.object', crest),
];

/*
 * Describes the look of the city feature as trees of nodes and exports them under the object paths
 * that name the scenes. The trees hold no game data: texts that start empty, holders and lists are
 * reached by their ids, and a named state changes nodes by id as well, so an id must be spelled
 * the same wherever it is used. Pieces meant for a holder are drawn to its size, as the open sign
 * and the power timer are. The plain values lay out a wide screen, and those under upright take
 * their place on a tall one. Constants are built once when the module loads, helpers build a new
 * tree at each call, and the export comes last because it needs them.
 */
import {
  button,
  column,
  container,
  full,
  holder,
  list,
  on,
  par,
  progress,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
} from '../../../engine/scenes/source.ts';
import { page, themedFrame, themedRibbon } from '../../../framework/look/arena.ts';
import { captionButton, closeButton, mark, roundButton } from '../../../framework/look/buttons.ts';
import { priceButton, showingOnly } from '../../../framework/look/controls.ts';
import { floating, halo, landscape, rays } from '../../../framework/look/parts.ts';
import { arriving, pageArriving } from '../../../framework/look/popups.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { tick } from '../../../framework/look/tiles.ts';
import { nightTown as theme, skins } from './theme.ts';

/**
 * The middle is 0, 0 and y grows downwards, so a plot may reach 350 to either side and 248 up or
 * down. Each plot is 168 wide: the one at x 244 ends at 244 + 84 = 328, which still fits. Moving a
 * plot further out than 266 would push its building over the edge of the district.
 */
const districtSize = [700, 496] as const;
/** From the middle of the district; the first building stands next to the station. */
const plots = [
  [-96, 74],
  [72, 86],
  [244, 72],
  [-8, -86],
  [178, -92],
] as const;

/**
 * Plot ids count from 1, so the first entry of plots becomes plot_1. The drawing order is the
 * plot's own y: -92 and -86 come first, 86 comes last. That matters because the rows overlap: a
 * building at y -86 reaches down to -2, while one at y 74 begins at -10. A plot that moves up or
 * down therefore keeps the right order by itself. The station and the timer are declared after the
 * buildings and the name plate comes last, at the bottom edge.
 */
const district = container(
  { size: districtSize },
  holder('districtBg', { margin: [-2, 0, -2, 0], upright: { size: [722, 512] } }), // as wide as the screen
  container(
    { id: 'buildings' },
    // Those in the back row are drawn first.
    plots.map(([x, y], i) => container({ id: `plot_${i + 1}`, x, y, size: [168, 168], order: y })),
  ),
  holder('stationHolder', { x: -262, y: 84, size: [170, 170] }),
  holder('powerTimer', { x: -232, y: -84, size: [210, 170] }),
  container(
    { at: 'bottom', y: -12, size: [330, 40] },
    sprite('ui/field', { size: full }),
    text('', 'label-small', { id: 'districtTxt', size: full, margin: [14, 2, 14, 4], fontSize: 23 }),
  ),
);

/**
 * A building starts dark, with its glow hidden to match. The state lightsUp first restores
 * saturation and alpha, because the flicker after it changes only brightness, over 90 + 70 + 90 +
 * 70 = 320. Then the flash, the glow and the stretch run together, the glow being the longest with
 * 300 + 400 = 700. It ends on the same values as lit (brightness, saturation and alpha 1, glow
 * shown at scale 1), so going on to lit makes no jump. Keep the two in step when either changes.
 */
const house = container(
  {
    id: 'building',
    state: 'dark',
    states: {
      dark: [visible('glow', false), on('buildingHolder', to({ brightness: 0.26, saturation: 0.4, alpha: 0.9 }))],
      lit: [visible('glow'), on('buildingHolder', to({ brightness: 1, saturation: 1, alpha: 1 }))],
      lightsUp: [
        sound('GlimCity/lights'),
        on('buildingHolder', to({ saturation: 1, alpha: 1 })),
        on(
          'buildingHolder',
          to({ brightness: 0.7 }, 90),
          to({ brightness: 0.3 }, 70),
          to({ brightness: 0.9 }, 90),
          to({ brightness: 0.4 }, 70),
        ),
        visible('glow'),
        par(
          on('buildingHolder', to({ brightness: 1.7 }, 160), to({ brightness: 1 }, 500)),
          on('glow', to({ scale: [0.2, 1.5] }, 300), to({ scale: 1 }, 400)),
          [to({ scaleY: 1.12 }, 140), to({ scaleY: 1 }, 300, 'spring')],
        ),
      ],
    },
  },
  halo(210, theme.glow, { id: 'glow', alpha: 0.55, hidden: true }), // the next district would cut off a larger one
  holder('buildingHolder', { size: full }),
  holder('openSign', { at: 'bottom', y: 6, size: [104, 104] }),
);

/**
 * It has the size of the openSign holder of a building, 104 by 104. The floating is given to the
 * container inside and not to the button, so the button's own place is left alone. The halo of 150
 * is larger than the button and shines out around it.
 */
const openSign = button(
  'openBuildingBtn',
  { size: [104, 104] },
  container(
    { size: full, ...floating(7, 1000) },
    halo(150, '#fff08a'),
    sprite('ui/round-green', { size: [92, 92] }),
    sprite('GlimCity/sign', { size: [66, 66], y: -3 }),
  ),
);

/**
 * Several sets of states work side by side, each on its own container, so the flash, the ground
 * colour, the words and the fuel button can change without resetting one another. Some states undo
 * what others leave behind: noPowerTxtHide ends with the words at alpha 0 but still visible, hence
 * noPowerTxt sets alpha to 1 again, and only time brings the clock back. Where a button leaves, it
 * shrinks first and is hidden after that; the other way round, the shrinking would not be seen.
 * The ones that return start from scale 0.3, whatever scale they left with.
 */
const powerTimer = container(
  { size: [210, 170] },
  container(
    {
      id: 'timerContainer',
      at: 'bottom',
      size: [190, 52],
      state: 'showTimer',
      states: {
        showTimer: to({ alpha: 1, scale: 1 }, 160),
        hideTimer: to({ alpha: 0 }, 160),
        shrink: [to({ alpha: 1, scale: 1.12 }), to({ scale: 1 }, 300, 'spring')],
      },
    },
    container(
      {
        id: 'timerBgContainer',
        state: 'idle',
        states: {
          idle: visible('flash', false),
          animBigBg: [
            sound('GlimCity/power'),
            visible('flash'),
            on('flash', to({ alpha: [0, 1] }, 260)),
            on('flash', to({ alpha: 0 }, 300)),
          ],
        },
      },
      sprite('kit/highlight', { id: 'flash', size: full, margin: -16, tint: '#ffe870', hidden: true }),
    ),
    container(
      {
        id: 'bgContainer',
        state: 'blue',
        states: {
          blue: on('timerGround', to({ tint: '#2c50c8' })),
          red: on('timerGround', to({ tint: '#d02c4c' })),
          hideRed: on('timerGround', to({ tint: '#2c50c8' }, 240)),
        },
      },
      sprite('kit/card', { id: 'timerGround', size: full, tint: '#2c50c8' }),
      progress('timerProgress', 'ui/progress-blue', { at: 'bottom', size: ['88%', 9], y: -7 }),
      sprite('kit/card-edge', { size: full }),
    ),
    button(
      'timerBtn',
      { size: full },
      container(
        {
          id: 'timerTxtContainer',
          state: 'time',
          states: {
            time: [visible('timerMode'), visible('noPower', false)],
            noPowerTxt: [visible('timerMode', false), visible('noPower'), on('noPower', to({ alpha: 1 }))],
            noPowerTxtHide: on('noPower', to({ alpha: 0 }, 200)),
          },
        },
        container(
          {
            id: 'timerMode',
            state: 'regular',
            states: { regular: on('timerTxt', to({ tint: '#ffffff' })), alarm: on('timerTxt', to({ tint: '#ffb04a' })) },
          },
          text('', 'label-small', { id: 'timerTxt', size: full, margin: [10, 3, 10, 12], fontSize: 25 }),
        ),
        text('city_noPower', 'label-small', { id: 'noPower', size: full, margin: [10, 3, 10, 8], fontSize: 22, hidden: true }),
      ),
    ),
  ),
  container({ at: 'top left', x: 10, y: 34, size: [70, 80] }, holder('topSkuContainer', {})),
  container(
    {
      id: 'fastFuelContainer',
      at: 'top right',
      x: 4,
      y: 52,
      size: [132, 58],
      state: 'hidden',
      states: {
        hidden: visible('fastFuelBtn', false),
        idleFastBtn: [visible('fastFuelBtn'), on('fastFuelBtn', to({ scale: 1 }))],
        showFastBtn: [visible('fastFuelBtn'), on('fastFuelBtn', to({ scale: [0.3, 1] }, 280, 'spring'))],
        hideFastBtn: [on('fastFuelBtn', to({ scale: 0.3 }, 160, 'in')), visible('fastFuelBtn', false)],
      },
    },
    captionButton('fastFuelBtn', '', { textId: 'fastFuelTxt', size: [132, 56], fontSize: 26 }),
  ),
  container(
    {
      id: 'rewardPlaceContainer',
      at: 'top',
      x: 14,
      y: -58,
      size: [110, 110],
      state: 'hidden',
      states: {
        hidden: visible('rewardBtn', false),
        showReward: [visible('rewardBtn'), on('rewardBtn', to({ scale: [0.3, 1] }, 320, 'spring'), to({ alpha: 1 }))],
        hideReward: [on('rewardBtn', to({ scale: 0.3 }, 180, 'in')), visible('rewardBtn', false)],
        collectReward: [
          sound('GlimCity/collect'),
          on('rewardBtn', to({ scale: 1.25 }, 160), to({ scale: 0.2 }, 260, 'in')),
          visible('rewardBtn', false),
        ],
      },
    },
    button(
      'rewardBtn',
      { size: [110, 110] },
      halo(170, '#fff08a'),
      container(
        { size: full, ...floating(5, 1100) },
        sprite('kit/disc', { size: [102, 102], tint: '#24348c' }),
        sprite('kit/ring', { size: [104, 104] }),
        holder('rewardHolder', { size: [86, 94] }),
      ),
    ),
  ),
);

/**
 * The id is a parameter because the same item is exported twice, as rewardSkuView and as skuView.
 * The icon takes the upper 72% and amountTxt the lower 36%, so the amount lies over the last 8% of
 * the icon. Both texts sit on the same strip at the bottom, which has room for one of them at a
 * time. They are wider than the item, so a long amount may stand out at the sides.
 */
const skuItem = (id: string): SourceNode =>
  container(
    { id },
    holder('skuIconPlace', { at: 'top', size: ['100%', '72%'] }),
    text('', 'label-small', { id: 'amountTxt', at: 'bottom', size: ['130%', '36%'], fontSize: 24 }),
    text('', 'label-small', { id: 'txt', at: 'bottom', size: ['150%', '34%'], fontSize: 22 }),
  );

/**
 * The icon and the lines share the width: 68 + 126 = 194 of 200, which leaves 6 between them. The
 * two lines take 8 to 38 and 40 to 70 of the height of 78, so a larger font needs a taller item.
 * The ids skuIconPlace and amountTxt are the same as in skuItem.
 */
const cardsItem = container(
  { size: [200, 78] },
  holder('skuIconPlace', { at: 'left', size: [68, 74] }),
  text('', 'label-small', { id: 'amountTxt', at: 'bottom left', size: [68, 28], fontSize: 24 }),
  text('', 'label-small', { id: 'firstLineTxt', at: 'top right', y: 8, size: [126, 30], fontSize: 22 }),
  text('', 'label-small', { id: 'secondLineTxt', at: 'bottom right', y: -8, size: [126, 30], fontSize: 22, tint: '#ffd870' }),
);

/**
 * The whole counter is one button, and the plus is only a picture on it with no id of its own. Its
 * disc is 48 wide and stands out by 14, so it covers 34 units at the right; the text and the bar
 * keep 44 free there. On the left they begin at 250 - 44 - 126 = 80, just past the icon, which
 * ends at 70. The margin of 2 lets the track show as a rim around the filling.
 */
const energyCounter = button(
  'energyBtn',
  { size: [250, 76] },
  card(theme, { edge: 'gold' }),
  sprite('GlimCity/energy', { at: 'left', x: 6, size: [64, 64] }),
  text('', 'label', { id: 'energyTxt', at: 'top right', x: -44, y: 8, size: [126, 36], fontSize: 30 }),
  container(
    { at: 'bottom right', x: -44, y: -11, size: [126, 18] },
    sprite('ui/progress-track', { size: full }),
    progress('energyProgress', 'ui/progress-gold', { size: full, margin: 2 }),
  ),
  sprite('ui/round-green', { at: 'right', x: 14, size: [48, 48] }),
  text('+', 'label', { at: 'right', x: 14, size: [48, 46], fontSize: 38 }),
);

/** It points along the street, which goes down on upright screens. */
const streetArrow = (id: string, icon: string, edge: 'left' | 'right'): SourceNode =>
  button(
    id,
    {
      at: edge,
      x: edge === 'left' ? 10 : -10,
      y: 70, // below the signs over the buildings
      size: [72, 72],
      hidden: true,
      upright: edge === 'left' ? { at: 'top', x: 0, y: 10 } : { at: 'bottom', x: 250, y: 6 },
    },
    halo(120, '#fff08a'),
    sprite('ui/round-green', { size: full }),
    mark(icon, 38, { upright: { gone: true } }),
    mark(icon, 38, { angle: 90, gone: true, upright: { gone: false } }),
  );

/**
 * Children are drawn in their order: the quay lies behind the town, the arrows over it, and the
 * header and tools over everything. The margins leave 62 above for the header and 96 below for the
 * tools, upright 96 and 284, so they must grow with those. The mask itself has alpha 0 and serves
 * only to cut the list. On a wide screen it is twice as high as the town, which keeps its soft
 * lower part below the visible area; upright it has the town's height, and the fading shows. Both
 * arrows start hidden.
 */
const arena = page(
  theme,
  { states: pageArriving('titleTxt', 'tools') },
  landscape('GlimCity/night'),
  container(
    { margin: [0, 62, 0, 96], upright: { margin: [0, 96, 0, 284] } },
    // Upright, the town ends at a quay, also where two districts are lower than the screen.
    sprite('GlimCity/quay', { gone: true, upright: { gone: false, at: 'bottom', y: 64, size: ['102%', 222] } }),
    // Upright, the town fades towards the quay.
    sprite('kit/soft-down', { id: 'townMask', at: 'top', alpha: 0, size: ['100%', '200%'], upright: { size: full } }),
    list('districts', { flow: 'right', size: full, mask: 'townMask', upright: { flow: 'down' } }),
    streetArrow('beforeBtn', 'arrow-left', 'left'),
    streetArrow('afterBtn', 'arrow-right', 'right'),
  ),
  container(
    { size: ['100%', 640], fit: 0.99, safe: 'sides', upright: { size: ['94%', '98%'], safe: false } },
    container(
      { id: 'header' },
      text('city_title', 'title', {
        id: 'titleTxt',
        at: 'top left',
        x: 8,
        y: 6,
        size: [480, 62],
        align: 'left',
        fontSize: 50,
        upright: { size: [440, 70] },
      }),
      roundButton('infoBtn', 'info', { colour: 'blue', at: 'top right', x: -70, y: 4, size: 54 }),
      roundButton('closeBtn', 'close', { colour: 'red', at: 'top right', x: 0, y: 4, size: 54 }),
    ),
    container(
      { id: 'tools', at: 'bottom', y: 2, size: ['100%', 100], upright: { y: -24, size: ['100%', 250] } },
      sprite('GlimCity/beaver', { at: 'bottom left', x: -8, y: 4, size: [140, 140], ...floating(4, 1400), upright: { size: [240, 240] } }),
      container({ at: 'left', x: 150, size: [250, 76], narrow: { x: 112 }, upright: { at: 'top left', x: 222, y: 20 } }, energyCounter),
      captionButton('buildingsBtn', 'city_build', {
        x: 40,
        size: [270, 88],
        narrow: { x: 62, size: [220, 84] },
        upright: { at: 'bottom right', x: 0, y: -10, size: [430, 116] },
      }),
      button(
        'dailyBonusBtn',
        { at: 'right', size: [220, 76], upright: { at: 'top right', y: 20, size: [162, 76] } },
        card(golden, { edge: 'gold' }),
        text('city_daily', 'label-small', { at: 'top', y: 6, size: ['88%', 28], fontSize: 22 }),
        text('', 'label', { id: 'dailyBonusTxt', at: 'bottom', y: -8, size: ['88%', 36], fontSize: 27 }),
      ),
    ),
  ),
);

/** A page of the city's plans: its ink has two colours. */
const plan = { ...theme, light: '#fff8e8', dark: '#f4e0b8' };
/**
 * Primary tints the three captions of a building card, which would be hard to read on the pale
 * paper in a light colour.
 */
const ink = { primary: '#8b5542', secondary: '#ca9584' } as const;
/**
 * Here on is also the name of a state, next to off; the calls after it are the imported function.
 * The bottom container shows one of four contents at a time and starts with the reward, and a
 * fifth would need both a node and an entry in showingOnly. The heights are tight: the picture
 * ends at 66 + 142 = 208 and the contents begin at 372 - 14 - 148 = 210. The dimmer changes only
 * the brightness of the holder, so the captions, the contents and the highlight stay as bright as
 * before.
 */
const buildingCard = card(
  plan,
  {
    size: [236, 372],
    upright: { size: [276, 372] },
    edge: 'gold',
  },
  container(
    { id: 'cardHighlight', state: 'off', states: { off: visible('lightRound', false), on: visible('lightRound') } },
    sprite('kit/highlight', { id: 'lightRound', size: full, margin: -8, tint: '#fff08a', hidden: true }),
  ),
  text('', 'caption', { id: 'districtTxt', at: 'top', y: 9, size: ['88%', 32], fontSize: 23, tint: ink.primary }),
  container(
    {
      id: 'optionDimmer',
      at: 'top',
      y: 66,
      size: [142, 142],
      state: 'off',
      states: { off: on('buildingHolder', to({ brightness: 1 })), on: on('buildingHolder', to({ brightness: 0.35 })) },
    },
    holder('buildingHolder', { size: full }),
  ),
  text('', 'caption', { id: 'countTxt', at: 'top', y: 37, size: [80, 28], fontSize: 24, tint: ink.primary }),
  container(
    {
      id: 'contentContainer',
      at: 'bottom',
      y: -14,
      size: ['90%', 148],
      state: 'rewardBox',
      states: showingOnly({ doneCard: ['done'], dependentCard: ['dependencyTxt'], closeCard: ['closed'], rewardBox: ['reward'] }),
    },
    container({ id: 'done' }, tick(74)),
    text('', 'caption', { id: 'dependencyTxt', size: full, wrap: true, fontSize: 24, tint: ink.primary }),
    container({ id: 'closed' }, sprite('ui/lock', { size: [74, 74] })),
    container(
      { id: 'reward' },
      holder('rewardHolder', { at: 'top', size: [72, 78] }),
      captionButton('buildBtn', '', { textId: 'buildTxt', at: 'bottom', size: [180, 62] }),
    ),
  ),
  roundButton('infoBtn', 'info', { colour: 'blue', at: 'top right', x: 4, y: 42, size: 44 }),
);

/**
 * The common window of the buildings menu, the choice of a design and the fuel menu. The ribbon
 * leaves 120 of the width free but is at most 560 wide: a window of 780 would allow 660 and gets
 * 560, one of 600 would get 480. It reaches down to -40 + 84 = 44, so the contents begin at 62.
 * All children go into one container because arriving names content as a single piece. The close
 * button comes last and so lies over the contents.
 */
const framed = (title: string, size: readonly [number, number], tall: readonly [number, number], ...children: SourceNode[]) =>
  container(
    { size, fit: 0.94, y: 24, upright: { size: tall }, states: arriving('ribbon', 'content') },
    themedFrame(theme),
    themedRibbon(theme, title, { at: 'top', y: -40, size: [Math.min(size[0] - 120, 560), 84] }),
    container({ id: 'content', margin: [24, 62, 24, 24] }, children),
    closeButton(),
  );
/**
 * Both menus that tell the energy use the same id, energyTxt. The look is spread last and
 * therefore wins: the buildings menu sets fontSize 28, while the fuel menu gives none and keeps
 * 32. Its type is taken from the third parameter of text, so it follows that function when its
 * options change.
 */
const energyShown = (look: Parameters<typeof text>[2]) => text('', 'label', { id: 'energyTxt', fontSize: 32, ...look });

/**
 * Upright, the cards stand in two columns: 2 * 276 + 14 between them + 2 * 10 of padding = 586,
 * and the window offers 650 - 2 * 24 = 602. A wider card or gap has to stay within that. The
 * energy moves from the top right to the bottom there, where the margin of 56 keeps its 48 free of
 * cards. The mask is larger than the list across the direction of scrolling, so that its soft
 * border lies outside the cards on those sides.
 */
const buildingsMenu = framed(
  'city_buildings',
  [1060, 540],
  [650, 1080],
  container(
    { at: 'top right', x: -16, y: -14, size: [206, 44], upright: { at: 'bottom', x: 0, y: 0, size: [280, 48] } },
    sprite('ui/field', { size: full }),
    energyShown({ size: full, margin: [16, 4, 16, 6], fontSize: 28 }),
  ),
  container(
    { margin: [-12, 30, -12, 0], upright: { margin: [0, 0, 0, 56] } },
    sprite('kit/soft-edges', { id: 'cardsMask', alpha: 0, size: full, margin: [0, -16, 0, -16], upright: { margin: [-24, 0, -24, 0] } }),
    list('cards', { flow: 'right', gap: 14, padding: 10, size: full, mask: 'cardsMask', upright: { flow: 'down', columns: 2 } }),
  ),
);

/**
 * Everything about a design hangs on the name of its skin: garden gives the button skinBtn_garden,
 * the highlight gardenLit and the words city_skin_garden. The picture holder is called
 * designHolder in each of them, so it can only be told apart by the button it belongs to. The
 * highlight starts hidden, and chosenSkin in chooseDesign decides which one is shown.
 */
const design = (skin: string): SourceNode =>
  button(
    `skinBtn_${skin}`,
    { size: [218, 250], upright: { size: [180, 250] } },
    card(theme),
    sprite('kit/highlight', { id: `${skin}Lit`, size: full, margin: -8, tint: '#fff08a', hidden: true }),
    holder('designHolder', { at: 'top', y: 18, size: [170, 170] }),
    text(`city_skin_${skin}`, 'label-small', { at: 'bottom', y: -12, size: ['90%', 34], fontSize: 25 }),
  );
/**
 * The states are made from skins, one per name: garden shows gardenLit and hides the other
 * highlights. The list must not be empty, since its first entry is the state at the start. A new
 * skin gets its button and its state from here without further changes, but the row grows: three
 * buttons take 3 * 218 + 2 * 14 = 682 of the 732 inside the window. Choosing and confirming are
 * separate buttons, so a tap on a design does not have to be final.
 */
const chooseDesign = framed(
  'city_design',
  [780, 470],
  [650, 470],
  container(
    {
      id: 'chosenSkin',
      at: 'top',
      y: 6,
      size: ['100%', 262],
      state: skins[0],
      states: showingOnly(Object.fromEntries(skins.map((skin) => [skin, [`${skin}Lit`]]))),
    },
    row({ gap: 14, size: ['own', 'own'], fit: 1 }, skins.map(design)),
  ),
  captionButton('confirmBtn', 'city_confirm', { at: 'bottom', size: [280, 84] }),
);

/**
 * The window is moved down by 92 because the beaver stands on its upper edge: it begins 214 above
 * and is 250 high, so 36 of it overlap the frame. The column infoContent starts empty and takes
 * the size of what is put into it. From 104 down to the button at 472 - 26 - 80 = 366 it has 262
 * units; a text of 70, the gap of 4 and a row of buildings of 160 make 234. There is no close
 * button, so okBtn is the one way out that the scene offers.
 */
const built = container(
  { size: [620, 472], fit: 0.92, y: 92, states: arriving('hero', 'titleTxt', 'infoContent', 'okBtn') },
  rays(1100, theme.glow, { alpha: 0.5 }),
  themedFrame(theme),
  container(
    { id: 'hero', at: 'top', y: -214, size: [250, 250] },
    halo(0, '#0a0216', { at: 'bottom', y: 4, size: [170, 26] }),
    sprite('GlimCity/beaver', { size: full }),
  ),
  text('city_shines', 'title', { id: 'titleTxt', at: 'top', y: 28, size: ['84%', 72], fontSize: 60 }),
  column({ id: 'infoContent', at: 'top', y: 104, gap: 4, size: ['own', 'own'], fit: 0.9 }),
  captionButton('okBtn', 'arena_ok', { at: 'bottom', y: -26, size: [250, 80] }),
);

/**
 * The card is 236 high because the row in the fuel menu offers 240. From top to bottom the picture
 * ends at 122, the amount runs from 116 to 158 and the button begins at 236 - 12 - 62 = 162. The
 * star starts hidden to agree with the state without, and it stands out by 4 at the corner.
 */
const option = card(
  theme,
  { size: [228, 236], edge: 'gold' },
  container({ id: 'optionPicture', at: 'top', y: 12, size: [110, 110] }, sprite('GlimCity/points-1', { size: full })),
  text('', 'amount', { id: 'optionTxt', at: 'top', y: 116, size: ['88%', 42], fontSize: 36 }),
  container(
    {
      id: 'optionBucks',
      at: 'top right',
      x: 4,
      y: -4,
      size: [48, 48],
      state: 'without',
      states: { without: visible('bucks', false), with: visible('bucks') },
    },
    sprite('ui/star', { id: 'bucks', size: full, hidden: true }),
  ),
  priceButton('buyBtn', { at: 'bottom', y: -12, size: [192, 62] }),
);

/**
 * The states are named in capitals like the types of the factories, while ids and pictures are
 * made from the same word in other spellings: Coins gives the id stationCoins and the picture
 * coins-station. A further type needs an entry in both places, the states and the list of names.
 * All the stations lie on the same spot, and showingOnly leaves one of them visible.
 */
const districtRow = button(
  'districtBtn',
  { size: [228, 170] },
  card(theme),
  container(
    {
      id: 'districtStation',
      at: 'left',
      x: 8,
      y: -8,
      size: [96, 96],
      state: 'COINS',
      states: showingOnly({ COINS: ['stationCoins'], GEMS: ['stationGems'], CARDS: ['stationCards'] }),
    },
    ['Coins', 'Gems', 'Cards'].map((name) => sprite(`GlimCity/${name.toLowerCase()}-station`, { id: `station${name}`, size: full })),
  ),
  text('', 'label-small', { id: 'districtTxt', at: 'top right', x: -10, y: 26, size: [118, 66], wrap: true, fontSize: 27 }),
  text('', 'label-small', { id: 'statusTxt', at: 'bottom', y: -10, size: ['90%', 34], fontSize: 27 }),
);
/**
 * Makes the small line under a fill button. It is a function because each of the two buttons needs
 * a node of its own; the width of 100% follows the button it is put under.
 */
const amountOf = (words: string) => text(words, 'label-small', { size: ['100%', 26], fontSize: 22 });
/**
 * The stage has two faces on the same place, the districts to choose from and the filling of one
 * district, and starts with the districts. The options below belong to neither and stay through
 * both. The heights are used up when upright: the contents are 550 - 62 - 24 = 464 high, the stage
 * ends at 40 + 184 = 224, and the options begin at 464 - 240 = 224. On a wide screen 30 units
 * remain between them. Making either part taller means making the window taller.
 */
const fuelMenu = framed(
  'city_energy',
  [800, 580],
  [650, 550],
  energyShown({ at: 'top', y: -10, size: [300, 44] }),
  container(
    {
      id: 'stage',
      at: 'top',
      y: 40,
      size: ['100%', 184],
      state: 'selectDistrict',
      states: showingOnly({ selectDistrict: ['select'], fillDistrict: ['fill'] }),
    },
    container({ id: 'select' }, row({ id: 'districts', gap: 14, size: ['own', 'own'], fit: 0.97 })),
    well(
      { id: 'fill' },
      text('', 'label', { id: 'fillNameTxt', at: 'top', y: 14, size: ['86%', 42], fontSize: 29 }),
      row(
        { at: 'bottom', y: -18, gap: 18, size: ['own', 84], fit: 0.96 },
        captionButton('districtsBtn', 'city_others', { colour: 'blue', icon: 'arrow-left', size: [210, 76], fontSize: 24 }),
        captionButton('fillSomeBtn', '', { textId: 'fillSomeTxt', colour: 'blue', size: [170, 76], below: amountOf('city_some') }),
        captionButton('fillAllBtn', '', { textId: 'fillAllTxt', colour: 'gold', size: [230, 86], below: amountOf('city_all') }),
      ),
    ),
  ),
  row({ id: 'optionsContainer', at: 'bottom', gap: 14, size: ['own', 240], fit: 0.97 }),
);

/**
 * It is not made with framed because it has no close button and needs room for its own one: the
 * lower margin of 112 clears okBtn, which takes 18 + 78 = 96. The inner holder starts empty. The
 * names given to arriving must be those of nodes in this scene, so the page and the button keep
 * their ids.
 */
const onboarding = container(
  { size: [920, 540], fit: 0.94, y: 24, upright: { size: [640, 900] }, states: arriving('ribbon', 'onboardingInfoPage', 'okBtn') },
  themedFrame(theme),
  themedRibbon(theme, 'city_title', { at: 'top', y: -40, size: [560, 84] }),
  container({ id: 'onboardingInfoPage', margin: [24, 52, 24, 112] }, container({ id: 'holder' })),
  captionButton('okBtn', 'arena_ok', { at: 'bottom', y: -18, size: [250, 78] }),
);

/**
 * Upright, the tall card becomes a low and wide one: the picture gathers on the left around x -190
 * and the words move to the right around x 140. The title is then narrowed to 52% of 688, about
 * 358, and runs from -39 to 319, short of the edge at 344. The quay sits in a container with the
 * same margin of 10 as the town, so both end at the same line inside the gold edge. The dark halo
 * has to come after the pictures and before the texts.
 */
const preview = container(
  { size: [420, 484], upright: { size: [688, 260] } },
  card(theme, { edge: 'gold' }, sprite('GlimCity/FeaturePreview/town', { size: full, margin: 10, stretch: 'pan' })),
  container(
    { margin: 10 },
    sprite('GlimCity/FeaturePreview/quay', {
      at: 'bottom',
      size: ['100%', 142],
      upright: { size: ['100%', 56] },
      stretch: 'pan',
      align: 'top',
    }),
  ),
  halo(360, theme.glow, { y: 30, upright: { x: -190 } }),
  sprite('GlimCity/FeaturePreview/castle', { x: -110, y: 44, size: [130, 130], upright: { x: -280, y: 20 } }),
  sprite('GlimCity/FeaturePreview/wheel', { x: 110, y: 44, size: [130, 130], upright: { x: -120, y: 20 } }),
  sprite('GlimCity/FeaturePreview/beaver', { y: 60, size: [170, 170], ...floating(6, 1500), upright: { x: -190, y: 40 } }),
  // Windows are lit behind the words.
  halo(100, '#0c0c38', { at: 'top', y: -20, size: [460, 190], alpha: 0.85, upright: { x: 140 } }),
  text('city_title', 'title', { at: 'top', y: 18, size: ['88%', 64], fontSize: 46, upright: { x: 140, size: ['52%', 64] } }),
  text('', 'label', { id: 'housesTxt', at: 'top', y: 84, size: ['84%', 36], fontSize: 25, upright: { x: 140, size: ['50%', 36] } }),
  captionButton('playButton', 'arena_play', { at: 'bottom', y: -24, size: [220, 74], upright: { x: 140 } }),
);

/**
 * Ids are unique only within a scene: okBtn is in two of these and infoBtn in two as well. The
 * tests therefore put the last part of the path before the id, as in sceneBuilt@.object#okBtn, and
 * renaming a path breaks such callers without an error from the compiler. The two skuItem calls
 * build separate trees that differ in their id. Small scenes that nothing else refers to are
 * written in place.
 */
export default [
  scene('GlimCity/Arena/sceneGlimCityArena@.object', arena),
  scene('GlimCity/Arena/sceneDistrict.object', district),
  scene('GlimCity/Arena/sceneBuilding.object', house),
  scene('GlimCity/Arena/sceneItemOpen.object', openSign),
  scene('GlimCity/Arena/scenePowerTimer.object', powerTimer),
  scene('GlimCity/Arena/sceneSkuTopItem.object', skuItem('rewardSkuView')),
  scene('GlimCity/FuelMenu/sceneSkuViewItem.object', skuItem('skuView')),
  scene('GlimCity/FuelMenu/sceneCardsItem.object', cardsItem),
  scene('GlimCity/FuelMenu/sceneFuelpopup@.object', fuelMenu),
  scene('GlimCity/FuelMenu/sceneOption.object', option),
  scene('GlimCity/FuelMenu/sceneDistrict.object', districtRow),
  scene('GlimCity/BuildingsMenu/sceneBuildingsMenu@.object', buildingsMenu),
  scene('GlimCity/BuildingsMenu/sceneBuildingCard.object', buildingCard),
  scene('GlimCity/BuildingsMenu/sceneChooseDesign@.object', chooseDesign),
  scene('GlimCity/BuildingsMenu/sceneBuilt@.object', built),
  scene(
    'GlimCity/BuildingsMenu/sceneInfoText.object',
    container({ size: [520, 70] }, text('', 'label', { id: 'descriptionTxt', size: full, wrap: true, fontSize: 29 })),
  ),
  scene('GlimCity/BuildingsMenu/sceneInfoBuildings.object', row({ id: 'layoutHolder', gap: 20, size: ['own', 160] })),
  scene('GlimCity/BuildingsMenu/sceneInfoBuilding.object', container({ id: 'buildingHolder', size: [160, 160] })),
  scene(
    'GlimCity/BuildingsMenu/sceneUpdatedEnergyCap.object',
    card(
      golden,
      { id: 'energyCapItem', size: [190, 130], edge: 'gold' },
      text('city_moreRoom', 'label-small', { at: 'top', y: 12, size: ['88%', 52], wrap: true, fontSize: 22 }),
      text('', 'label', { id: 'energyCapTxt', at: 'bottom', y: -12, size: ['88%', 44], fontSize: 36 }),
    ),
  ),
  scene('GlimCity/InfoPageOnboarding/sceneInfoPageOnboarding.object', onboarding),
  scene('GlimCity/FeaturePreview/sceneDynamicFrameGlimCity.object', preview),
];

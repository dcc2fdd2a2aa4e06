import {
  button,
  column,
  container,
  fill,
  full,
  holder,
  list,
  type Look,
  on,
  par,
  row,
  scene,
  sprite,
  type States,
  text,
  to,
  visible,
} from '../../engine/scenes/source.ts';
import { captionButton, closeButton, mark, roundButton } from '../../framework/look/buttons.ts';
import { crossedOut, showingOnly } from '../../framework/look/controls.ts';
import { sideBar } from '../../framework/look/parts.ts';
import { saleBadge } from '../../framework/look/sale.ts';
import { scrollBarScenes } from '../../framework/look/scroll-bar.ts';
import { card, themes, well } from '../../framework/look/theme.ts';
import { giftStates, iconStates, rarenessStates, sizedStates } from './icon-states.ts';

const statesOf = (names: readonly string[], step: (name: string) => States[string]): States =>
  Object.fromEntries(names.map((name) => [name, step(name)]));
const pictureOf = (home: string, state: string) => `${home}/${state.replace(/(Large|Small)NewBb$/, '')}`;
const wears = (id: string, picture: string) => on(id, to({ picture, visible: true }));

const icon = (home: string, size: number, look: Look = {}) =>
  container(
    { size: [size, size], ...look },
    container(
      {
        id: 'benefitsContainer',
        states: {
          ...statesOf(iconStates, (state) => [wears('stateIcon', pictureOf(home, state)), to({ scale: /Small/.test(state) ? 0.85 : 1 })]),
          Default: visible('stateIcon', false),
          SkuHandlerCountable: [visible('stateIcon', false), on('skuHandlerIcon', to({ y: -size * 0.08, scale: 0.86 }))],
          SkuHandlerUncountable: [visible('stateIcon', false), on('skuHandlerIcon', to({ y: 0, scale: 1 }))],
        },
      },
      sprite('ui/gift', { id: 'stateIcon', size: full, stretch: 'fit', hidden: true }),
      holder('skuHandlerIcon'),
    ),
    container(
      { id: 'giftContainer', states: statesOf(giftStates, (state) => wears('giftIcon', `${home}/${state}`)) },
      sprite('ui/gift', { id: 'giftIcon', size: full, stretch: 'fit', hidden: true }),
    ),
    text('', 'label-small', {
      id: 'txtAmountCommon',
      at: 'bottom',
      y: 9,
      size: ['120%', Math.max(28, size * 0.26)],
      fontSize: Math.max(25, size * 0.24),
    }),
    container(
      {
        id: 'packageInfo',
        at: 'top left',
        size: ['46%', '46%'],
        state: 'Hidden',
        states: statesOf(rarenessStates, (state) =>
          to({ visible: state !== 'Hidden', scale: /Small/.test(state) ? 0.8 : 1, tint: /Discount/.test(state) ? '#a8ff70' : '#ffffff' }),
        ),
      },
      sprite('ui/burst-gold', { size: full }),
      text('', 'label-burst', { id: 'txtRareness', size: full, fontSize: size * 0.26 }),
    ),
  );

const was = (home: string) =>
  row(
    {
      id: 'benefitsContainerDiscount',
      gap: 6,
      states: statesOf(sizedStates, (state) => wears('wasIcon', pictureOf(home, state))),
    },
    sprite('ui/coin', { id: 'wasIcon', size: [28, 28], hidden: true }),
    crossedOut(text('', 'label', { id: 'txtWas', fontSize: 26 }), { id: 'wasPlain' }),
    crossedOut(text('', 'label', { id: 'txtWasNewBb', fontSize: 31 }), { id: 'wasNewBb', hidden: true }),
  );

/** Icon and texts are one group, so that a small number stands close to its icon. */
const large = row(
  {
    id: 'benefitTexts',
    size: ['own', 150],
    gap: 14,
    fit: 1,
    states: showingOnly({
      Plain: ['txtAmount', 'wasPlain', 'txtLine0'],
      LargeNewBb: ['txtAmountLargeNewBb', 'wasNewBb', 'txtLine0'],
      SmallNewBb: ['txtAmountSmallNewBb', 'wasPlain', 'txtLine0Wrapped'],
    }),
  },
  container({ size: [124, 124] }, icon('PaymentPageBenefits', 124), saleBadge(88, { at: 'top left', x: -30, y: -39, angle: -12 })),
  column(
    { size: ['own', 'own'], collapseEmptyText: true },
    was('PaymentPageBenefits'),
    text('', 'amount', { id: 'txtAmount', size: ['up to 384', 76], fontSize: 66 }),
    text('', 'amount', { id: 'txtAmountLargeNewBb', size: ['up to 384', 76], fontSize: 70 }),
    text('', 'amount', { id: 'txtAmountSmallNewBb', size: ['up to 384', 58], fontSize: 54 }),
    text('', 'label', { id: 'txtLine0Wrapped', size: ['up to 384', 56], fontSize: 24, wrap: true }),
    text('', 'label', { id: 'txtLine0', size: ['up to 384', 36], fontSize: 28 }),
  ),
);

/** The icon says it all; the other texts are there for those who lay it out anew. */
const small = (home: string, size: number, angle = 0) =>
  container(
    { size: [size, size], angle },
    icon(home, size),
    container({ hidden: true }, was(home), text('', 'amount', { id: 'txtAmount' }), text('', 'small', { id: 'txtLine0' })),
    saleBadge(size * 0.7, { at: 'top right', x: 14, y: -12 }),
  );

const rowHeight = 62;
const benefitRow = container(
  { size: ['100%', rowHeight] },
  fill('#ffffff', { id: 'separator', at: 'top', size: ['92%', 2], alpha: 0.16 }),
  holder('benefitHolder', { at: 'left', x: 14, y: -3, size: [50, 50] }), // its amount reaches below it
  text('', 'body', { id: 'benefitTxt', size: full, margin: [80, 4, 20, 4], align: 'left', wrap: true, fontSize: 25 }),
);
/** The only one, in the middle and larger. */
const onlyRow = row(
  { size: ['100%', rowHeight], gap: 14 },
  holder('benefitHolder', { size: [50, 50], scale: 1.24 }),
  text('', 'label', { id: 'benefitTxt', size: ['up to 320', rowHeight], wrap: true, fontSize: 36 }),
  container({ id: 'separator', hidden: true }),
);
const moreInfoRow = container(
  { size: ['100%', rowHeight] },
  fill('#ffffff', { id: 'separator', at: 'top', size: ['92%', 2], alpha: 0.16 }),
  button(
    'benefitHolder',
    { size: full },
    container({ at: 'left', x: 17, size: [44, 44] }, sprite('ui/round-blue', { size: full }), mark('info', 23)),
    text('benefits_moreInfo', 'body', { id: 'benefitTxt', size: full, margin: [80, 4, 20, 4], align: 'left', fontSize: 25 }),
  ),
);
const benefitList = [
  list('benefits', { size: full, margin: 4, rowLength: rowHeight }),
  sideBar('benefits', { track: 'ui/progress-track', x: -6, size: [6, '86%'] }),
];
const box = (name: string, width: number, lines: number) =>
  scene(`PaymentPageBenefits/sceneBenefitBox${name}.object`, well({ size: [width, lines * rowHeight + 8] }, benefitList));

/** As high as its lines, in the middle of the room that three take. */
const foldedLines = [1, 2, 3];
const folded = container(
  {
    id: 'folded',
    states: [
      showingOnly(Object.fromEntries(foldedLines.map((lines) => [`lines${lines}`, [`well${lines}`]]))),
      Object.fromEntries(
        foldedLines.map((lines) => [`lines${lines}`, to({ y: ((3 - lines) * rowHeight) / 2, scale: lines > 1 ? 1 : 1.15 })]),
      ),
    ],
  },
  foldedLines.map((lines) => well({ id: `well${lines}`, at: 'top', size: ['100%', lines * rowHeight + 8] })),
  list('benefits', { size: full, margin: 4, rowLength: rowHeight }),
  roundButton('btnMoreInfo', 'info', { colour: 'blue', at: 'top right', x: -10, y: 10, size: 44 }),
);

const counts = { Four: 4, Five: 5, Six: 6 };
const unfolding: States = Object.fromEntries(
  Object.entries(counts).flatMap(([name, count]) => [
    [
      `Show${name}Items`,
      [visible('folded', false), on('sheet', to({ visible: true }), par(to({ scaleY: [3 / count, 1] }, 260), to({ alpha: [0, 1] }, 120)))],
    ],
    [
      `Hide${name}Items`,
      [on('sheet', par(to({ scaleY: 3 / count }, 180, 'in'), to({ alpha: 0 }, 180, 'in')), to({ visible: false })), visible('folded')],
    ],
  ]),
);

export default [
  scene('PaymentPageBenefits/sceneLargeBenefit.object', large),
  scene('PaymentPageBenefits/sceneSmallBenefit.object', small('PaymentPageBenefits', 50)),
  scene('SideBenefits/sceneLeftSideBenefit.object', small('SideBenefits', 84, -8)),
  scene('SideBenefits/sceneRightSideBenefit.object', small('SideBenefits', 84, 8)),
  scene('PaymentPageBenefits/sceneBenefitScrollItem.object', benefitRow),
  box('RegularLow', 380, 2),
  box('RegularMiddle', 380, 3),
  box('RegularHigh', 380, 4),
  box('WideHigh', 460, 4),
  scene('ExtraBenefitsBoxVer2/sceneScrollItem.object', benefitRow),
  scene('ExtraBenefitsBoxVer2/sceneOnlyItem.object', onlyRow),
  scene('ExtraBenefitsBoxVer2/sceneMoreInfoItem.object', moreInfoRow),
  ...scrollBarScenes('ExtraBenefitsBoxVer2'),
  scene(
    'ExtraBenefitsBoxVer2/sceneBenefitsBox.object',
    container(
      { id: 'benefitsBox', size: [420, 3 * rowHeight + 8], states: unfolding },
      button('fade', { size: [4000, 4000], hidden: true }, fill('#0a0220')),
      folded,
      card(
        themes.night,
        { id: 'sheet', edge: 'gold', size: ['100%', 6 * rowHeight + 80], scale: 1.25, hidden: true },
        text('benefits_title', 'title', { at: 'top', y: 12, size: ['76%', 52], fontSize: 40 }),
        container(
          { margin: [8, 68, 8, 10] },
          list('allBenefits', { size: full, rowLength: rowHeight }),
          sideBar('allBenefits', { id: 'scrollBar', track: 'ui/progress-track', x: -2, size: [6, '92%'] }),
        ),
        closeButton('btnClose', { x: 14, y: -14, size: 54, hidden: true }),
      ),
      column({ id: 'sideBenefits', at: 'right', x: 60, gap: 8 }),
      holder('stampsHolder', { at: 'left', x: -96, size: [90, 180] }),
      captionButton('btnMore', 'benefits_more', { colour: 'blue', at: 'bottom right', x: -10, y: -8, size: [112, 48] }),
    ),
  ),
];

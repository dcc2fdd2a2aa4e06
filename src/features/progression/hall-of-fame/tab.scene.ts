import {
  button,
  column,
  container,
  full,
  holder,
  list,
  looks,
  par,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { glint, halo, progressBar, rays, withIcon } from '../../../framework/look/parts.ts';
import { card, golden, themes, well } from '../../../framework/look/theme.ts';
import { marble, token, velvet } from './theme.ts';

const part = (name: string, root: SourceNode) => scene(`HallOfFame/${name}.object`, root);

const tabScroll = part(
  'Tab/sceneTabScroll',
  container(
    { size: [460, 372], upright: { size: [400, 372] } },
    container(
      { id: 'tabPlace', margin: [0, 54, 0, 0] },
      well({ size: full }),
      list('tabItems', { size: full, margin: [8, 8, 8, 8], gap: 8, rowLength: 96 }),
    ),
    container(
      { at: 'top left', y: 3, size: [190, 40] },
      sprite('ui/clock', { at: 'left', size: [36, 36] }),
      text('', 'label-small', { id: 'tabTimer', size: full, margin: [42, 2, 4, 4], align: 'left' }),
    ),
    button(
      'tabMarketBtn',
      { at: 'top right', size: [196, 46] },
      card(golden, { edge: 'gold' }),
      withIcon(token, 30, text('0', 'label-small', { id: 'tabMarketTxt' }), { at: 'left', x: 14 }),
      text('hallOfFame_shop', 'label-small', { at: 'right', x: -16, size: [80, 30] }),
    ),
  ),
);

const item = (ground: SourceNode, icon: SourceNode) =>
  button(
    'tabItemBtn',
    { size: ['100%', 96] },
    ground,
    icon,
    text('', 'caption', { id: 'tabItemTxt', at: 'top', size: ['100%', 36], margin: [84, 8, 12, 0], fontSize: 23, align: 'left' }),
    progressBar('tabItemProgress', {
      at: 'bottom',
      size: ['100%', 36],
      margin: [80, 0, 92, 10],
      caption: text('', 'label-small', { id: 'tabItemProgressTxt' }),
    }),
    withIcon(token, 32, text('', 'label-small', { id: 'tabItemTokensTxt', fontSize: 26 }), {
      id: 'tabItemReward',
      at: 'bottom right',
      x: -12,
      y: -11,
    }),
  );
const challengeItem = part('Tab/sceneTabChallenge', item(card(velvet), holder('tabItemIcon', { at: 'left', x: 10, size: [64, 64] })));
/** White words stand on it. */
const deepGold = { ...golden, light: '#f0961c', dark: '#98340c' };
const medalItem = part(
  'Tab/sceneTabMedal',
  container(
    { id: 'medalItem', size: ['100%', 96] },
    item(
      looks(
        { id: 'medalTier' },
        {
          BRONZE: card({ ...marble, light: '#d8864c', dark: '#7a3418' }),
          SILVER: card({ ...marble, light: '#9ab0d0', dark: '#44546e' }),
          GOLD: card(deepGold),
          allEarned: card(deepGold, { edge: 'gold' }),
        },
      ),
      container(
        { at: 'left', x: 8, size: [68, 68] },
        sprite('machines/secret', { id: 'machineIcon', size: full, stretch: 'fit' }),
        holder('tabItemIcon', { at: 'bottom right', x: 4, y: 4, size: [36, 36] }),
      ),
    ),
  ),
);

// --- Beside the tab ------------------------------------------------------------------------------------------------

const tipLines = (...first: SourceNode[]) =>
  column(
    { size: ['100%', 'own'], gap: 7 },
    ...first,
    text('', 'label', { id: 'tooltipTitleTxt', size: ['100%', 32], fontSize: 24 }),
    text('', 'caption', { id: 'tooltipDescriptionTxt', size: ['100%', 'own'], wrap: true }),
  );
const tipFoot = (caption?: SourceNode) =>
  row(
    { size: ['100%', 34], gap: 10 },
    progressBar('tooltipProgress', { size: ['100%', 28], colour: 'gold', ...(caption && { caption }) }),
    withIcon(token, 30, text('', 'label-small', { id: 'tooltipTokensTxt' })),
  );
const challengeTip = part(
  'Tab/sceneTooltipChallenge',
  column({ size: ['100%', 'own'], gap: 8 }, tipLines(), tipFoot(text('', 'label-small', { id: 'tooltipProgressTxt' }))),
);
const machineTip = part(
  'Tab/sceneTooltipMachine',
  column(
    { size: ['100%', 'own'], gap: 8 },
    tipLines(
      container(
        { size: [110, 84] },
        sprite('machines/secret', { id: 'machineIcon', size: full, stretch: 'fit' }),
        holder('nextMedal', { at: 'bottom right', x: 14, y: 6, size: [48, 48] }),
      ),
    ),
    tipFoot(),
  ),
);

// --- From the side -------------------------------------------------------------------------------------------------

const kinds = { MACHINE: marble, PROMO: themes.candy, REGULAR: velvet, ALL_TIME: themes.ocean };
const banner = part(
  'SideBanner/sceneSideBannerHolders@',
  container(
    {},
    container(
      { id: 'shade', states: { Show: to({ alpha: [0, 0.9] }, 260), Hide: to({ alpha: 0 }, 180) } },
      halo(580, '#14062a', { at: 'right', x: 60, y: -40, alpha: 0.8, upright: { y: -160 } }),
    ),
    container(
      {
        id: 'sideBanner',
        at: 'right',
        x: -22,
        y: -40,
        size: [330, 296],
        safe: true,
        upright: { y: -160 },
        states: {
          Show: [par(to({ x: [380, 0] }, 420, 'spring'), to({ alpha: [0, 1] }, 120))],
          Hide: par(to({ x: 380 }, 260, 'in'), to({ alpha: 0 }, 260, 'in')),
        },
      },
      looks(
        { id: 'bannerKind' },
        Object.fromEntries(
          Object.entries(kinds).map(([kind, theme]) => [
            kind,
            container(
              {},
              card(theme, { edge: 'gold' }),
              rays(300, theme.glow, { at: 'top', y: -84, alpha: 0.35 }),
              halo(240, theme.glow, { at: 'top', y: -60 }),
            ),
          ]),
        ),
      ),
      holder('iconHolder', { at: 'top', y: -34, size: [140, 140] }),
      glint(54, { at: 'top', x: 58, y: -26 }, 2200),
      text('', 'title', { id: 'titleTxt', at: 'top', y: 108, size: [300, 48], fontSize: 34 }),
      text('', 'caption', { id: 'secondTitleTxt', at: 'top', y: 150, size: [300, 28] }),
      withIcon(token, 46, text('', 'amount', { id: 'tokensTxt', fontSize: 42 }), { id: 'tokensBalance', at: 'top', y: 164 }),
      text('', 'amount', { id: 'amountTxt', at: 'top', y: 176, size: [300, 46], fontSize: 40 }),
      captionButton('buyBtn', 'hallOfFame_checkItOut', { at: 'bottom', y: -16, size: [256, 62], fontSize: 25 }),
      closeButton('cancelBtn', { x: 12, y: -12, size: 52 }),
    ),
  ),
);

export default [tabScroll, challengeItem, medalItem, challengeTip, machineTip, banner];

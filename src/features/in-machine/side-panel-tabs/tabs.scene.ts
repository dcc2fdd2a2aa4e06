import {
  button,
  type Child,
  column,
  container,
  full,
  holder,
  type Look,
  looks,
  on,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
} from '../../../engine/scenes/source.ts';
import { fadingList, halo, sideBar } from '../../../framework/look/parts.ts';
import { card, golden, type Theme, themes } from '../../../framework/look/theme.ts';

const folder = 'MachineSidePanel';
const themeOf = { MIRRORED_OFFERS: themes.royal, SEASONAL_OFFER: themes.jungle, LIMITED_STOCK_OFFER: themes.ruby, REGULAR: themes.house };

const coloured = ({ dark, light }: Theme) => [on('cardGround', to({ tint: dark })), on('cardLight', to({ tint: light }))];
const title = (look: Look = {}) =>
  text('', 'label-small', { id: 'titleTxt', at: 'top', y: 3, size: [102, 24], fontSize: 22, upright: { size: [132, 25] }, ...look });
const unused = (...ids: string[]) => ids.map((id) => text('', 'label-small', { id, hidden: true }));

const item = (look: Look, ...children: SourceNode[]) =>
  container(
    {
      id: 'item',
      size: [118, 132],
      states: Object.fromEntries(Object.entries(themeOf).map(([type, theme]) => [type, coloured(theme)])),
      ...look,
    },
    button('itemBtn', { size: full }, ...children),
  );

const offer = item(
  { size: [118, 166], fit: 1, narrow: { size: [118, 141] }, upright: { size: [150, 132] } },
  card(themes.house, { edge: 'gold' }),
  title({ y: 6, size: [98, 24], narrow: { y: 4 }, upright: { y: 4, size: [130, 25] } }),
  halo(92, '#ffe9a0', { y: -6, alpha: 0.7, narrow: { x: -32, y: 4 }, upright: { x: -44, y: 6 } }),
  holder('iconHolder', { y: -7, size: [46, 46], narrow: { x: -34, y: 4, size: [36, 36] }, upright: { x: -46, y: 6, size: [42, 42] } }),
  holder('pictureHolder', { hidden: true }),
  text('', 'number', {
    id: 'amountTxt',
    y: 28,
    size: [98, 26],
    fontSize: 22,
    narrow: { x: 18, y: 4, size: [68, 28] },
    upright: { x: 22, y: 6, size: [88, 30] },
  }),
  text('', 'label-small', { id: 'leftTxt', at: 'top', y: 30, size: [98, 22], fontSize: 22, tint: '#ffe46a', narrow: { y: 26 } }),
  container(
    { at: 'bottom', y: -9, size: [100, 30], narrow: { y: -7 }, upright: { y: -8, size: [130, 32] } },
    sprite('ui/button-green-small', { size: full }),
    text('', 'button', { id: 'priceTxt', size: full, margin: [6, 1, 6, 4], fontSize: 22 }),
  ),
);

const message = item(
  { size: [118, 110], upright: { size: [150, 132] } },
  card(themes.candy, { edge: 'gold' }),
  holder('pictureHolder', { y: -8, size: [74, 74] }),
  title({ at: 'bottom', y: -9 }),
  holder('iconHolder', { hidden: true }),
  ...unused('amountTxt', 'priceTxt', 'leftTxt'),
);

const promo = item(
  { size: [118, 96], upright: { size: [118, 132] } },
  card(golden, { edge: 'gold' }),
  holder('pictureHolder', { y: -10, size: [58, 58] }),
  text('sidePanel_allDeals', 'label-small', { at: 'bottom', y: -7, size: [112, 25], fontSize: 22 }),
  holder('iconHolder', { hidden: true }),
  ...unused('titleTxt', 'amountTxt', 'priceTxt', 'leftTxt'),
);

const header = row(
  { gap: 10, upright: { flow: 'down' } },
  button('newsFeedBtn', { size: [44, 44] }, sprite('ui/round-purple', { size: full }), sprite('SidePanelTabs/news', { size: [28, 28] })),
  button(
    'giftBtn',
    { size: [44, 44] },
    sprite('ui/round-green', { size: full }),
    looks(
      { id: 'giftIcon' },
      { embedded: sprite('ui/gift', { size: [30, 30] }), dynamic: holder('giftDynamicIconHolder', { size: [32, 32] }) },
    ),
  ),
);

const tiles = (id: string) => [
  fadingList(id, { size: full, gap: 6, snap: 'edge', upright: { flow: 'right' } }),
  sideBar(id, { x: 3, track: 'ui/progress-track', upright: { gone: true } }),
];
const besideTiles = (id: string, list: Child) =>
  column(
    { size: full, gap: 6, upright: { flow: 'right' } },
    holder(id, { size: ['100%', 46], upright: { size: [46, '100%'] } }),
    container({}, list),
  );

export default [
  scene(`${folder}/Deals/sceneDeals@.object`, besideTiles('headerHolder', tiles('contentContainer'))),
  scene(`${folder}/Deals/sceneHeader@.object`, header),
  scene(`${folder}/Deals/sceneOfferItem.object`, offer),
  scene(`${folder}/Deals/sceneInAppItem.object`, message),
  scene(`${folder}/Deals/scenePromoBanner.object`, promo),
  scene(`${folder}/Slots/sceneScrollViewport@.object`, besideTiles('listSortingHolder', tiles('scrollContainer'))),
  scene(
    `${folder}/Slots/sceneSorting.object`,
    button(
      'sortingBtn',
      {
        size: [108, 40],
        upright: { size: [44, 108] },
        states: {
          favorites: [on('byHeart', to({ alpha: 1 })), on('byAge', to({ alpha: 0.3 }))],
          newest: [on('byHeart', to({ alpha: 0.3 })), on('byAge', to({ alpha: 1 }))],
        },
      },
      card(themes.house),
      row(
        { gap: 14, upright: { flow: 'down' } },
        sprite('SidePanelTabs/heart', { id: 'byHeart', size: [28, 28] }),
        sprite('SidePanelTabs/new', { id: 'byAge', size: [28, 28] }),
      ),
    ),
  ),
  scene(
    `${folder}/Slots/sceneSlotCell.object`,
    container(
      { size: [118, 164], narrow: { size: [118, 141] }, upright: { size: [95, 132] } },
      holder('slotHolder', { size: [168, 234], fit: 1 }),
    ),
  ),
];

import {
  area,
  button,
  clip,
  column,
  container,
  full,
  looks,
  on,
  par,
  row,
  scene,
  scrollBar,
  sprite,
  text,
  to,
  visible,
} from '../../engine/scenes/source.ts';
import { mark } from '../../framework/look/buttons.ts';
import { card, themes } from '../../framework/look/theme.ts';
import { betZones } from '../view/big-numbers.ts';

const up = mark('arrow-left', 22, { angle: 90 });
const down = mark('arrow-left', 22, { angle: -90 });
const zoneColours = ['#6ae4ff', '#8dff6a', '#ffd040', '#ff6a5a'];

/** Four lamps, each with the name of its zone. */
const zones = column(
  {
    id: 'panelZones',
    gap: 4,
    columns: 2,
    size: ['100%', 'own'],
    states: Object.fromEntries(
      betZones.map((zone) => [zone, betZones.map((other) => on(`panelZone_${other}`, to({ alpha: other === zone ? 1 : 0.5 }, 160)))]),
    ),
  },
  betZones.map((zone, i) =>
    container(
      { id: `panelZone_${zone}`, size: ['100%', 24] },
      sprite('ui/field', { size: full, tint: zoneColours[i]! }),
      text(`machine_zone_${zone}`, 'caption', { size: full, margin: [10, 1, 10, 2], fontSize: 20 }),
    ),
  ),
);

/** The panel's own arrow is a tab on its upper edge. */
const arrowTab = button(
  'activeArrowBtn',
  {
    at: 'top',
    y: -24,
    size: [64, 26],
    upright: { gone: true },
    states: {
      Up: par(visible('arrowUp'), visible('arrowDown', false)),
      Up1: par(visible('arrowUp', false), visible('arrowDown')),
    },
    state: 'Up',
  },
  card(themes.house, { edge: 'gold' }),
  container({ id: 'arrowUp' }, up),
  container({ id: 'arrowDown', hidden: true }, down),
);

const panel = clip(
  {},
  // Its line is the edge of the bar, from behind which the panel comes.
  container(
    { at: 'bottom', size: ['100%', 0] },
    container(
      { id: 'panelContainer', at: 'top', size: ['100%', 'own'] },
      sprite('kit/highlight', {
        id: 'shadowStates',
        size: full,
        margin: -10,
        tint: '#14042c',
        alpha: 0,
        states: { Show: to({ alpha: 0.45 }, 160), Hide: to({ alpha: 0 }, 160) },
      }),
      card(themes.house, { edge: 'gold' }),
      column(
        { size: ['100%', 'own'], margin: [16, 10, 16, 12], gap: 6 },
        row(
          { id: 'betHeader', size: ['100%', 28] },
          text('machine_base_bet', 'caption', { size: ['46%', 26], align: 'left' }),
          text('', 'number', { id: 'baseBetTxt', size: ['54%', 28], align: 'right', fontSize: 24 }),
        ),
        column(
          { id: 'activeIndicatorsHolder', size: ['100%', 'own'], gap: 6 },
          container({ id: 'ratioIndication', size: ['100%', 52] }, zones),
          // What lies there may stand a little over its edge, such as a card's outline.
          container(
            { id: 'contentsWindow', size: ['100%', 0] },
            area(
              'activeScrollBar',
              { size: full, margin: -6, properties: { Resistance: 0 } },
              column({ id: 'contents', at: 'top', size: ['100%', 'own'], margin: 6, gap: 6 }),
            ),
            scrollBar('activeScrollBar', 'ui/progress-gold', { id: 'activeScrollBarScrollBar', at: 'right', x: 8, size: [5, '100%'] }),
          ),
        ),
      ),
      arrowTab,
    ),
  ),
);

export default [
  scene('BottomBarInSlotFacelift/AboveBetPanelV2/sceneAboveBetPanel.object', panel),
  scene('PRAS/BottomBarInSlotFacelift/AboveBetPanelV2/sceneAboveBetPanel.object', panel),
  scene(
    'BottomBarInSlotFacelift/AboveBetPanelV2/sceneExternalArrow.object',
    button(
      'externalArrowBtn',
      { size: full },
      sprite('ui/round-purple', { size: full }),
      looks({ id: 'externalArrow' }, { arrowUp: up, arrowDown: down }),
    ),
  ),
];

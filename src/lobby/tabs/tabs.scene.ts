import { button, column, container, full, holder, par, row, scene, sound, text, to } from '../../engine/scenes/source.ts';
import { sprite } from '../../engine/scenes/source.ts';
import { closeButton } from '../../framework/look/buttons.ts';
import { tip } from '../../framework/look/controls.ts';
import { badge, spinner, veil } from '../../framework/look/parts.ts';
import { card, golden, themes, well } from '../../framework/look/theme.ts';

const icon = holder('tabIcon', {
  size: [40, 40],
  states: {
    scaleIcon: to({ scale: 1.35, y: -10 }, 240, 'spring'),
    moveIcon: to({ scale: 1, y: 0 }, 200),
    jump: [to({ y: -22, scale: 1.15 }, 180), to({ y: 0, scale: 1 }, 320, 'spring')],
  },
});

const tab = container(
  { id: 'tabContainer', size: ['own', 50] },
  button(
    'tabBtn',
    { size: ['own', 50] },
    card(themes.royal, { edge: 'gold' }),
    container(
      { id: 'tabStates', state: 'off', states: { off: to({ alpha: 0 }, 120), on: to({ alpha: 1 }, 120) }, alpha: 0 },
      card(golden, { edge: 'gold' }),
    ),
    row(
      { gap: 6, margin: [14, 2, 16, 6] },
      icon,
      text('', 'label', { id: 'tabTxt', fontSize: 20, narrow: { gone: true }, upright: { gone: true } }),
    ),
  ),
  badge('tabBadge', '1', { at: 'top right', x: 6, y: -10 }),
);

const area = (id: string, index: number, height: number) =>
  holder(
    id,
    { size: ['own', 'own'], minSize: [400, height] },
    container({ id: `loading${index}` }, well({ size: full }), spinner({ scale: 0.5 })),
  );

const { royal } = themes;
const tabCard = container(
  {
    id: 'tabCard',
    at: 'bottom left',
    safe: true,
    y: -124,
    size: ['own', 'own'],
    pivot: 'bottom left',
    upright: { y: -226, scale: 1.5 },
    state: 'closed',
    states: {
      closed: to({ visible: false }),
      show: [sound('popup-open', 0.6), par(to({ visible: true, alpha: [0, 1] }, 120), to({ scale: [0.7, 1] }, 260, 'spring'))],
      hide: to({ scale: 0.85, alpha: 0, visible: false }, 140, 'in'),
    },
  },
  veil,
  sprite('kit/card', { id: 'frameGround', size: full, tint: royal.dark }),
  sprite('kit/card-light', { id: 'frameLight', size: full, tint: royal.light }),
  sprite('kit/card-edge', { size: full }),
  column(
    { gap: 10, margin: [16, 10, 16, 18] },
    text('', 'label', { id: 'tabCardTxt', y: -4, size: [320, 44], fontSize: 32 }),
    area('mainAreaHolder', 0, 240),
    area('optionalAreaHolder', 1, 88),
    area('promoAreaHolder', 2, 88),
  ),
  closeButton('tabCloseBtn', { x: 14, y: -8, size: 52 }),
);

const tooltip = tip(themes.royal, {
  id: 'tabTooltip',
  states: { show: to({ scale: [0.8, 1], alpha: [0, 1] }, 220, 'spring'), hide: to({ alpha: 0 }, 160, 'in') },
});

export default [
  scene('Tabs/sceneTab.object', tab),
  scene('Tabs/sceneCard@.object', tabCard),
  scene('Tabs/sceneTooltip.object', tooltip),
  scene(
    'Tabs/sceneLobbyPanel.object',
    row({ id: 'tabsPanel', at: 'bottom left', gap: 8, fit: 1, upright: { at: 'middle', gap: 5, scale: 0.7 } }),
  ),
  scene('Tabs/sceneMachinePanel@.object', column({ id: 'tabsPanel', gap: 8, upright: { flow: 'down', columns: 2, gap: 6 } })),
];

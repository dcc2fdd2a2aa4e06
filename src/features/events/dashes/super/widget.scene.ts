import { container, full, holder, row, scene, sprite, text, visible } from '../../../../engine/scenes/source.ts';
import { priceButton, tip } from '../../../../framework/look/controls.ts';
import { card, golden } from '../../../../framework/look/theme.ts';
import { powerful } from '../theme.ts';

const stages = [1, 2, 3] as const;

/** A light for each stage that is reached, and how many times the points count. */
const icon = container(
  {
    id: 'stageIcon',
    size: full,
    state: 'Stage0',
    states: Object.fromEntries([0, ...stages].map((stage) => [`Stage${stage}`, stages.map((one) => visible(`light${one}`, one <= stage))])),
  },
  sprite('Dashes/MachineIcon/bolt', { at: 'top', size: [62, 62] }),
  row(
    { at: 'bottom', y: 2, size: ['own', 16], gap: 3 },
    stages.map((stage) =>
      container(
        { size: [16, 16] },
        sprite('kit/disc', { size: full, tint: powerful.dark }),
        sprite('kit/disc', { id: `light${stage}`, size: full, margin: 2, tint: golden.light }),
      ),
    ),
  ),
  container(
    { id: 'stageMultiplier', at: 'top right', x: 14, y: -8, size: [50, 34], hidden: true },
    card(golden, { edge: 'gold' }),
    text('', 'label-small', { id: 'stageMultiplierTxt', size: full, margin: [4, 2, 4, 4], fontSize: 22 }),
  ),
);

export default [
  scene('DashesFacelift/WidgetCustomView/sceneSharpDasherIcon.object', icon),
  scene(
    'DashesFacelift/WidgetCustomView/sceneWidgetCustomTooltipWithBonus.object',
    tip(
      powerful,
      { width: 250 },
      text('dashes_stageBonus', 'label', { size: ['100%', 'own'], wrap: true, fontSize: 25 }),
      holder('bonusRewardItemHolder', { size: [96, 96] }),
    ),
  ),
  scene(
    'DashesFacelift/WidgetCustomView/sceneExtraTimeTooltip.object',
    tip(
      powerful,
      { width: 300 },
      text('', 'label', { id: 'offerTxt', size: ['100%', 'own'], wrap: true, fontSize: 25 }),
      priceButton('buyBtn', { size: [220, 68] }),
    ),
  ),
];

import { column, container, looks, on, row, scene, sprite, text, to, visible } from '../../../engine/scenes/source.ts';
import { card, golden, themes } from '../../../framework/look/theme.ts';

const panel = container(
  {
    id: 'anteBetPanel',
    size: [264, 'own'],
    states: {
      enabled: [on('anteGround', to({ saturation: 1 })), visible('anteNone', false), visible('anteBaseBetTxt')],
      disabled: [on('anteGround', to({ saturation: 0.2 })), visible('anteNone'), visible('anteBaseBetTxt', false)],
    },
  },
  container({ id: 'anteGround' }, card(themes.royal)),
  column(
    { size: ['100%', 'own'], margin: [12, 8, 12, 10], gap: 4 },
    row(
      { size: ['100%', 24] },
      text('antebet_panel', 'caption', { size: ['56%', 22], align: 'left' }),
      text('', 'label-small', { id: 'anteBaseBetTxt', size: ['44%', 24], align: 'right', fontSize: 22 }),
    ),
    text('antebet_none', 'caption', { id: 'anteNone', size: ['100%', 20], hidden: true }),
    column({ id: 'featuresContainer', size: ['100%', 'own'], gap: 4 }),
  ),
);

const item = container(
  { size: [240, 36] },
  card(golden),
  looks(
    { id: 'anteBetFeature', at: 'left', x: 8, size: [30, 30] },
    {
      Other: sprite('ui/star', { size: [30, 30] }),
      Quest: sprite('GlimQuestV3/FeatureWidget/logo', { size: [30, 30] }),
      GlimHeroes: sprite('ui/icon-bolt', { size: [30, 30] }),
    },
  ),
  text('', 'label-small', { id: 'anteBetAmountTxt', at: 'right', x: -12, size: [180, 28], align: 'right', fontSize: 22 }),
);

export default [scene('Antebet/Panel/scenePanel.object', panel), scene('Antebet/Panel/sceneFeatureItem.object', item)];

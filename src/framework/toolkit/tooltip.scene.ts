import { column, container, holder, row, scene, type SourceNode, text } from '../../engine/scenes/source.ts';
import { tip } from '../look/controls.ts';
import { themes } from '../look/theme.ts';
import { rewardTile } from '../look/tiles.ts';

const part = (name: string, root: SourceNode) => scene(`FeatureToolkit/Tooltip/sceneTooltip${name}.object`, root);
const line = { size: ['100%', 'own'] } as const;

export default [
  part('Bg', tip({ ...themes.night, light: '#2e2078', dark: '#241660' }, { width: 280 })),
  part('Image', container({ id: 'imageItem', size: ['100%', 84], upright: { size: ['100%', 60] } }, holder('tooltipImage'))),
  part('Text', container({ id: 'textItem', ...line }, text('', 'amount', { id: 'tooltipText', size: ['100%', 36], fontSize: 28 }))),
  part('TextBlock', text('', 'body', { id: 'tooltipText', ...line, wrap: true, fontSize: 25 })),
  part('Items', container({ id: 'item', size: ['own', 'own'] }, column({ id: 'tooltipItems', size: ['own', 'own'], gap: 12 }))),
  part('ItemLine', row({ id: 'tooltipLine', size: ['own', 'own'], gap: 14 })),
  part('Item', rewardTile(themes.house, { size: [92, 98] })),
];

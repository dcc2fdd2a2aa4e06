import { container, full, holder, looks, par, scene, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, withIcon } from '../look/parts.ts';
import { card, themes } from '../look/theme.ts';
import { portrait } from '../look/tiles.ts';
import { rankLooks } from './rank-looks.ts';

const byStatus = (draw: (light: string, dark: string) => SourceNode) =>
  looks({ id: 'rankStatus' }, Object.fromEntries(Object.entries(rankLooks).map(([status, [light, dark]]) => [status, draw(light, dark)])));

const ranks = (ending: string, scale: number) => [
  scene(
    `FeatureToolkit/Rank/sceneUserLevel${ending}.object`,
    container(
      { size: [58, 40], scale: ending ? 0.75 : 1 },
      byStatus((light, dark) => card({ ...themes.house, light, dark }, { edge: 'gold' })),
      text('', 'label', { id: 'levelTxt', size: [50, 36], fontSize: 29 }),
    ),
  ),
  scene(
    `FeatureToolkit/Rank/sceneUserIcon${ending}.object`,
    container(
      { size: [128 * scale, 128 * scale] },
      sprite('kit/disc', { size: full, margin: -3, tint: '#2b0a3d' }),
      byStatus((light, dark) =>
        container({}, sprite('kit/disc', { size: full, tint: dark }), sprite('kit/disc-light', { size: full, tint: light })),
      ),
      portrait('avatar', 102 * scale),
      holder('compactLevel', { at: 'bottom right', x: 8, size: [44, 32] }),
      holder('wideLevel', { at: 'bottom', y: 12, size: [44, 32] }),
    ),
  ),
];

/** As large as a machine's side panel is wide. */
const coinsFly = container(
  {
    id: 'coinsFly',
    size: [186, 164],
    fit: 1,
    states: {
      show: [par(to({ scale: [0.3, 1] }, 360, 'spring'), to({ alpha: [0, 1] }, 120)), wait(1100), to({ alpha: 0, y: -60 }, 240, 'in')],
    },
  },
  halo(300, '#ffe46a', { alpha: 1 }),
  card(themes.night, { edge: 'gold' }),
  sprite('ui/coins-4', { at: 'top', y: -6, size: [140, 110] }),
  withIcon('ui/coin', 32, text('', 'amount', { id: 'coinsTxt', fontSize: 32 }), { at: 'bottom', y: -10, size: [170, 'own'], fit: 0.92 }),
);

export default [...ranks('', 1), ...ranks('Small', 0.56), scene('FeatureToolkit/SidePanel/sceneCoinsFly.object', coinsFly)];

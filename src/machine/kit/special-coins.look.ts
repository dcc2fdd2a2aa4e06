import { container, par, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { likeSymbol, spark } from '../look/parts.ts';
import { sparkScene, type SpecialIconType, specialScene } from './special-coins.ts';

const looks: Readonly<Record<SpecialIconType, readonly [picture: string, ground: string, light: string]>> = {
  Gatherer: ['ui/bag', 'red', '#ff6a2e'],
  Doubler: ['ui/coins-2', 'blue', '#5ad8ff'],
  Booster: ['ui/icon-bolt', 'purple', '#e070ff'],
  Reviver: ['ui/clock', 'green', '#60ff80'],
  Repeater: ['ui/star', 'purple', '#ffe46a'],
};

function special(type: SpecialIconType): SourceNode {
  const [picture, ground, light] = looks[type];
  return container(
    {
      ...likeSymbol,
      states: {
        show: [sound('scatter-3'), par(to({ scale: [0.3, 1.3] }, 380, 'spring'), to({ alpha: [0, 1] }, 120)), wait(350)],
        hide: to({ scale: 0.8, alpha: 0 }, 220, 'in'),
      },
    },
    rays(300, light, { alpha: 1, blend: 'add' }),
    halo(190, '#0a0220', { alpha: 1 }),
    sprite(picture, { y: -16, size: [104, 104], stretch: 'fit' }),
    sprite(`ui/meter-${ground}`, { y: 46, size: [150, 44] }),
    text(`machine_special_${type}`, 'label', { y: 45, size: [128, 32], fontSize: 25 }),
  );
}

export const specialCoinScenes = (types: readonly SpecialIconType[]): Record<string, SourceNode> =>
  types.length ? { [sparkScene]: spark('#ffe46a'), ...Object.fromEntries(types.map((type) => [specialScene(type), special(type)])) } : {};

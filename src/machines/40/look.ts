import { container, on, par, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { likeSymbol, type Look } from '../../machine/look/parts.ts';
import { coreScenes } from '../../machine/presentation.ts';

/** The scatters of the first, third and fifth reel hide a gem each; those between show that of the first. */
const gemOf = { icon_1: 'sapphire', icon_1_2: 'emerald', icon_1_4: 'ruby' };
const tints = { sapphire: '#5ab8ff', emerald: '#5aff9a', ruby: '#ff6a7a' } as const;

const scatter = (id: string, gem: keyof typeof tints): SourceNode =>
  container(
    {
      id,
      states: {
        win: [
          sound('scatter-2', 0.7),
          par(
            on('body', to({ scale: 1.12 }, 220, 'spring')),
            on('light', to({ alpha: [0, 1] }, 220)),
            on('gem', to({ y: [20, -46], scale: [0.2, 0.9], alpha: [0, 1] }, 420, 'spring')),
          ),
          wait(420),
          par(on('body', to({ scale: 1 }, 200)), on('light', to({ alpha: 0 }, 260)), on('gem', to({ scale: 0.2, alpha: 0 }, 240, 'in'))),
        ],
      },
    },
    container(
      likeSymbol,
      container({ id: 'light', alpha: 0 }, rays(260, tints[gem], { turnMs: 5000 })),
      sprite('symbols/40-scatter', { id: 'body' }),
      sprite(`symbols/${gem}`, { id: 'gem', alpha: 0 }),
    ),
  );

/** The locker of each reel has a number of its own, and its door jolts open. */
const locker = (reel: number): SourceNode =>
  container(
    {
      id: `icon_0_${reel}`,
      states: {
        win: [
          sound('scatter-1', 0.8),
          on('door', to({ angle: -7 }, 90), to({ angle: 7 }, 90), to({ angle: 0 }, 90)),
          par(on('light', to({ alpha: [0, 1] }, 260)), on('door', to({ scaleX: 0.72 }, 300, 'spring'))),
          wait(300),
          par(on('light', to({ alpha: 0 }, 200)), on('door', to({ scaleX: 1 }, 200))),
        ],
      },
    },
    container(
      likeSymbol,
      halo(230, '#ffe46a', { id: 'light', alpha: 0, blend: 'add' }),
      container(
        { id: 'door', pivot: 'left' },
        sprite('symbols/40-bonus'),
        text(`${reel + 1}`, 'label', { y: 46, size: [40, 30], fontSize: 26 }),
      ),
    ),
  );

export const look: Look = () => ({
  scenes: {
    [coreScenes.icons]: container(
      {},
      Object.entries(gemOf).map(([id, gem]) => scatter(id, gem as keyof typeof tints)),
      [0, 1, 2, 3, 4].map(locker),
    ),
  },
});

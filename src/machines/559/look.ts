import { container, full, row, type SourceNode, sprite } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { choiceCard, pickScene } from '../../machine/kit/pick-bonus.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import { worldStage } from '../../machine/look/world.ts';
import { waters } from './machine.ts';

/** Five reels in small. Those that will be mirrored shine. */
const smallReels = (mirrored: number): SourceNode =>
  row(
    { y: 62, gap: 5, size: ['own', 'own'] },
    [0, 1, 2, 3, 4].map((reel) => {
      const isMirrored = reel > 0 && reel <= mirrored;
      return container(
        { size: [38, 70] },
        sprite('ui/inset', { size: full }),
        isMirrored && [halo(90, '#8ae8ff', { alpha: 0.9 }), sprite('559/swan', { size: [36, 36], y: -15 })],
        isMirrored && sprite('559/swan', { size: [36, 36], y: 17, angle: 180, alpha: 0.55 }),
      );
    }),
  );

export const look: Look = (theme) => ({
  scenes: {
    'slot/bonus/lake.object': pickScene(
      'machine_choose',
      worldStage(theme, '#a8c8e8', '#c8f4ff'),
      waters.map(({ mirrored }, item) =>
        choiceCard(theme, { item, count: waters.length, caption: `machine_lake_${item}`, light: '#d8f8ff' }, smallReels(mirrored)),
      ),
    ),
  },
});

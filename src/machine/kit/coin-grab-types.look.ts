import type { Size } from '../../engine/nodes/values.ts';
import { container, full, type SourceNode, sprite } from '../../engine/scenes/source.ts';
import { range } from '../../runtime/numbers.ts';

const filled = new Set([1, 3, 7, 8, 10, 14]);

/** For the popup before the respins: one of the boards that will play, small, with its first coins. */
export const smallBoard = (panel: string, coin: string, cell: Size): SourceNode =>
  container(
    { size: [5 * cell.width + 2, 3 * cell.height + 2] },
    sprite(panel, { size: full, margin: -9 }),
    container(
      { size: full, flow: 'down', columns: 5 },
      range(15).map((i) =>
        container(
          { size: [cell.width, cell.height] },
          sprite('ui/inset', { size: full, margin: 2 }),
          filled.has(i) && sprite(coin, { size: [0.9 * cell.width, 0.9 * cell.width] }),
        ),
      ),
    ),
  );

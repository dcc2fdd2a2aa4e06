import { full, looks, text } from '../../engine/scenes/source.ts';
import type { KitLook } from '../look/kit.ts';
import { plaque } from '../look/parts.ts';

/** It covers the counter of free spins. */
export const respinPlaque = {
  ...plaque(
    'respinCounter',
    340,
    'ui/meter-green',
    looks(
      { id: 'txt_respins', at: 'left', x: 20, size: [170, 36] },
      {
        spins: text('machine_respins', 'label', { size: full, fontSize: 27 }),
        spin: text('machine_respin', 'label', { size: full, fontSize: 27 }),
      },
    ),
    text('', 'amount', { id: 'txt_respinsLeft', at: 'right', x: -18, size: [60, 44], fontSize: 38 }),
  ),
  order: 1,
};

export const respinCounter: KitLook<'respinCounter'> = () => ({ around: { reels: respinPlaque } });

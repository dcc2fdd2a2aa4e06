/** Red dots in the panel beside the reels. */

import { notify, type Notification } from '../../../machine/side-panel/api.ts';
import type { Host } from '../../../runtime/host.ts';

type Of<P extends Notification['panel']> = Omit<Extract<Notification, { readonly panel: P }>, 'panel'>;
/** What the dot is for. Of several, the first in this order counts. */
interface RedDotOptions {
  readonly feature?: Of<'features'>;
  readonly gift?: Of<'gifts'>;
  readonly mission?: Of<'missions'>;
  readonly clan?: Of<'clan'>;
  readonly offers?: Of<'offers'>;
}
const panels = { feature: 'features', gift: 'gifts', mission: 'missions', clan: 'clan', offers: 'offers' } as const;

export interface RedDot {
  /** The player has seen to what it is for. */
  waitConsumed(): Promise<void>;
  dispose(): void;
}

/** The dot stays until the player has seen to it, it is disposed of, or its owner ends. */
export function produceMspRedDot(owner: Host, options: RedDotOptions): RedDot {
  const kind = (Object.keys(panels) as (keyof typeof panels)[]).find((key) => options[key] !== undefined);
  if (!kind) throw new Error('produceMspRedDot: Invalid red dot options');
  const { consumed, dispose } = notify(owner, { ...options[kind], panel: panels[kind] } as Notification);
  return { waitConsumed: () => consumed, dispose };
}

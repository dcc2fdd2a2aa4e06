import type { Watchable } from '../../../../runtime/observable.ts';
import type { GlimClubData } from '../server.ts';

export type ArenaResult = 'CLOSE' | 'MACHINES' | { readonly machineId: number };

/** What the pages of an open popup share. */
export interface ArenaVisit {
  readonly data: Watchable<GlimClubData> & { readonly value: GlimClubData };
  readonly close: (result: ArenaResult) => void;
}

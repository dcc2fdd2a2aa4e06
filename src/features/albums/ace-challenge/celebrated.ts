/** Which milestones the player has celebrated. How many aces they have says little: some servers stop counting with the last milestone. */

import type { Host } from '../../../runtime/host.ts';
import { byKey, int } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { knownAlbums } from '../glim-cards/api.ts';

/** How many of each album and round. */
const Notes = saved({ 'AceChallenge.Celebrated': byKey(int) });

/** Each round of an album has a challenge of its own. */
export async function roundOf(host: Host, albumId: number): Promise<string> {
  const album = (await host.ask(knownAlbums)).find(({ id }) => id === albumId);
  return `${albumId}/${album?.iteration ?? 1}`;
}
export const celebratedIn = (host: Host, round: string): number => host.get(Notes)['AceChallenge.Celebrated'][round] ?? 0;
export function rememberCelebrated(host: Host, round: string, milestones: number): void {
  const notes = host.get(Notes);
  notes['AceChallenge.Celebrated'] = { ...notes['AceChallenge.Celebrated'], [round]: milestones };
}

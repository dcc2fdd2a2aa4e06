import { compareVersions } from '../../../runtime/server/version.ts';
import type { Versions } from './server.ts';

/** The first in the list, as at the start: to take a broken version back, the operators put an older one before it. */
export const newestOf = ({ versions }: Versions) => versions.find(({ releaseType }) => releaseType === 'Stable');

/** What the newest stable version means for somebody who plays another one. Nobody is forced to one that can't be had, `missed`. */
export function updateFor(versions: Versions, mine: string, missed?: string | null): 'none' | 'offered' | 'forced' {
  const newest = newestOf(versions);
  if (!newest || compareVersions(newest.version, mine) <= 0 || versions.ignoreUpdateVersions.includes(mine)) return 'none';
  const { severity, forceUpdateFromVersion: tooOld, excludedVersions } = newest;
  const isTooOld = tooOld !== '' && compareVersions(mine, tooOld) <= 0;
  const isForced = severity === 'Critical' || isTooOld || excludedVersions.includes(mine);
  return isForced && newest.version !== missed ? 'forced' : 'offered';
}

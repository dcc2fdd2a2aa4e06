import { compareVersions } from '../../../runtime/server/version.ts';
import type { Versions } from './server.ts';

export const newestOf = ({ versions }: Versions) =>
  versions.filter(({ releaseType }) => releaseType === 'Stable').sort((a, b) => compareVersions(b.version, a.version))[0];

/** What the newest stable version means for somebody who plays another one. */
export function updateFor(versions: Versions, mine: string): 'none' | 'offered' | 'forced' {
  const newest = newestOf(versions);
  if (!newest || compareVersions(newest.version, mine) <= 0) return 'none';
  const { severity, forceUpdateFromVersion: tooOld, excludedVersions } = newest;
  const isTooOld = tooOld !== '' && compareVersions(mine, tooOld) <= 0;
  return severity === 'Critical' || isTooOld || excludedVersions.includes(mine) ? 'forced' : 'offered';
}

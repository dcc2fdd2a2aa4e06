import type { Host } from '../runtime/host.ts';
import { type BonusGameEntry, ownBonusGames } from './api.ts';

const files = import.meta.glob<BonusGameEntry | readonly BonusGameEntry[]>('../**/bonus-games.ts', { import: 'default', eager: true });

/** The first that serves the type, to the letter. */
export function findBonusGame(host: Host, type: string): BonusGameEntry {
  const entries = [...Object.values(files).flat(), ...host.get(ownBonusGames).value];
  const entry = entries.find(({ types }) => types.includes(type));
  if (entry) return entry;
  const known = entries.flatMap(({ types }) => types).join(', ');
  throw new Error(`Nobody plays the bonus game "${type}". Known are ${known || 'none'}.`);
}

import type { SocialGameEntry } from './team-game.ts';

const files = import.meta.glob<readonly SocialGameEntry[]>('./*/social-games.ts', { import: 'default', eager: true });
const entries = Object.values(files).flat();

/** Of either generation, if anybody plays it here. */
export const findGame = (type: string): SocialGameEntry | undefined => entries.find(({ config }) => config.gameId === type);

/** A type that nobody answers is an error. */
export function activator(type: string): SocialGameEntry {
  const found = entries.find((entry) => 'socialBonusType' in entry && entry.socialBonusType === type);
  if (found) return found;
  throw new Error(`Nobody plays the team game "${type}". Known are ${entries.map(({ config }) => config.gameId).join(', ') || 'none'}.`);
}
/** The same for the second generation, of which nobody need answer. */
export const activatorTS = (type: string): SocialGameEntry | undefined =>
  entries.find((entry) => 'socialBonusTypeTS' in entry && entry.socialBonusTypeTS === type);

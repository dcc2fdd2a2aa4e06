/** The steps and tiers through which the player goes when they found a clan. */

import { type Tier, tiers } from '../../../offers/loyalty/api.ts';

export type ClanCreateStep = 'PROFILE' | 'LOGO' | 'SETTINGS' | 'OVERVIEW' | 'SUBMIT';

export const creationSettings = {
  tiers,
  steps: ['PROFILE', 'LOGO', 'SETTINGS', 'OVERVIEW', 'SUBMIT'],
  logoItemsPerRow: 8,
  logoItemsPerColumn: 3,
  MAX_NAME_CHARACTERS_LIMIT: 20,
  MAX_DESCRIPTION_CHARACTERS_LIMIT: 120,
} as const satisfies { readonly tiers: readonly Tier[]; readonly steps: readonly ClanCreateStep[]; readonly [setting: string]: unknown };

/** The neighbour in a list; at its end, and for what isn't in it, the entry itself. */
const beside = <T>(list: readonly T[], entry: T, by: 1 | -1): T => {
  const place = list.indexOf(entry);
  return (place >= 0 && list[place + by]) || entry;
};

export const getNextStep = (step: ClanCreateStep): ClanCreateStep => beside<ClanCreateStep>(creationSettings.steps, step, 1);
export const getPreviousStep = (step: ClanCreateStep): ClanCreateStep => beside<ClanCreateStep>(creationSettings.steps, step, -1);

/** The programme numbers its tiers from 1, and 0 asks for none. A tier above all that we know counts as the highest of them. */
export const tierNumbered = (number: number): Tier => tiers[Math.max(number, 1) - 1] ?? tiers.at(-1)!;
export const numberOf = (tier: Tier): number => tiers.indexOf(tier) + 1;

/** Nobody asks for more than they have themselves. */
export function getNextTier(tier: Tier, maxTier: Tier): Tier {
  const next = beside(tiers, tier, 1);
  return tiers.indexOf(next) <= tiers.indexOf(maxTier) ? next : tier;
}
export const getPreviousTier = (tier: Tier): Tier => beside(tiers, tier, -1);

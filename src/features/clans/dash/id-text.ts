/** Ids that are kept in one text, each with a comma behind it: "7,12,". */

/** So long may such a text be. */
const longestIdText = 500;

export const idsIn = (kept: string): string[] => kept.split(',').filter(Boolean);

/** The oldest ids make room for new ones. */
export function withIds(kept: string, ids: readonly string[], longest = longestIdText): string {
  const known = new Set(idsIn(kept));
  const whole =
    kept +
    ids
      .filter((id) => !known.has(id) && known.add(id))
      .map((id) => `${id},`)
      .join('');
  return whole.length <= longest ? whole : whole.slice(whole.indexOf(',', whole.length - longest - 1) + 1);
}

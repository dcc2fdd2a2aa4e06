import { conditionsOf, type Edition } from './config-key.ts';

/** More would not fit into the weight of a value. */
const maxTags = 32;

/** Sections of the remote configuration, each from key to value. */
export type ConfigDocument = Readonly<Record<string, Readonly<Record<string, unknown>>>>;

/**
 * The values by `section:key`, and by that as a constant: `links:terms_of_service` is `LINKS_TERMS_OF_SERVICE` too. Those of
 * the section `client` have their bare key, which counts before a constant of the same name. Sections and keys may be qualified:
 * the value with most tags counts, then the one with the more important tags, then one for a range of versions.
 */
export function configFrom(document: ConfigDocument, edition: Edition = {}): Readonly<Record<string, unknown>> {
  if ((edition.tags?.length ?? 0) > maxTags) throw new Error('Max 32 prefixes');
  const best = new Map<string, { readonly weight: number; readonly value: unknown }>();
  for (const [sectionKey, values] of Object.entries(document)) {
    const section = read(sectionKey, edition);
    if (!section || !values || typeof values !== 'object') continue;
    for (const [itemKey, value] of Object.entries(values)) {
      const item = read(itemKey, edition);
      if (!item || value === null) continue; // the next best one counts
      const key = section.name === 'client' ? item.name : `${section.name}:${item.name}`;
      const ranges = section.ranges.length + item.ranges.length;
      const weight = weightOf(new Set([...section.tags, ...item.tags]), edition) + ranges / (ranges + 1);
      if (weight >= (best.get(key)?.weight ?? 0)) best.set(key, { weight, value });
    }
  }
  const values = Array.from(best, ([key, { value }]) => [key, value] as const);
  const constants = values.filter(([key]) => key.includes(':')).map(([key, value]) => [constantOf(key), value] as const);
  return Object.fromEntries([...constants, ...values]);
}

const constantOf = (key: string) =>
  key
    .replace(/([a-z])(?=[A-Z])/g, '$1_')
    .replace(/\W/g, '_')
    .toUpperCase();

/** A key with its conditions, or nothing if it is not meant for this client. */
function read(key: string, edition: Edition) {
  const name = /^[-(].*[-)](?<name>[^-()]+)$/.exec(key)?.groups?.['name'];
  if (!name) return { name: key.replace(/^-/, ''), tags: [], ranges: [] };
  const conditions = conditionsOf(key);
  return conditions.holdFor(edition) ? { name, ...conditions } : undefined;
}

/** One more tag weighs more than all places in the list together. */
function weightOf(tags: ReadonlySet<string>, { tags: known = [] }: Edition): number {
  let places = 0;
  for (const tag of tags) places += 2 ** (known.length - 1 - known.indexOf(tag));
  return tags.size * 2 ** known.length + places;
}

export async function loadConfig(address: string, edition?: Edition): Promise<Readonly<Record<string, unknown>>> {
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`The configuration ${address} cannot be had: status ${answer.status}.`);
  return configFrom((await answer.json()) as ConfigDocument, edition);
}

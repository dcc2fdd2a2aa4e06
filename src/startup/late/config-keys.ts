import { conditionsOf, type Edition } from '../../runtime/server/config-key.ts';
import type { ConfigDocument } from '../../runtime/server/config.ts';

/** The value of a name in a section. Of the keys that are meant for this app, the first with most conditions counts. */
export function getKey(section: ConfigDocument[string] | undefined, name: string, edition: Edition): unknown {
  let plain: unknown;
  let best = { conditions: 0, value: undefined as unknown };
  for (const [key, value] of Object.entries(section ?? {})) {
    if (key.split('-').at(-1) !== name) continue;
    const { tags, ranges, holdFor } = conditionsOf(key);
    const conditions = tags.length + ranges.length;
    if (conditions === 0) plain = value;
    else if (conditions > best.conditions && holdFor(edition)) best = { conditions, value };
  }
  return best.value ?? plain;
}

import type { ConfigDocument, Edition } from '../../runtime/server/config.ts';
import { compareVersions } from '../../runtime/server/version.ts';

/**
 * The value of a name in a section. Keys say for whom they are: `-Google-(6.150.0-)-coins` is for that store, from that
 * version of the app on. Of those that are meant for this app, the first with most conditions counts.
 */
export function getKey(section: ConfigDocument[string] | undefined, name: string, { tags = [], version }: Edition): unknown {
  let plain: unknown;
  let best = { conditions: 0, value: undefined as unknown };
  for (const [key, value] of Object.entries(section ?? {})) {
    if (key.split('-').at(-1) !== name) continue;
    const holding = [
      ...(key.match(/(?<=-)[0-z]+(?=-)/g) ?? []).map((tag) => tags.includes(tag)),
      ...(key.match(/\(.*?\)/g) ?? []).map((range) => isIn(range, version)),
    ];
    if (holding.length === 0) plain = value;
    else if (holding.every(Boolean) && holding.length > best.conditions) best = { conditions: holding.length, value };
  }
  return best.value ?? plain;
}

/** `(-1.2.3)` is up to that version, `(1.2.3-)` from it on, `(1.2.3)` that one. */
function isIn(range: string, version: string | undefined): boolean {
  const bound = range.match(/\d+/g)?.slice(0, 3);
  if (!version || bound?.length !== 3) return false;
  const difference = compareVersions(version, bound.join('.'));
  if (range.startsWith('(-')) return difference <= 0;
  return range.endsWith('-)') ? difference >= 0 : difference === 0;
}

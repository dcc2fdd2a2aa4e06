import { unescape } from '../runtime/base/uri.ts';

/** The machine that a link asks for: `?gameid=350`, or the same within `deep_link_value`, as advertisers send it. */
export function machineIn(link: string): number | undefined {
  const [query, nested] = queriesOf(link);
  return idIn(query) ?? idIn(nested);
}

const idIn = (query: Query) => Number.parseInt(query.get('gameid') ?? '', 10) || undefined;

/** Another parameter of a link, in either place. */
export function parameterIn(link: string, name: string): string | undefined {
  const [query, nested] = queriesOf(link);
  return query.get(name) ?? nested.get(name) ?? undefined;
}

type Query = ReadonlyMap<string, string>;

function queriesOf(link: string): readonly [Query, Query] {
  const query = queryIn(/\?([^#]*)/.exec(link)?.[1] ?? '');
  return [query, queryIn(unescape(query.get('deep_link_value') ?? ''))];
}

/** Anybody can write a link, and the `URLSearchParams` of a phone's host fail at a broken escape. The first value of a name counts. */
function queryIn(text: string): Query {
  const pairs = text.split('&').map((pair) => {
    const [name = '', ...value] = pair.replaceAll('+', ' ').split('=');
    return [unescape(name), unescape(value.join('='))] as const;
  });
  return new Map(pairs.reverse());
}

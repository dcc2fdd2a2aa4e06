/** The machine that a link asks for: `?gameid=350`, or the same within `deep_link_value`, as advertisers send it. */
export function machineIn(link: string): number | undefined {
  const [query, nested] = queriesOf(link);
  return idIn(query) ?? idIn(nested);
}

const idIn = (query: URLSearchParams) => Number.parseInt(query.get('gameid') ?? '', 10) || undefined;

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** Another parameter of a link, in either place. */
export function parameterIn(link: string, name: string): string | undefined {
  const [query, nested] = queriesOf(link);
  return query.get(name) ?? nested.get(name) ?? undefined;
}

function queriesOf(link: string): readonly [URLSearchParams, URLSearchParams] {
  const query = new URLSearchParams(/\?([^#]*)/.exec(link)?.[1] ?? '');
  return [query, new URLSearchParams(decoded(query.get('deep_link_value') ?? ''))];
}

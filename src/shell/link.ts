/** The machine that a link asks for: `?gameid=350`, or the same within `deep_link_value`, as advertisers send it. */
export function machineIn(link: string): number | undefined {
  const query = new URLSearchParams(/\?([^#]*)/.exec(link)?.[1] ?? '');
  return idIn(query) ?? idIn(new URLSearchParams(decoded(query.get('deep_link_value') ?? '')));
}

const idIn = (query: URLSearchParams) => Number.parseInt(query.get('gameid') ?? '', 10) || undefined;

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

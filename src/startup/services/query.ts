/** The query of a link. Anybody can write one, so a part that can't be read counts as missing. */
export function pairsOf(link: string): Readonly<Record<string, string>> {
  const query = link.includes('?') ? link.split('?')[1]! : link;
  const pairs = query.split('&').map((pair) => pair.split('=').map(decoded));
  return Object.fromEntries(pairs.flatMap(([key, value = '']) => (key ? [[key, value]] : [])));
}

/** Empty when it is no part of an address. */
export function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return '';
  }
}

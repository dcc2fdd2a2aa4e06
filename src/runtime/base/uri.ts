/** No address may be longer. */
const LONGEST = 65_520;

/** The address of a text; paths of files, also "\\server\share", become file addresses. */
export function uriOf(text: string): URL {
  const file = /^\\\\|^\//.test(text)
    ? `file://${text.startsWith('/') ? text.replace(/^\/+/, '/') : text.replace(/^\\+/, '').replaceAll('\\', '/')}`
    : text;
  if (URL.canParse(file)) return new URL(file);
  throw new URIError(`"${text.slice(0, 200)}" is no address. One looks like "https://host:8080/path?query".`);
}

/** Escapes what an address can't hold, and leaves escapes that are there already. */
export function escapeString(text: string, unsafe = '<>%"{}|\\^`#[]'): string {
  const escaped = text.replace(/%[\da-f]{2}|[^]/giu, (part) =>
    part.length === 3 || (part > ' ' && part < '\x7f' && !unsafe.includes(part)) ? part : hex(part),
  );
  if (escaped.length >= LONGEST) throw new URIError(`An address of ${escaped.length} characters is too long; there may be ${LONGEST - 1}.`);
  return escaped;
}
const hex = (part: string) =>
  Array.from(new TextEncoder().encode(part), (byte) => `%${byte.toString(16).toUpperCase().padStart(2, '0')}`).join('');

/** Reads escapes back; with `keepReserved` those of "#", "%", "?" and "\" stay, since they would change what the address means. */
export const unescape = (text: string, keepReserved = false): string =>
  text.replace(/(?:%[\da-f]{2})+/gi, (escapes) => {
    const bytes = Uint8Array.from(escapes.slice(1).split('%'), (digits) => Number.parseInt(digits, 16));
    const plain = new TextDecoder().decode(bytes);
    return keepReserved ? plain.replace(/[#%?\\]/g, hex) : plain;
  });

/** Walks "." and ".." in a path: "/a/./b/../c/" is "/a/c/". */
export function reduce(path: string): string {
  const segments = path.replaceAll('\\', '/').split('/');
  const taken: string[] = [];
  for (const segment of path.startsWith('/') ? segments.slice(1) : segments) {
    if (segment === '..') taken.pop();
    else if (segment !== '.') taken.push(segment);
  }
  return (path.startsWith('/') || taken.length === 0 ? '/' : '') + taken.join('/');
}

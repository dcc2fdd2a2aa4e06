/** "a=1&b=x%20y", for an address or a form. The `URLSearchParams` of a phone's host is made of texts only. */
export const queryOf = (pairs: Iterable<readonly [name: string, value: string]>): string =>
  Array.from(pairs, (pair) => pair.map((part) => encodeURIComponent(part.replace(/[\ud800-\udfff]/gu, '\ufffd'))).join('=')).join('&');

/** The address may hold a query of its own. */
export const withQuery = (address: string, query: string): string => `${address}${address.includes('?') ? '&' : '?'}${query}`;

/** For logs and reports: a query may hold the player's session, or another key. */
export const withoutQuery = (address: string): string => address.replace(/[?#].*/s, '');

/** Reads escapes back. Unlike `decodeURIComponent` it never fails. */
export const unescape = (text: string): string =>
  text.replace(/(?:%[\da-f]{2})+/gi, (escapes) =>
    new TextDecoder().decode(Uint8Array.from(escapes.slice(1).split('%'), (digits) => Number.parseInt(digits, 16))),
  );

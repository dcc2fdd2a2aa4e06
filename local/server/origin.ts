import type { IncomingHttpHeaders } from 'node:http';

const isThisComputer = (address: string) =>
  URL.canParse(address) && /^(([\w-]+\.)*localhost|127\.0\.0\.1|\[::1\])$/.test(new URL(address).hostname);

/**
 * Any web page that a developer visits may send requests to this computer. It gives itself away by its Origin,
 * or by the Host if it has pointed its own name at 127.0.0.1. Programs send no Origin.
 */
export const isFromThisComputer = ({ host, origin }: IncomingHttpHeaders): boolean =>
  isThisComputer(`http://${host}`) && (origin === undefined || isThisComputer(origin));

/** Where the page finds this server. A web server in front of it may speak HTTPS. */
export const originOf = ({ host, 'x-forwarded-proto': scheme }: IncomingHttpHeaders): string =>
  `${scheme === 'https' ? scheme : 'http'}://${host}`;

/** From the game's own page or from a program, and not from a page on another port. */
export const isFromOwnPage = (headers: IncomingHttpHeaders): boolean =>
  headers.origin === undefined || headers.origin === originOf(headers);

/** Apps know no page that an address could be of, so those of this server leave in full. */
export const inFull = (json: string, origin: string): string => json.replaceAll(/"(?=\/(?:server|client)\/)/g, `"${origin}`);

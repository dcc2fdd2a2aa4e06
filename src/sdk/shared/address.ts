import { queryOf } from '../../runtime/base/uri.ts';

/**
 * An address with its parameters. No value can add or replace one, but addresses among them stay readable: the partner's
 * site takes them as they stand. Pages that open our frames have ids that are numbers, and leave some of them out.
 */
export const addressWith = (base: string, parameters: Readonly<Record<string, unknown>>): string => {
  const query = queryOf(Object.entries(parameters).map(([name, value]) => [name, String(value ?? '')]));
  return `${base}?${query.replace(/%(?:3A|2F)/g, decodeURIComponent)}`;
};

/** The address of a folder's page, with the parameters in their order. */
export function buildUrl(base: string, parameters: ReadonlyMap<string, unknown>): string {
  const folder = base.endsWith('/') ? base : `${base}/`;
  return parameters.size > 0 ? `${folder}?${queryOf(Array.from(parameters, ([name, value]) => [name, String(value)]))}` : folder;
}

/** The origin of a page on the web. Other kinds of address, such as scripts, have none that a frame may open. */
export function webOrigin(address: string): string | undefined {
  try {
    const { protocol, origin } = new URL(address, document.baseURI);
    return protocol === 'https:' || protocol === 'http:' ? origin : undefined;
  } catch {
    return undefined;
  }
}

/** For logs: whoever knows the token can write as the player. */
export const withoutToken = (url: string): string => url.replace(/([?&]sessionToken=)[^&]*/g, '$1');

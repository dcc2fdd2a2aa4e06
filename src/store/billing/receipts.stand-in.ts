/** How the stand-in stores vouch for a purchase, and how the stand-in server checks that. No money moves, so nothing here is secret. */

export interface Receipt {
  readonly orderId: string;
  readonly productId: string;
  /** Empty from stores that take none. */
  readonly ticket: string;
}

export function signatureOf(data: string): string {
  let hash = 0x811c9dc5;
  for (const letter of data) hash = Math.imul(hash ^ letter.charCodeAt(0), 0x01000193);
  return `vouched-${(hash >>> 0).toString(36)}`;
}

/** For stores whose receipt is one text. */
export function seal({ orderId, productId, ticket }: Receipt): string {
  const data = [orderId, productId, ticket].join(':');
  return `${data}:${signatureOf(data)}`;
}

/** Nothing for a forged one. */
export function unseal(sealed: string): Receipt | undefined {
  const [orderId = '', productId = '', ticket = ''] = sealed.split(':');
  const receipt = { orderId, productId, ticket };
  return seal(receipt) === sealed ? receipt : undefined;
}

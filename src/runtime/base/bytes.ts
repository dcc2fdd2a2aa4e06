/** An id that nobody else has, as "3F2504E0-4F89-41D3-9A0C-0305E82C3301". */
export const newId = (): string => (crypto.randomUUID?.() ?? drawnId()).toUpperCase();

/** Browsers make them only on pages with https. */
function drawnId(): string {
  const random = crypto.getRandomValues(new Uint8Array(36));
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (place, at: number) =>
    (place === 'x' ? random[at]! % 16 : 8 + (random[at]! % 4)).toString(16),
  );
}

const digits = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_';

/** Base64 as it may stand in an address, without the "=" at its end. Phones have no `btoa`. */
export function base64Url(bytes: Uint8Array): string {
  let text = '';
  for (let i = 0; i < bytes.length; i += 3) {
    const three = (bytes[i]! << 16) | ((bytes[i + 1] ?? 0) << 8) | (bytes[i + 2] ?? 0);
    const count = Math.min(4, bytes.length - i + 1);
    for (let place = 0; place < count; place++) text += digits[(three >> (18 - 6 * place)) & 63];
  }
  return text;
}

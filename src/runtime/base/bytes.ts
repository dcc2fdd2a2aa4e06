/** Turns texts into bytes and back. */
export interface Encoding {
  encode(text: string): Uint8Array;
  decode(bytes: Uint8Array): string;
}

/** Each character as a number of fixed size; the platform writes UTF-8 only. */
const fixed = (size: 1 | 2, littleEndian = true): Encoding => ({
  encode(text) {
    const view = new DataView(new ArrayBuffer(text.length * size));
    for (let i = 0; i < text.length; i++) {
      if (size === 1) view.setUint8(i, text.charCodeAt(i));
      else view.setUint16(i * 2, text.charCodeAt(i), littleEndian);
    }
    return new Uint8Array(view.buffer);
  },
  decode(bytes) {
    const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
    let text = '';
    for (let at = 0; at + size <= bytes.length; at += size)
      text += String.fromCharCode(size === 1 ? view.getUint8(at) : view.getUint16(at, littleEndian));
    return text;
  },
});
const utf8: Encoding = { encode: (text) => new TextEncoder().encode(text), decode: (bytes) => new TextDecoder().decode(bytes) };

const encodings: readonly (readonly [names: string, Encoding])[] = [
  ['utf-8 utf8', utf8],
  ['utf-16 utf16 utf-16le utf16le ucs-2 ucs2 ucs-2le ucs2le', fixed(2)],
  ['utf-16be utf16be ucs-2be ucs2be', fixed(2, false)],
  ['ascii iso-8859-1 latin1', fixed(1)],
];

export function encodingOf(name: string): Encoding {
  const found = encodings.find(([names]) => names.split(' ').includes(name.toLowerCase()));
  if (!found) throw new Error(`Not supported encoding "${name}". There are: ${encodings.map(([names]) => names).join(', ')}.`);
  return found[1];
}

export const getSecureRandomBytes = (count: number): Uint8Array => crypto.getRandomValues(new Uint8Array(count));

/** An id that nobody else has, as "3F2504E0-4F89-41D3-9A0C-0305E82C3301". The platform makes them only on pages with https. */
export function newId(): string {
  const digits = getSecureRandomBytes(36);
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'
    .replace(/[xy]/g, (place, at: number) => (place === 'x' ? digits[at]! % 16 : 8 + (digits[at]! % 4)).toString(16))
    .toUpperCase();
}

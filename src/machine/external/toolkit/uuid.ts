const hex = (value: number, digits = 1) => value.toString(16).padStart(digits, '0');

/** A random identifier (UUID version 4) in small letters. */
export function newUuid(source: Pick<Crypto, 'getRandomValues'> | undefined = globalThis.crypto): string {
  if (!source?.getRandomValues)
    return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (place) =>
      hex(place === 'x' ? Math.floor(Math.random() * 16) : 8 + Math.floor(Math.random() * 4)),
    );
  const bytes = source.getRandomValues(new Uint8Array(16));
  bytes[6] = (bytes[6]! & 0x0f) | 0x40;
  bytes[8] = (bytes[8]! & 0x3f) | 0x80;
  return Array.from(bytes, (byte) => hex(byte, 2))
    .join('')
    .replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

/** An id that nobody else has, as "3F2504E0-4F89-41D3-9A0C-0305E82C3301". The platform makes them only on pages with https. */
export function newId(): string {
  const digits = crypto.getRandomValues(new Uint8Array(36));
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'
    .replace(/[xy]/g, (place, at: number) => (place === 'x' ? digits[at]! % 16 : 8 + (digits[at]! % 4)).toString(16))
    .toUpperCase();
}

/** Settings that the game and these scripts share, each in its own place on the device. */
const place = (name: string) => `dod_Settings:${name}`;
/** The game writes here, and every version of these scripts has left a copy. */
const copy = (name: string) => `dod_nullSettings:${name}`;
const secret = /Guid|Authentication|SocialNetwork\.Id|Token|SavedItemNames/;

/** Older versions have written numbers as "i12" and texts as "y5:hello"; the game writes JSON. */
export function readText(stored: string | null): string {
  const text = stored ?? '';
  const [, number, old] = /^(?:i(.*)|y\d+:(.*))$/s.exec(text) ?? [];
  return number ?? old ?? (/^"(.*)"$/s.exec(text)?.[1] || text);
}

export const settings = {
  get: (name: string): string => readText(localStorage.getItem(place(name))) || readText(localStorage.getItem(copy(name))),
  getFlag: (name: string): boolean => /^t(rue)?$/i.test(settings.get(name)),
  set(name: string, value: string | number | boolean): void {
    const text = String(value);
    localStorage.setItem(place(name), typeof value === 'number' ? `i${text}` : `y${text.length}:${text}`);
    localStorage.setItem(copy(name), text);
  },
  /** What support may know of them. */
  summary(): string {
    const keys = Array.from({ length: localStorage.length }, (_, i) => localStorage.key(i)!);
    const open = keys.filter((key) => key.startsWith('dod_') && !secret.test(key));
    return open.map((key) => `${key}: ${readText(localStorage.getItem(key))}\n`).join('');
  },
};

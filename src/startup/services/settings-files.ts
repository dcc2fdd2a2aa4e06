/** Settings that the game and these scripts share. Those that a start depends on have a place of their own, all have a copy. */

import { decoded } from './query.ts';

const vital = new Set(['Guid', 'SocialNetwork.Id', 'NotificationsEnabled', 'LastLoginType', 'isStandaloneAfterFacebookFailed']);
const place = (name: string) => `dod_Settings:${name}`;
/** The game writes here, too. */
const copy = (name: string) => `dod_nullSettings:${name}`;
const secret = /Guid|Authentication|SocialNetwork\.Id|Token/i;

const isNumber = (text: string) => !Number.isNaN(Number(text));

/** Numbers are kept as "i12" and texts as "y5:hello"; the game writes JSON, and copies are plain. */
export function readText(stored: string | null): string {
  const text = stored ?? '';
  if (text.startsWith('i') && isNumber(text.slice(1))) return text.slice(1);
  return /^y\d+:(.*)$/s.exec(text)?.[1] ?? /^"(.*)"$/s.exec(text)?.[1] ?? text;
}

/** Older versions of the game have encoded their texts like parts of an address. */
function readCopy(name: string): string {
  const stored = localStorage.getItem(copy(name));
  return /^y\d+:/.test(stored ?? '') ? decoded(readText(stored).replaceAll('+', ' ')) : readText(stored);
}

const savedNames = () => (localStorage.getItem(copy('SavedItemNames')) ?? '').split(';').filter(Boolean);

export const settings = {
  get: (name: string): string => readText(localStorage.getItem(place(name))) || readCopy(name),
  getFlag: (name: string): boolean => /^t(rue)?$/i.test(settings.get(name)),
  set(name: string, value: string | number | boolean, folder = 'Settings'): void {
    const text = String(value);
    if (folder === 'Settings' && vital.has(name))
      localStorage.setItem(place(name), isNumber(text) ? `i${text}` : `y${text.length}:${text}`);
    localStorage.setItem(copy(name), text);
    localStorage.setItem(copy('SavedItemNames'), `${[...new Set([...savedNames(), name])].join(';')};`);
  },

  /** What support may know of them. */
  summary(): string {
    const labels = { NotificationsEnabled: 'notificationsEnabled' } as Readonly<Record<string, string>>;
    const own = [...vital]
      .filter((name) => !secret.test(name) && localStorage.getItem(place(name)) !== null)
      .map((name) => `${place(labels[name] ?? name)}: ${settings.get(name)}`);
    const copies = savedNames()
      .filter((name) => !secret.test(name) && localStorage.getItem(copy(name)))
      .map((name) => `${copy(name)} : ${localStorage.getItem(copy(name))}`);
    return [...own, ...copies].map((line) => `${line} \n`).join('');
  },
};

/** How the game asks for a setting to be kept. */
export interface SettingsFile {
  readonly dir?: string;
  readonly key: string;
  readonly val?: string | number | boolean | null;
}
export function keepFile({ dir, key, val }: SettingsFile): void {
  if (dir && val !== undefined && val !== null) settings.set(key, val, dir);
}

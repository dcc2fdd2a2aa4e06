import { type Machine, payingOf, scattersOf, wildsOf } from './machine.ts';

// For a machine's `symbols`: those that pay least, below the five of its world.
export const ranks = ['ace', 'king', 'queen', 'jack', 'ten'];
export const fruit = ['grapes', 'plum', 'orange', 'lemon', 'cherry'];
export const gems = ['ruby', 'sapphire', 'emerald', 'ace', 'king'];

/** For `pictures`, where the icons are known by their kinds: `{ mini: 21 }` is `{ 21: 'mini' }`, or whatever the kind's picture is called. */
export const picturesByKind = (icons: Readonly<Record<string, number>>, nameOf = (kind: string): string => kind): Record<number, string> =>
  Object.fromEntries(Object.entries(icons).map(([kind, icon]) => [icon, nameOf(kind)]));

/** The picture of an icon. Those that pay on lines have the symbols of the machine's world, then its own; what is left are coins. */
export function symbolsOf(machine: Machine): (icon: number) => string {
  const { theme, symbols = ranks, dimmed = {}, looksLike = {} } = machine;
  const paying = [...[1, 2, 3, 4, 5].map((rank) => `${theme}-${rank}`), ...symbols];
  const names = new Map([
    ...payingOf(machine).map((icon, rank) => [icon, paying[rank] ?? 'coin'] as const),
    ...wildsOf(machine).map((icon) => [icon, 'wild'] as const),
    ...scattersOf(machine).map((icon) => [icon, `${theme}-scatter`] as const),
    ...Object.entries(machine.pictures ?? {}).map(([icon, name]) => [Number(icon), name] as const),
  ]);
  return (icon) => names.get(dimmed[icon] ?? looksLike[icon] ?? icon) ?? 'coin';
}

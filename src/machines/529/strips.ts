import type { Recipe } from '../../machine/machine.ts';
import { passingIcons } from './icons.ts';

const weights = Object.fromEntries(
  Object.entries(passingIcons).map(([icon, into]) => [
    icon,
    Object.entries(into).map(([each, weight]): [number, number] => [Number(each), weight]),
  ]),
);

/** Coins and jackpots of all kinds run past, most of them small. */
export const passing: NonNullable<Recipe['strips']>[number] = (strips, _spin, random) =>
  strips.map((strip) => strip.map((icon) => (weights[icon] ? random.weighted(weights[icon]) : icon)));

import type { StripRule } from '../../machine/presentation.ts';
import { passingIcons } from './icons.ts';

const weights = Object.fromEntries(
  Object.entries(passingIcons).map(([icon, into]) => [
    icon,
    Object.entries(into).map(([each, weight]): [number, number] => [Number(each), weight]),
  ]),
);

/** Coins and jackpots of all kinds run past, most of them small. */
export const passing: StripRule = (strips, _spin, random) =>
  strips.map((strip) => strip.map((icon) => (weights[icon] ? random.weighted(weights[icon]) : icon)));

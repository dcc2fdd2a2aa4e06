import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { iconIdToSizeMap } from './machine.ts';

const heap = Object.keys(iconIdToSizeMap).map(Number);

/** A whole heap, and others that are half out of view. */
const heaps: Deal = ({ grid }) => {
  const [bears, candies, lollipops] = heap as [number, number, number];
  [bears, bears, bears].forEach((icon, line) => (grid[0]![line + 1] = icon));
  [bears, bears].forEach((icon, line) => (grid[1]![line] = icon));
  [bears, bears].forEach((icon, line) => (grid[2]![line + 3] = icon));
  [candies, candies, candies].forEach((icon, line) => (grid[3]![line] = icon));
  [lollipops, lollipops].forEach((icon, line) => (grid[4]![line + 2] = icon));
};

export const serverRules: ServerRules = { features: { heaps: { deals: { heaps } } } };

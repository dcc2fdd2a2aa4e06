import type { Theme } from '../../../framework/look/theme.ts';

/** Knights' tents on a green meadow. */
export const meadow: Theme = { light: '#44a03c', dark: '#0c3c3c', accent: '#3c6ce8', glow: '#f4ffb0' };
export const logo = 'Towers/FeatureWidget/hedgehog';
export const cellsCount = 12;
/** A tower is no higher than this. */
export const mostFloors = 3;

/** Rows that lie behind each other, each moved aside by half a tower. More towers than usual are smaller. */
export function towerPlace(i: number, count: number = cellsCount) {
  const across = Math.ceil(Math.sqrt((Math.max(count, cellsCount) * 4) / 3));
  const down = Math.ceil(Math.max(count, cellsCount) / across);
  const scale = Math.min(4 / across, 3 / down);
  const [x, y] = [i % across, Math.floor(i / across)];
  const [tallX, tallY] = [i % down, Math.floor(i / down)];
  return {
    x: ((x - (across - 1) / 2) * 174 + (y % 2 ? 40 : -40)) * scale,
    y: (y - (down - 1) / 2) * 124 * scale + 4,
    scale,
    order: y,
    upright: {
      x: ((tallX - (down - 1) / 2) * 206 + (tallY % 2 ? 18 : -18)) * scale,
      y: (tallY - (across - 1) / 2) * 178 * scale + 50,
      scale,
    },
  };
}

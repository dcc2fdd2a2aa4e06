/*
 * Draws the ladder, the snake, the cells and the dice as SVG text. Shapes are joined back to
 * front, so what comes later covers what came before; outlines are made by drawing a wide dark
 * line under a narrower bright one.
 */
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, line, path, type Svg } from '../../../../assets/draw/svg.ts';

/**
 * Width and height of the space that both ladder and snake are drawn for.
 */
export const connector = [40, 200] as const;

/**
 * Seven rungs, 27 apart, from 18 to 180. They end at the middle of the rails, which are drawn last
 * and hide the ends.
 */
export const ladder = (): Svg =>
  each(7, (i) => line(`M6 ${18 + i * 27}H34`, '#3a1804', 11) + line(`M6 ${18 + i * 27}H34`, '#ffd27a', 6)) +
  solid(
    [6, 34].map((x) => ({ d: box(x - 5, 2, 10, 196, 4), c: ['#ffe9a0', '#e09428', '#7a3a06'], soft: 3 })),
    { line: 5, drop: false },
  );

/** Its head is below, where the way down begins for the player who has met it. */
export const snake = (): Svg => {
  // Runs from the tail at 196 to 34, inside the head's oval, which covers the open end.
  const body = 'M20 196C-8 168 48 142 20 114C-6 88 46 64 22 34';
  return (
    line(body, '#3a0828', 21, { 'stroke-linecap': 'round' }) +
    line(body, '#e83c8c', 14, { 'stroke-linecap': 'round' }) +
    line(body, '#ffd84a', 5, { 'stroke-linecap': 'round', 'stroke-dasharray': '2 13' }) +
    solid([{ d: oval(22, 22, 15, 18), c: ['#ff9ac8', '#e83c8c', '#8a0c4c'], soft: 4 }], { line: 5, drop: false }) +
    path(oval(16, 18, 4), { fill: '#ffffff' }) +
    path(oval(28, 18, 4), { fill: '#ffffff' }) +
    path(oval(16, 18, 2), { fill: '#1a0818' }) +
    path(oval(28, 18, 2), { fill: '#1a0818' })
  );
};

export const cell = (light: string, full: string, dark: string): Svg =>
  solid([{ d: box(1, 1, 46, 46, 8), c: [light, full, dark], soft: 3, high: 0.5 }], { line: 3, drop: false });
export const goalCell = (): Svg => cell('#fff6b8', '#ffc02e', '#c8600c');

/** Its number is written on the blank one. */
export const blankDie = (): Svg =>
  solid([{ d: box(34, 34, 188, 188, 42), c: ['#ffffff', '#fff4e0', '#e0c8a0'], soft: 10, gloss: [oval(90, 66, 36, 14)] }]);
/**
 * Shows a five: the middle spot sits at 128, the centre of the blank die, and the others 46 away
 * in both directions.
 */
export const die = (): Svg =>
  blankDie() +
  [
    [82, 82],
    [174, 82],
    [128, 128],
    [82, 174],
    [174, 174],
  ]
    .map(([x, y]) => path(oval(x!, y!, 19), { fill: '#3a0828' }))
    .join('');

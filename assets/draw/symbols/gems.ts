import { lighter, mix, type Tones } from '../colours.ts';
import { bevel, glint, halo, shadow } from '../light.ts';
import { type Point, poly, ring } from '../shapes.ts';
import { ink, lin, path, type Svg, within } from '../svg.ts';

/** A cut stone from its outline: each facet is as bright as it faces the lamp. `rise` lifts its flat top. */
function gem(outer: readonly Point[], top: number, [light, full, dark]: Tones, cy = 128, rise = 0): Svg {
  const cx = 128;
  const inner = outer.map(([x, y]): Point => [cx + (x - cx) * top, cy - rise + (y - cy) * top]);
  const facet = (points: readonly Point[], more: number) => {
    const dx = points.reduce((sum, [x]) => sum + x - cx, 0);
    const dy = points.reduce((sum, [, y]) => sum + y - cy, 0);
    const lit = (-dx * 0.5 - dy * 0.86) / (Math.hypot(dx, dy) || 1) + more;
    return path(poly(points), {
      fill: mix(full, lit > 0 ? light : dark, Math.min(1, Math.abs(lit))),
      stroke: mix(full, light, 0.55),
      'stroke-width': 1.2,
      'stroke-opacity': 0.6,
      'stroke-linejoin': 'round',
    });
  };
  const facets = outer.map((a, i) => {
    const next = (i + 1) % outer.length;
    const [b, c, d] = [outer[next]!, inner[next]!, inner[i]!];
    const edge: Point = [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2];
    return facet([a, edge, d], 0.18) + facet([edge, c, d], -0.22) + facet([edge, b, c], 0.05);
  });
  const [stone, table] = [poly(outer), poly(inner)];
  return (
    ink(stone, 14, { filter: shadow(5, 4, 0.45) }) +
    path(stone, { fill: full, stroke: lighter(full, 0.35), 'stroke-width': 4, 'stroke-linejoin': 'round' }) +
    facets.join('') +
    path(table, { fill: lin([lighter(light, 0.35), full, mix(full, dark, 0.55)], [0, 0, 0.7, 1]), filter: bevel(3, dark, 0.9, 0.3) }) +
    within(
      table,
      path(`M${cx - 110} ${cy + 20}L${cx + 10} ${cy - 120}L${cx + 48} ${cy - 120}L${cx - 72} ${cy + 20}z`, { fill: '#fff', opacity: 0.5 }),
      path(`M${cx - 50} ${cy + 40}L${cx + 74} ${cy - 110}L${cx + 86} ${cy - 110}L${cx - 38} ${cy + 40}z`, { fill: '#fff', opacity: 0.35 }),
    ) +
    halo(cx + 20, cy + 52, 46, light, 0.5, 26)
  );
}

const ruby: readonly Point[] = [
  [80, 30],
  [176, 30],
  [230, 84],
  [230, 160],
  [128, 232],
  [26, 160],
  [26, 84],
];
const emerald: readonly Point[] = [
  [78, 20],
  [178, 20],
  [214, 56],
  [214, 200],
  [178, 236],
  [78, 236],
  [42, 200],
  [42, 56],
];

function diamond(): Svg {
  const facet = (fill: string, ...points: readonly Point[]) =>
    path(poly(points), { fill, stroke: '#fff', 'stroke-width': 1.5, 'stroke-opacity': 0.8, 'stroke-linejoin': 'round' });
  const stone = 'M70 44L186 44L240 104L128 228L16 104z';
  return (
    ink(stone, 14, { filter: shadow(5, 4, 0.45) }) +
    path(stone, { fill: '#bff4ff', stroke: '#eaffff', 'stroke-width': 4, 'stroke-linejoin': 'round' }) +
    facet('#8fe2fb', [70, 44], [16, 104], [90, 104]) +
    facet('#effdff', [70, 44], [90, 104], [128, 44]) +
    facet('#b6f0ff', [128, 44], [90, 104], [166, 104]) +
    facet('#7fd2f5', [128, 44], [166, 104], [186, 44]) +
    facet('#c9f6ff', [186, 44], [166, 104], [240, 104]) +
    path('M16 104L90 104L128 228z', { fill: lin(['#d9fbff', '#5fc0ee']) }) +
    path('M90 104L166 104L128 228z', { fill: lin(['#ffffff', '#8fe0fb']) }) +
    path('M166 104L240 104L128 228z', { fill: lin(['#6cc6f2', '#2f7fd0']) }) +
    path('M104 112L126 200L116 112z', { fill: '#fff', opacity: 0.8 })
  );
}

export const gems = {
  ruby: () => gem(ruby, 0.58, ['#ffc0c8', '#f01848', '#72002c'], 120, 4) + glint(196, 62, 28),
  emerald: () => gem(emerald, 0.6, ['#d0ffd0', '#14b95a', '#004a34']) + glint(184, 56, 28),
  sapphire: () => gem(ring(128, 128, 8, 110, 22.5), 0.56, ['#c8ecff', '#1c7bf2', '#0a1f86']) + glint(190, 64, 28),
  diamond: () => diamond() + glint(84, 70, 30) + glint(196, 92, 20),
};

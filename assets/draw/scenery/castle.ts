/*
 * Joins SVG strings from back to front into a night scene: sky and moon, hills, towers, a wall
 * with battlements, seven doors, a near hill and drifting lights. Most sizes are multiples of one
 * unit taken from the picture's size, while horizontal places are shares of the width. Towers draw
 * their flag colours from the same random sequence that later scatters the lights, so adding or
 * moving a tower call changes what follows.
 */
import { darker, lighter, mix } from '../colours.ts';
import { halo, rays } from '../light.ts';
import { random } from '../random.ts';
import { box, oval } from '../shapes.ts';
import { at, each, lin, line, path, rad, type Svg } from '../svg.ts';
import type { Theme } from '../theme.ts';
import { cloud, hills, stars } from './land.ts';

/**
 * The list serves twice, as door colours by index and as flag colours by chance; both uses count
 * on seven entries.
 */
const doors = ['#f0485a', '#ffb81f', '#3ec46a', '#3a9af0', '#b05af0', '#ff8a2e', '#2ec8c0'];

/** A palace at night whose doors all have another colour. */
export function castle({ sky, far, mid, near, light, accent, glow, night }: Theme, width: number, height: number, seed: number): Svg {
  const chance = random(seed);
  const ground = height * 0.76;
  // At 1600 by 900 this is min(1280, 900) / 720 = 1.25. It must stay above 0, because the
  // battlement count divides by it.
  const unit = Math.min(width * 0.8, height) / 720;
  const window = (x: number, y: number, scale: number) =>
    halo(x, y, 16 * scale, light, 0.7) +
    path(`M${x - 5 * scale} ${y + 10 * scale}v${-13 * scale}a${5 * scale} ${6 * scale} 0 0 1 ${10 * scale} 0v${13 * scale}z`, {
      fill: light,
    });
  // Width and height come in units, and x in pixels. The body reaches 8 pixels below the ground
  // line, where the wall drawn later covers it. Windows number one for each full 74 units of
  // height, but at least one: 250 gives three, at 42, 100 and 158 units below the top.
  const tower = (x: number, wide: number, high: number, stone: string) => {
    const [w, h] = [wide * unit, high * unit];
    const top = ground - h;
    return (
      path(box(x - w / 2, top, w, h + 8, 3), { fill: lin([lighter(stone, 0.22), stone, mix(stone, glow, 0.25)]) }) +
      path(box(x - w * 0.58, top, w * 1.16, 16 * unit, 4), { fill: lighter(stone, 0.3) }) +
      path(`M${x - w * 0.64} ${top}L${x} ${top - w * 1.35}L${x + w * 0.64} ${top}z`, {
        fill: lin([lighter(accent, 0.35), accent, darker(accent, 0.35)]),
      }) +
      line(`M${x} ${top - w * 1.35}v${-20 * unit}`, light, 3) +
      path(`M${x} ${top - w * 1.35 - 20 * unit}l${18 * unit} ${6 * unit}l${-18 * unit} ${6 * unit}z`, {
        fill: doors[Math.floor(chance() * 7)],
      }) +
      each(Math.max(1, Math.floor(high / 74)), (i) => window(x, top + (42 + i * 58) * unit, unit * 1.1))
    );
  };
  // Door 3 stands in the middle at full scale, and the others shrink by 3 percent a step, so doors
  // 0 and 6 get 0.91 of it and sit at 0.065 and 0.935 of the width.
  const door = (i: number) => {
    const x = width / 2 + (i - 3) * width * 0.145;
    const scale = 1.25 * unit * (1 - Math.abs(i - 3) * 0.03);
    const colour = doors[i]!;
    return at(
      x,
      ground + 30 * unit,
      scale,
      halo(0, -30, 74, colour, 0.75),
      path('M-32 14V-40A32 36 0 0 1 32 -40V14z', { fill: lin([lighter(near, 0.45), lighter(near, 0.2)]) }),
      path('M-25 14V-38A25 29 0 0 1 25 -38V14z', { fill: lin([lighter(colour, 0.45), colour, darker(colour, 0.3)]) }),
      line('M0 -66V14', darker(colour, 0.4), 3),
      path(oval(-6, -18, 3.4) + oval(6, -18, 3.4), { fill: '#fff6b8' }),
    );
  };
  // The moon's radius also sets the reach of its halo, five times as far.
  const moon = 64 * unit;
  return (
    stars(width, height * 0.6, 170, seed + 2, night) +
    halo(width * 0.5, height * 0.22, moon * 5, glow, 0.6) +
    rays(width * 0.5, height * 0.22, Math.max(width, height) * 0.6, 20, glow, 0.16) +
    path(oval(width * 0.5, height * 0.22, moon), { fill: rad(['#ffffff', '#fff2d0', '#ffd8b0'], [0.4, 0.35, 0.7]) }) +
    cloud(width * 0.3, height * 0.26, 1.5, lighter(sky[2], 0.3), 0.4) +
    cloud(width * 0.74, height * 0.3, 1.3, lighter(sky[2], 0.3), 0.4) +
    path(hills(width, height, height * 0.66, 46, seed), { fill: lin([mix(far, sky[2], 0.4), far]) }) +
    tower(width * 0.2, 62, 250, far) +
    tower(width * 0.8, 62, 250, far) +
    tower(width * 0.33, 78, 190, mid) +
    tower(width * 0.67, 78, 190, mid) +
    tower(width * 0.06, 96, 320, mid) +
    tower(width * 0.94, 96, 320, mid) +
    path(box(0, ground - 70 * unit, width, 90 * unit), { fill: lin([lighter(mid, 0.16), mid]) }) +
    each(Math.ceil(width / (34 * unit)), (i) =>
      path(box(i * 34 * unit, ground - 86 * unit, 20 * unit, 22 * unit, 3), { fill: lighter(mid, 0.16) }),
    ) +
    each(7, door) +
    path(hills(width, height, height * 0.86, 14, seed + 4), { fill: lin([lighter(near, 0.16), darker(near, 0.3)]) }) +
    each(60, () => halo(chance() * width, height * (0.5 + chance() * 0.5), 4 + chance() * 6, light, 0.8))
  );
}

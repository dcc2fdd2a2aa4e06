import { darker, lighter, mix } from '../colours.ts';
import { halo, rays } from '../light.ts';
import { flatNoto } from '../noto.ts';
import { random } from '../random.ts';
import { box, oval } from '../shapes.ts';
import { at, each, group, lin, line, path, rad, round2 as n, type Svg } from '../svg.ts';
import type { Theme } from '../theme.ts';
import { cloud, hills, lit, stars } from './land.ts';

/**
 * Paints a scenery at any size and in any light. Places are parts of width and height. Things are drawn in their colours by
 * day, standing on 0, 0, in units of a picture 720 high. On a lying screen players see 0.1 to 0.24 and 0.76 to 0.9 of the width.
 */
export class Painter {
  readonly unit: number;
  readonly chance: () => number;

  constructor(
    readonly theme: Theme,
    readonly width: number,
    readonly height: number,
  ) {
    this.unit = Math.min(width * 0.9, height) / 720;
    this.chance = random(theme.seed);
  }

  colour = (natural: string, distance = 0): string => lit(this.theme, natural, distance);
  flat = (d: string, natural: string, distance = 0, opacity?: number): Svg => path(d, { fill: this.colour(natural, distance), opacity });
  /** Lighter above, darker below. */
  shaded = (d: string, natural: string, distance = 0): Svg =>
    path(d, {
      fill: lin([mix(natural, this.theme.light, 0.3), natural, darker(natural, 0.22)].map((tone) => this.colour(tone, distance))),
    });
  /** Lit from the left, for trunks, towers and barrels. */
  rounded = (d: string, natural: string, distance = 0): Svg =>
    path(d, {
      fill: lin(
        [natural, lighter(natural, 0.25), natural, darker(natural, 0.4)].map((tone) => this.colour(tone, distance)),
        [0, 0, 1, 0],
      ),
    });
  stroke = (d: string, natural: string, width: number, distance = 0): Svg => line(d, this.colour(natural, distance), width);
  /** A window or lamp, which shines the more the darker it is. */
  lamp = (d: string, x: number, y: number, reach: number, colour = this.theme.light): Svg =>
    halo(x, y, reach, colour, 0.25 + 0.6 * this.theme.night) + path(d, { fill: lin([lighter(colour, 0.6), colour]) });
  /** A Noto icon standing on 0, 0. */
  prop = (name: string, size: number): Svg => {
    const inLight = (_: string, paint: string, colour: string) => `${paint}="${mix(colour, this.colour(colour), 0.65)}"`;
    return at(-size / 2, -size * 0.95, 1, flatNoto(name, size).replace(/(fill|stroke|stop-color)="(#\w{6}|#\w{3})"/g, inLight));
  };

  /** A negative `scale` mirrors the thing. */
  put = (x: number, y: number, scale: number, ...thing: readonly Svg[]): Svg =>
    group(
      {
        transform: `translate(${n(x * this.width)} ${n(y * this.height)}) scale(${n(scale * this.unit)} ${n(Math.abs(scale) * this.unit)})`,
      },
      ...thing,
    );
  /** Like `put`, for what a calm scenery does without. */
  show = (...place: Parameters<Painter['put']>): Svg => (this.theme.calm ? '' : this.put(...place));
  /** At `x`, and mirrored as far from the right edge. */
  pair = (x: number, y: number, scale: number, ...thing: readonly Svg[]): Svg =>
    this.put(x, y, scale, ...thing) + this.put(1 - x, y, -scale, ...thing);
  /** Across the whole width, about every `apart` units. `vary` lets place and size differ. */
  row = (y: number, apart: number, scale: number, thing: (i: number) => Svg, vary = 0): Svg => {
    const count = Math.ceil(this.width / (apart * scale * this.unit));
    const off = () => (this.chance() - 0.5) * vary;
    return each(count + 1, (i) => this.put((i + off()) / count, y + off() * 0.03, scale * (1 + off() * 0.6), thing(i)));
  };
  /** Every second tile of a floor, from `top` to the lower edge. */
  checks = (top: number, wide: number, high: number, natural: string, opacity: number): Svg => {
    const step = (high * this.unit) / this.height;
    const tile = (i: number) => this.flat(box((i % 2) * wide - wide, 0, wide, high + 0.5), natural, 0, opacity);
    return each(Math.ceil((1 - top) / step), (i) => this.row(top + i * step, 2 * wide, 1, () => tile(i)));
  };
  /** Anywhere between two heights. */
  strew = (count: number, top: number, bottom: number, thing: (i: number) => Svg): Svg =>
    each(count, (i) => this.put(this.chance(), top + this.chance() * (bottom - top), 0.6 + this.chance() * 0.7, thing(i)));
  pick = <T>(list: readonly T[]): T => list[Math.floor(this.chance() * list.length)]!;

  strip = (top: number, bottom = 1): string => box(0, top * this.height, this.width, (bottom - top) * this.height);
  ridge = (y: number, swing: number, natural: string, distance = 0, steps = 7): Svg =>
    this.shaded(
      hills(this.width, this.height, y * this.height, swing * this.unit, Math.floor(this.chance() * 1e6), steps),
      natural,
      distance,
    );

  /** The sun and clouds, or the moon and stars. */
  heavens(x: number, y: number, radius = 56, clouds = 4): Svg {
    const { theme, width, height } = this;
    const { night, light, sky } = theme;
    // The renderer crashes on translucent things on one side if the beams leave the other by more than the picture's width.
    const reach = Math.min(Math.max(width, height) * 0.7, width);
    const craters = path(
      oval(-0.3 * radius, -0.2 * radius, 0.2 * radius) +
        oval(0.35 * radius, 0.3 * radius, 0.26 * radius) +
        oval(0.25 * radius, -0.5 * radius, 0.1 * radius),
      { fill: sky[2], opacity: 0.18 },
    );
    return (
      (night > 0.3 ? stars(width, height * 0.55, Math.round(night * 200), theme.seed, night) : '') +
      (night > 0.55 ? '' : rays(x * width, y * height, reach, 20, light, 0.3)) +
      this.put(
        x,
        y,
        1,
        halo(0, 0, radius * 4.5, light, 0.8),
        path(oval(0, 0, radius), { fill: rad(['#ffffff', lighter(light, 0.5), light], [0.4, 0.35, 0.7]) }),
        night > 0.55 ? craters : '',
      ) +
      each(clouds, (i) =>
        this.put(
          (i + 0.2 + this.chance() * 0.6) / clouds,
          0.16 + this.chance() * 0.2,
          1,
          cloud(0, 0, 1 + this.chance() * 0.7, lighter(sky[2], 0.85 - night * 0.7), 0.85 - night * 0.55),
        ),
      )
    );
  }

  /** From `y` down. It stays blue, and mirrors a little of the sky. */
  water(y: number, natural = '#1aa0e0'): Svg {
    const { sky, light } = this.theme;
    return (
      path(this.strip(y), {
        fill: lin([mix(this.colour(lighter(natural, 0.3)), sky[3], 0.35), [this.colour(natural), 0.3], this.colour(darker(natural, 0.35))]),
      }) +
      this.strew(90, y + 0.01, 1, () =>
        path(box(-24, 0, 20 + this.chance() * 44, 2.6, 2), { fill: light, opacity: 0.2 + this.chance() * 0.4 }),
      )
    );
  }

  /** A bank of fog. */
  mist = (y: number, strength = 0.6): Svg => {
    const fog = lighter(this.theme.sky[3], 0.2);
    return path(this.strip(y - 0.12, y + 0.08), {
      fill: lin([
        [fog, 0, 0],
        [fog, 0.6, strength],
        [fog, 1, 0],
      ]),
    });
  };
  /** Fireflies, sparks or dust in the light. */
  motes = (count: number, colour = this.theme.light): Svg => this.strew(count, 0.15, 0.95, () => halo(0, 0, 9, colour, 0.95));
  /** A beam of light that widens downwards, from 0, 0. */
  beam = (lean: number, length: number, wide: number, strength = 0.4): Svg =>
    path(`M-14 0H14L${lean + wide} ${length}H${lean - wide}z`, {
      fill: lin([
        [this.theme.light, 0, strength],
        [this.theme.light, 1, 0],
      ]),
    });
}

type Paint = (painter: Painter) => readonly Svg[];

/** A scenery's drawing, from what it does with a painter. Every second machine has it the other way round. */
export const painted =
  (paint: Paint) =>
  (theme: Theme, width: number, height: number): Svg =>
    group({ transform: theme.seed % 2 ? `translate(${n(width)} 0) scale(-1 1)` : undefined }, ...paint(new Painter(theme, width, height)));

/** Its lamps keep most of the night out. */
export const paintedRoom =
  (paint: Paint) =>
  (theme: Theme, width: number, height: number): Svg =>
    painted(paint)({ ...theme, night: theme.night * 0.5 }, width, height);

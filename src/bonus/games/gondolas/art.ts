import { FRAME, INK, type Tones, tones } from '../../../../assets/draw/colours.ts';
import { shadow } from '../../../../assets/draw/light.ts';
import { box, oval, ring } from '../../../../assets/draw/shapes.ts';
import { at, each, group, ink, lin, line, path, rad, round2 as n, type Svg } from '../../../../assets/draw/svg.ts';
import { metalEdge } from '../../../../assets/draw/ui/surfaces.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon } from '../../../../assets/package.ts';
import { bell, mallet, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { beam, disc, lamp, pointer, rim } from '../../look/wheel.art.ts';
import { worldOf } from '../../look/world.art.ts';

const gondolaColours = (['red', 'gold', 'blue', 'green'] as const).map(tones);

/** A big wheel by night, 700 wide, without its gondolas. */
const bigWheel = (): Svg => {
  const hubAt = [350, 350] as const;
  const places = ring(...hubAt, 10, 262);
  const beams = places.map(([x, y]) => `M350 350L${n(x)} ${n(y)}`).join('');
  return group(
    { filter: shadow(8, 10, 0.5) },
    line(beams, INK, 15) + line(beams, '#ffcf6a', 8),
    line(oval(...hubAt, 262), INK, 24) + line(oval(...hubAt, 262), '#ff5ac0', 15) + line(oval(...hubAt, 262), '#ffd0f0', 4),
    line(oval(...hubAt, 214), INK, 15) + line(oval(...hubAt, 214), '#8a5cff', 8),
    ring(...hubAt, 40, 262)
      .map(([x, y], i) => path(oval(x, y, 5.5), { fill: i % 2 ? '#fffde0' : '#ffe25a' }))
      .join(''),
  );
};

/** From its hub down to the ground: 600 × 760. */
const stand = (): Svg => {
  const legs = 'M300 20L70 730M300 20L530 730';
  const feet = box(18, 716, 104, 34, 14) + box(478, 716, 104, 34, 14);
  return (
    line(legs, INK, 34) +
    line(legs, lin(['#ff9ad0', '#9a2cb8', '#4a1080']), 24) +
    ink(feet, 10) +
    path(feet, { fill: lin(['#e88ae0', '#9a2cb8', '#4a1080']) })
  );
};

/** All of it, 290 wide. */
const hero = (): Svg => {
  const legs = 'M350 350L190 730H510z';
  return at(
    12,
    2,
    0.376,
    line(legs, INK, 54) +
      line(legs, lin(['#ffb0e0', '#c84cd8', '#7a2cc0']), 34) +
      bigWheel() +
      ring(350, 350, 10, 262)
        .map(([x, y], i) => {
          const cabin = box(x - 44, y - 34, 88, 84, 30);
          return (
            ink(cabin, 20) + path(cabin, { fill: lin(gondolaColours[i % 4]!) }) + path(box(x - 28, y - 18, 56, 26, 12), { fill: '#fffbe0' })
          );
        })
        .join('') +
      ink(oval(350, 350, 54), 20) +
      path(oval(350, 350, 54), { fill: lin(FRAME) }),
  );
};

/** A ticket, torn off at both ends. */
const ticket = (face: Tones): Svg => {
  const d = 'M20 6H220Q234 6 234 20V78A18 18 0 0 0 234 114V280Q234 294 220 294H20Q6 294 6 280V114A18 18 0 0 0 6 78V20Q6 6 20 6z';
  return (
    ink(d, 10, { filter: shadow(6, 7, 0.5) }) +
    path(d, { fill: lin(face) }) +
    path(box(14, 12, 212, 52, 10), { fill: '#fff', opacity: 0.22 }) +
    each(11, (i) => path(oval(30 + i * 18, 96, 3.6), { fill: INK, opacity: 0.5 })) +
    metalEdge(d, 5)
  );
};

export default art('canal_carnival_bonus', {
  pictures: {
    ...worldOf(683, 'fair', 'violet night'),
    'big-wheel': drawing(700, 700, bigWheel, { over: 30, maxScale: 1.5 }),
    stand: drawing(600, 760, stand, { over: 10, maxScale: 1.5 }),
    disc: drawing(
      600,
      600,
      () =>
        disc(
          Array.from({ length: 8 }, (_, i) => gondolaColours[i % 4]!),
          { seam: '#fffbe0' },
        ),
      { over: 24, maxScale: 1 },
    ),
    rim: drawing(600, 600, () => rim(FRAME, 16, lamp('#ff9ad0', '#ffe25a'), 40), { over: 30, maxScale: 1 }),
    beam: drawing(600, 600, () => beam(8), { maxScale: 1 }),
    pointer: drawing(80, 110, () => pointer(tones('purple'), tones('gold')), { over: 8 }),
    go: drawing(
      200,
      200,
      () =>
        ink(oval(100, 100, 92), 10, { filter: shadow(5, 6, 0.5) }) +
        path(oval(100, 100, 92), { fill: rad(tones('green'), [0.4, 0.25, 0.9]) }) +
        line(oval(100, 100, 86), lin(FRAME), 9),
    ),
    'ticket-gold': drawing(240, 300, () => ticket(tones('gold')), { over: 12 }),
    'ticket-blue': drawing(240, 300, () => ticket(tones('blue')), { over: 12 }),
    'ticket-red': drawing(240, 300, () => ticket(tones('red')), { over: 12 }),
    'ticket-purple': drawing(240, 300, () => ticket(tones('purple')), { over: 12 }),
    hero: drawing(290, 290, hero, { over: 10, maxScale: 2 }),
    popcorn: icon('popcorn', 150),
  },
  songs: { music: songIn('fair', 683, 128) },
  sounds: {
    tick: effect(0.12, -25, (into) => mallet(into, { note: 76, length: 0.07 })),
    arrives: effect(0.9, -18, (into) => run(into, [72, 76, 79, 84], 0.07, bell)),
  },
});

import { FRAME, INK, type Tones } from '../../../../assets/draw/colours.ts';
import { GOLD, label } from '../../../../assets/draw/letters.ts';
import { bevel, glint, halo, rays, shadow } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, poly, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, ink, lin, line, path, rad, type Svg, within } from '../../../../assets/draw/svg.ts';
import { coin } from '../../../../assets/draw/treasure.ts';
import { metalEdge } from '../../../../assets/draw/ui/surfaces.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, clink, crash, hat, mallet, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';

/** A playing card with one large sign. */
const ace = (sign: string, [light, full, dark]: Tones): Svg => {
  const sheet = box(42, 18, 172, 220, 22);
  return (
    ink(sheet, 14, { filter: shadow(6, 6, 0.5) }) +
    path(sheet, { fill: lin(['#ffffff', '#f4ecff', '#d8c8f0']) }) +
    within(sheet, rays(128, 128, 190, 18, light, 0.35), halo(128, 132, 90, '#ffffff', 0.9)) +
    line(box(54, 30, 148, 196, 14), full, 5) +
    at(66, 66, 124 / 256, noto(sign)) +
    label('A', 74, 62, 46, { fill: [light, full, dark] }) +
    label('A', 184, 216, 46, { fill: [light, full, dark] }) +
    glint(192, 44, 20)
  );
};
const red: Tones = ['#ff9c8c', '#f2344a', '#7a0430'];
const black: Tones = ['#8a7cc0', '#3c2a78', '#180a3c'];

/** Dark red lacquer with an arch on top: the reels look out of its middle. 760 × 620. */
const cabinet = (): Svg => {
  const body = 'M60 150C60 40 220 10 380 10C540 10 700 40 700 150V560Q700 606 654 606H106Q60 606 60 560z';
  return (
    ink(body, 20, { filter: shadow(18, 20, 0.6) }) +
    path(body, { fill: lin(['#f0486a', '#b01040', '#5a0428']), filter: bevel(8) }) +
    within(body, rays(380, 130, 460, 22, '#ffd0a0', 0.22), halo(380, 96, 260, '#ffe0a0', 0.55)) +
    metalEdge(body, 15) +
    path(box(96, 176, 568, 262, 26), { fill: '#1c0420' }) +
    metalEdge(box(96, 176, 568, 262, 26), 11) +
    each(
      9,
      (i) =>
        ink(oval(124 + i * 64, 470, 11), 5) +
        path(oval(124 + i * 64, 470, 10), { fill: rad(['#fffbe0', i % 2 ? '#ffb81c' : '#ff6a3c'], [0.4, 0.3, 0.8]) }),
    )
  );
};
/** The ace on its crest, under a crown. 240 × 200. */
const crest = (): Svg =>
  halo(120, 104, 110, '#ffe9a0', 0.8) +
  solid(
    [
      { d: 'M30 48Q120 4 210 48V104C210 152 170 180 120 196C70 180 30 152 30 104z', c: ['#8ae4ff', '#2a86f0', '#1238a8'], soft: 7 },
      { d: 'M62 40L52 4L90 24L120 -8L150 24L188 4L178 40z', c: FRAME.slice(0, 3) as unknown as Tones, soft: 4, seam: 5 },
    ],
    { line: 12 },
  ) +
  label('ACE', 120, 130, 76, { fill: GOLD });
/** The arm of the machine, which turns round its lower end. 90 × 300. */
const lever = (): Svg =>
  solid(
    [
      { d: box(36, 50, 18, 230, 9), c: ['#ffffff', '#b0bcd8', '#5a6488'], soft: 4 },
      { d: oval(45, 42, 40), c: red, round: true, soft: 6, gloss: [oval(32, 26, 12, 8)] },
      { d: oval(45, 272, 26), c: FRAME.slice(0, 3) as unknown as Tones, round: true, soft: 4, seam: 5 },
    ],
    { line: 12 },
  );
/** Holds the lever at the machine's side. 110 × 70. */
const mount = (): Svg =>
  solid(
    [
      { d: box(4, 8, 26, 54, 8), c: FRAME.slice(0, 3) as unknown as Tones, soft: 4 },
      { d: box(24, 20, 82, 30, 12), c: ['#ffffff', '#b0bcd8', '#5a6488'], soft: 4, seam: 5 },
    ],
    { line: 11 },
  );
/** What the machine stands on: lacquer between two columns of gold, on a step. 600 × 420. */
const foot = (): Svg => {
  const [body, step] = [box(60, 6, 480, 370, 14), box(10, 346, 580, 66, 20)];
  const column = (x: number) => path(box(x, 6, 22, 350, 6), { fill: lin(FRAME, [0, 0, 1, 0]), stroke: INK, 'stroke-width': 5 });
  return (
    ink(body, 14) +
    path(body, { fill: lin(['#5a0428', '#d02854', '#a01040', '#480424'], [0, 0, 1, 0]) }) +
    within(
      body,
      path(box(60, 0, 480, 120), {
        fill: lin([
          ['#1c0420', 0, 0.8],
          ['#1c0420', 1, 0],
        ]),
      }),
      halo(250, 250, 200, '#ffb0a0', 0.35),
    ) +
    column(84) +
    column(494) +
    ink(step, 14, { filter: shadow(10, 12, 0.6) }) +
    path(step, { fill: lin(['#f0486a', '#b01040', '#5a0428']), filter: bevel(6) }) +
    metalEdge(step, 9)
  );
};
const coins = (): Svg => coin(128, 128, 112);
const pile = (): Svg =>
  at(0, 40, 0.66, coins()) + at(90, 40, 0.66, coins()) + at(44, 6, 0.66, coins()) + path(star(200, 52, 4, 26, 8), { fill: '#ffffff' });
const sack = (): Svg => halo(128, 128, 120, '#ffd84a', 0.7) + noto('money-bag');
const felt = (): Svg =>
  path(
    poly([
      [0, 0],
      [200, 0],
      [200, 200],
      [0, 200],
    ]),
    { fill: lin(['#ffffff', '#e8e0f8', '#c8b8e8'], [0, 0, 1, 0]) },
  ) +
  path(box(0, 0, 200, 200), {
    fill: lin([
      ['#1c0430', 0, 0.55],
      ['#1c0430', 0.2, 0],
      ['#1c0430', 0.8, 0],
      ['#1c0430', 1, 0.55],
    ]),
  });

/** In the order of their worth. */
const symbols = {
  coins,
  pile,
  sack,
  gems: () => noto('gem-stone'),
  pack: () => at(14, 6, 0.9, ace('joker', ['#c8a0ff', '#8a3ce0', '#3c0c80'])),
  club: () => ace('club-suit', black),
  diamond: () => ace('diamond-suit', red),
  heart: () => ace('heart-suit', red),
  spade: () => ace('spade-suit', black),
};

const wins = { SMALL: 72, MEDIUM: 74, BIG: 76, HUGE: 79 };

export default [
  art('AceMachine/MainScreen', {
    pictures: {
      ...landscape('hall', { machine: 77, scenery: 'stage', light: 'red and gold' }),
      cabinet: drawing(760, 620, cabinet, { over: 30, maxScale: 1.5 }),
      crest: drawing(240, 200, crest, { over: 24 }),
      lever: drawing(90, 300, lever, { over: 14 }),
      mount: drawing(110, 70, mount, { over: 10 }),
      foot: drawing(600, 420, foot, { over: 24 }),
      felt: drawing(200, 200, felt, { over: 0, detail: 0.5 }),
    },
    sounds: {
      spin: effect(0.6, -26, (into) => run(into, [1, 2, 3, 4, 5, 6, 7, 8, 9, 10], 0.058, hat, { length: 0.04, band: 2200 })),
      stop: effect(
        0.3,
        -20,
        (into) => (thump(into, { length: 0.1 }), clink(into, { note: 79 }), hat(into, { at: 0.02, band: 2800, length: 0.05 })),
      ),
      ...Object.fromEntries(
        Object.entries(wins).map(([name, top], i) => [
          `win-${name}`,
          effect(0.8 + i * 0.7, -19 + i * 1.2, (into) => {
            run(into, [60, 64, 67, top - 4, top], 0.07, i > 1 ? brass : mallet, { length: 0.2 + i * 0.1 });
            run(into, [top, top + 5, top + 12], 0.08, bell, { at: 0.36 });
            sparkle(into, 0.3, 0.4 + i * 0.6, 8 + i * 8);
            if (i > 1) crash(into, { at: 0.34 });
            clink(into, { note: top + 12, at: 0.3 });
          }),
        ]),
      ),
    },
  }),
  art('AceMachine/MainScreen/Reel', { pictures: drawEach(symbols, '', (draw) => symbolDrawing(150, draw)) }),
  art('AceMachine/MainScreen/WinAnimation', {}),
  art('AceMachine/Popups/WinningScreen', {}),
  art('AceMachine/Widget/MSP', { pictures: { icon: icon('slot-machine', 96), ace: symbolDrawing(60, () => ace('spade-suit', black)) } }),
];

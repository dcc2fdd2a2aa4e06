import { COLOURS } from '../../../assets/draw/colours.ts';
import { random } from '../../../assets/draw/random.ts';
import { box, oval, poly } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, group, lin, line, path, type Stop, type Svg, within } from '../../../assets/draw/svg.ts';
import { drawing, drawEach, icon, symbolDrawing } from '../../../assets/package.ts';
import { bend, trailAt } from './pinecrest.ts';

/** The ground of a map: one for lying and one for upright screens. */
export const ground = (
  draw: (width: number, height: number) => Svg,
  name: string,
  [width, height] = [1120, 470],
  [upWidth, upHeight] = [640, 760],
) => ({
  [name]: drawing(width!, height!, () => draw(width!, height!), { over: 0, maxScale: 1.5 }),
  [`${name}-upright`]: drawing(upWidth!, upHeight!, () => draw(upWidth!, upHeight!), { over: 0, maxScale: 1.5 }),
});

/** A calm bay with a jetty, at whose end the guard stands. */
function bay(width: number, height: number): Svg {
  const chance = random(2);
  const waves = each(50, () => {
    const [x, y] = [chance() * (width - 60) + 10, chance() * (height - 20) + 10];
    return line(`M${x} ${y}q9 -10 18 0t18 0`, '#e0fff8', 4, { opacity: 0.45 });
  });
  const shore = `M0 0H${width}V${height * 0.2}Q${width * 0.75} ${height * 0.3} ${width / 2} ${height * 0.24}T0 ${height * 0.2}z`;
  const [broad, length] = height > width ? [116, height * 0.45] : [112, height * 0.41];
  const [left, top] = [(width - broad) / 2, height * (height > width ? 0.14 : 0.125)];
  const planks = each(Math.floor(length / 22), (i) => path(box(left, top + i * 22, broad, 20, 4), { fill: lin(['#f0bc80', '#b87840']) }));
  const posts = [left - 7, left + broad - 9].flatMap((x) =>
    [0.5, 1].map((part) => path(box(x, top + length * part - 30, 16, 40, 7), { fill: lin(['#c08048', '#6a3c1c']) })),
  );
  return (
    path(box(0, 0, width, height), { fill: lin(['#5ce0d0', '#1488b8']) }) +
    waves +
    path(shore, { fill: '#fff4c8', transform: 'translate(0 12)', opacity: 0.7 }) +
    path(shore, { fill: lin(['#a8e07a', '#f4d890']) }) +
    path(box(left + 4, top + 12, broad, length + 4, 6), { fill: '#0a4a70', opacity: 0.4 }) +
    planks +
    posts.join('')
  );
}

/** Meadows and ploughed fields. */
function farm(width: number, height: number): Svg {
  const chance = random(3);
  const fields = each(9, (i) => {
    const [x, y] = [((i * 0.37) % 1) * width - 60, Math.floor(i / 3) * (height / 3) + chance() * 40];
    const tones = [
      ['#f4d868', '#d8a838'],
      ['#a4e060', '#5cb440'],
      ['#d8a468', '#a87040'],
    ][i % 3]!;
    const rows = each(6, (row) => line(`M${x + 12} ${y + 14 + row * 20}q90 -14 180 0`, tones[1]!, 6, { opacity: 0.7 }));
    return path(box(x, y, 204, 132, 30), { fill: lin(tones) }) + rows;
  });
  const way = `M-20 ${height * 0.5}Q${width * 0.25} ${height * 0.34} ${width * 0.5} ${height * 0.5}T${width + 20} ${height * 0.5}`;
  return (
    path(box(0, 0, width, height), { fill: lin(['#a8e868', '#4cac48']) }) + fields + line(way, '#b88850', 44) + line(way, '#f0d09c', 34)
  );
}

/** Candy hills under a pink sky with clouds of candy floss, strewn with sprinkles: larger sweets would peep out behind the steps. */
function hills(width: number, height: number): Svg {
  const crest = (y: number, bow: number) => `M0 ${y}Q${width * 0.25} ${y - bow} ${width / 2} ${y}T${width} ${y}`;
  const tones = [
    ['#ffb0e0', '#e070c0'],
    ['#d08af0', '#9a58d8'],
    ['#8ad8f8', '#48a0e0'],
    ['#b4f0a0', '#5cc878'],
  ];
  const floss = [
    [0.16, 0.12, 1],
    [0.5, 0.22, 0.7],
    [0.9, 0.09, 0.8],
  ].map(([x, y, scale]) =>
    path([oval(-44, 8, 34), oval(0, -10, 46), oval(46, 6, 36), box(-78, 4, 160, 38, 19)].join(''), {
      fill: lin(['#ffffff', '#ffc0dc']),
      opacity: 0.75,
      transform: `translate(${width * x!} ${height * y!}) scale(${scale})`,
    }),
  );
  const chance = random(21);
  const sprinkles = (hill: number, top: number) =>
    each(Math.round(width / 14), (i) => {
      const [x, y, angle] = [chance() * width, top - 70 + chance() * (height - top + 70), chance() * Math.PI];
      const long = 9 + hill * 2;
      return line(
        `M${x.toFixed(1)} ${y.toFixed(1)}l${(long * Math.cos(angle)).toFixed(1)} ${(long * Math.sin(angle)).toFixed(1)}`,
        ['#ffffff', '#fff08a', '#ff8ac8', '#7ae8ff'][i % 4]!,
        5 + hill,
      );
    });
  return (
    path(box(0, 0, width, height), { fill: lin(['#ffe8b8', '#ffa8c8']) }) +
    path(oval(width * 0.8, height * 0.2, 48), { fill: '#fff8d0' }) +
    floss.join('') +
    tones
      .map((tone, i) => {
        const top = height * (0.34 + i * 0.16);
        const edge = crest(top, (i % 2 ? -1 : 1) * 70);
        const hill = `${edge}V${height}H0z`;
        return (
          path(hill, { fill: lin(tone) }) +
          within(hill, group({ opacity: 0.6 }, sprinkles(i, top)), line(edge, '#ffffff', 8, { opacity: 0.35 }))
        );
      })
      .join('')
  );
}

const trail = (d: string) => line(d, '#e8c48a', 30);
/** One bend of the trail, a little longer, so that no gap shows before the next. */
const trailBend = drawing(
  bend.width + 4,
  2 * bend.high + 40,
  () => {
    const yOf = (x: number) => 20 + bend.high + trailAt((x / bend.width) * bend.items);
    return trail(
      `M${Array.from({ length: 43 }, (_, i) => (i - 1) * 19)
        .map((x) => `${x} ${yOf(x).toFixed(1)}`)
        .join('L')}`,
    );
  },
  { over: 0 },
);

/** Mountains in autumn, and a meadow before them: upright a large one, with room for all of the trail. */
function mountains(width: number, wholeHeight: number): Svg {
  const isUpright = wholeHeight > width;
  const height = wholeHeight * (isUpright ? 0.6 : 1);
  const chance = random(493);
  const ridge = (y: number, high: number, apart: number) => {
    const peaks = Array.from(
      { length: Math.ceil(width / apart) + 1 },
      (_, i) => `L${i * apart + apart / 2} ${y - high * (0.6 + 0.4 * chance())}L${(i + 1) * apart} ${y}`,
    );
    return `M0 ${height}V${y}${peaks.join('')}V${height}z`;
  };
  const tree = (i: number, x: number, y: number, size = 1) =>
    path(`M${x} ${y}l${20 * size} ${-58 * size}l${20 * size} ${58 * size}z`, {
      fill: lin(
        [
          ['#ffc04a', '#f07a2a'],
          ['#e85a3a', '#a8302a'],
          ['#a8c44a', '#5c8a2c'],
        ][i % 3]!,
      ),
    });
  const trees = each(26, (i) => tree(i, (i / 26) * width + 24 * chance(), height * (0.6 + 0.12 * chance())));
  /** Below the trail the meadow falls to a lake, with woods on its shore. */
  const shore = (y: number) => `M0 ${y}Q${width * 0.25} ${y - 44} ${width / 2} ${y}T${width} ${y}V${wholeHeight}H0z`;
  const lake = () =>
    path(shore(wholeHeight * 0.84), { fill: lin(['#a8c858', '#5c8a34']) }) +
    each(15, (i) => tree(i, (i / 15) * width + 20 * chance() - 10, wholeHeight * (0.875 + 0.025 * chance()), 1.5)) +
    path(shore(wholeHeight * 0.9), { fill: lin(['#8ae0f0', '#2c84c0']) }) +
    each(9, (i) =>
      line(`M${chance() * width} ${wholeHeight * (0.905 + 0.002 * i)}h${50 + 40 * chance()}`, '#ffffff', 4, { opacity: 0.5 }),
    ) +
    path(shore(wholeHeight * 0.94), { fill: lin(['#b8d868', '#5c9a34']), stroke: '#e8d898', 'stroke-width': 7 });
  return (
    path(box(0, 0, width, height), { fill: lin(['#ffd8a0', '#f8a878']) }) +
    path(oval(width * 0.74, height * 0.18, 52), { fill: '#fff4c8' }) +
    path(ridge(height * 0.5, height * 0.34, 250), { fill: lin(['#f4f0ff', '#b08ac0']) }) +
    path(ridge(height * 0.6, height * 0.22, 170), { fill: lin(['#c89ac8', '#8a5a90']) }) +
    trees +
    path(box(0, height * 0.7, width, wholeHeight - height * 0.7), { fill: lin(['#c8d86a', '#6a9a3c']) }) +
    (isUpright
      ? lake()
      : trail(`M-10 ${height * 0.84}Q${width * 0.25} ${height * 0.76} ${width / 2} ${height * 0.84}T${width + 10} ${height * 0.84}`))
  );
}

/** An arrow of wood on a post. */
const signpost = symbolDrawing(150, () =>
  solid([
    { d: box(112, 60, 32, 186, 8), c: ['#c8824a', '#8a4c20', '#4c240c'], dir: [0, 0, 1, 0], soft: 4 },
    { d: 'M28 44H184L236 92L184 140H28z', c: ['#f4c88a', '#c8844a', '#7a4418'], soft: 6, seam: 6 },
  ]),
);
/** Where the amounts of a coin grab are written. */
const prizeBoard = drawing(
  250,
  210,
  () =>
    solid([
      { d: box(26, 20, 18, 190, 4), c: ['#c8824a', '#8a4c20', '#4c240c'], dir: [0, 0, 1, 0], soft: 3 },
      { d: box(206, 20, 18, 190, 4), c: ['#c8824a', '#8a4c20', '#4c240c'], dir: [0, 0, 1, 0], soft: 3 },
      { d: 'M4 34L125 2L246 34V52L125 22L4 52z', c: ['#f08a6a', '#c0442c', '#701c10'], soft: 4 },
      { d: box(20, 48, 210, 142, 8), c: ['#7a4a8a', '#4c2460', '#2a1038'], soft: 5 },
    ]),
  { over: 8 },
);

const stepping = ([light, full, dark]: readonly [Stop, Stop, Stop, ...unknown[]]) =>
  symbolDrawing(170, () =>
    solid([
      { d: oval(128, 146, 116, 84), c: [full, dark, dark], soft: 5 },
      { d: oval(128, 118, 116, 84), c: [light, full, dark], soft: 6, seam: 6 },
    ]),
  );

const barn = ([light, full, dark]: readonly [Stop, Stop, Stop, ...unknown[]]) =>
  symbolDrawing(200, () => {
    const beams = [58, 130].map((x) => line(`M${x} 142L${x + 68} 228M${x + 68} 142L${x} 228`, '#fff4e0', 7)).join('');
    return (
      solid([
        { d: poly([[24, 236], [24, 120], [128, 40], [232, 120], [232, 236]]), c: [light, full, dark], soft: 6 }, // prettier-ignore
        { d: poly([[6, 124], [128, 18], [250, 124], [232, 146], [128, 56], [24, 146]]), c: ['#ffffff', '#f0e0d0', '#b09888'], seam: 6 }, // prettier-ignore
        { d: box(56, 138, 144, 98, 5), c: [full, dark, dark], seam: 7 },
        { d: oval(128, 96, 20), c: ['#5a3020', '#3a1810', '#200808'], seam: 5 },
      ]) +
      beams +
      line('M128 140V232', '#fff4e0', 7)
    );
  });

export const buildingPictures = {
  ...ground(bay, 'bay', [1120, 486], [640, 950]),
  ...ground(farm, 'farm', [1120, 486], [640, 950]),
  ...drawEach({ 1: COLOURS.red, 2: COLOURS.blue, 3: COLOURS.gold, 4: COLOURS.purple }, 'barn-', barn),
  ...drawEach({ 1: 'sailboat', 2: 'speedboat', 3: 'ferry', 4: 'passenger-ship' }, 'boat-', (name) => icon(name, 200)),
  ...ground(hills, 'hills', [1130, 430], [640, 1000]),
  ...ground(mountains, 'mountains', [1130, 430], [640, 1000]),
  trail: trailBend,
  signpost,
  'prize-board': prizeBoard,
  wheel: icon('ferris-wheel', 170),
  tent: icon('camping', 170),
  tree: icon('evergreen-tree', 270),
  deer: icon('deer', 190),
  mushroom: icon('mushroom', 74),
  crystal: icon('hiking-boot', 120),
  step: stepping(COLOURS.purple),
  'step-gold': stepping(COLOURS.gold),
  present: icon('wrapped-gift', 200),
  hero: icon('frog', 160),
  members: icon('busts-in-silhouette', 150),
  guard: icon('guard', 200),
  dog: icon('dog-face', 160),
  contract: icon('scroll', 150),
  sail: icon('triangular-flag', 64),
  more: icon('seedling', 64),
  feed: icon('carrot', 64),
  sheaf: icon('sheaf-of-rice', 90),
  cow: icon('cow-face', 150),
  pig: icon('pig-face', 80),
  rabbit: icon('rabbit-face', 80),
  goat: icon('goat', 80),
};

import { INK } from './colours.ts';
import { GOLD } from './letters.ts';
import { bevel, glint, shadow } from './light.ts';
import { random } from './random.ts';
import { box, oval } from './shapes.ts';
import { each, group, ink, lin, line, path, type Svg, within } from './svg.ts';
import { coin, METAL } from './treasure.ts';

const glass = 'M62 62H198C204 92 240 104 244 142V252Q244 288 208 288H52Q16 288 16 252V142C20 104 56 92 62 62z';

/** The coins of a full jar, seen through its glass. */
export const jarCoins = (): Svg => {
  const chance = random(4);
  const fallen = Array.from({ length: 15 }, (_, layer) =>
    each(9, (i) => {
      const [x, y] = [8 + i * 31 + (layer % 2) * 15 + chance() * 8, 292 - layer * 15];
      return group(
        {
          transform: `translate(${Math.round(x)} ${Math.round(y)}) rotate(${Math.round(chance() * 50 - 25)}) scale(1 ${(0.5 + chance() * 0.4).toFixed(2)})`,
        },
        coin(0, 0, 21),
      );
    }),
  );
  return within(
    glass,
    path(glass, { fill: '#8a4206' }),
    ...fallen,
    path(glass, {
      fill: lin([
        ['#fff6b8', 0, 0.25],
        ['#fff', 0.3, 0],
        ['#5a1c02', 1, 0.4],
      ]),
    }),
  );
};

/** A big glass with a gold lid, and a coin on its label. What is in it lies beneath this picture. */
export const jar = (): Svg =>
  line(glass, INK, 13, { filter: shadow(8, 8, 0.5) }) +
  path(glass, {
    fill: lin([
      ['#e8f8ff', 0, 0.34],
      ['#a8e0ff', 0.5, 0.12],
      ['#7ab4ff', 1, 0.34],
    ]),
  }) +
  line(glass, '#dff6ff', 5, { opacity: 0.9 }) +
  line('M36 150C38 126 56 118 66 106', '#ffffff', 12, { opacity: 0.85 }) +
  line('M34 176V232', '#ffffff', 12, { opacity: 0.6 }) +
  line('M228 156V236', '#ffffff', 6, { opacity: 0.45 }) +
  ink(box(42, 14, 176, 52, 14), 12, { filter: shadow(4, 4, 0.5) }) +
  path(box(42, 14, 176, 52, 14), { fill: lin(GOLD), filter: bevel(5, '#8a3c00') }) +
  each(11, (i) => line(`M${56 + i * 15} 24V56`, '#a85406', 4, { opacity: 0.5 })) +
  path(box(50, 18, 160, 14, 7), { fill: '#fff', opacity: 0.5 }) +
  ink(oval(130, 190, 50, 46), 8, { filter: shadow(4, 4, 0.45) }) +
  path(oval(130, 190, 50, 46), { fill: lin(['#fffaea', '#ffe9b8', '#f0c47a']) }) +
  line(oval(130, 190, 43, 39), lin(METAL), 4) +
  coin(130, 190, 30) +
  glint(206, 104, 22);

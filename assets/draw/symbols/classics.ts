/*
 * Draws the classic reel symbols as SVG strings by stacking strokes and fills of shared outlines.
 * The seven passes its path through rimmed, which reuses it for the rim, the face and the clip of
 * the gloss. The bars come from one function that draws a plate at the top of the field and then
 * moves it down. The bell is built from solid pieces with its highlights laid over them.
 */
import { darker, type Tones } from '../colours.ts';
import { GOLD, label } from '../letters.ts';
import { bevel, glint, shadow } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { solid } from '../solid.ts';
import { at, ink, lin, line, path, within } from '../svg.ts';
import { METAL } from '../treasure.ts';

const bell =
  'M128 34C150 34 158 46 162 58C196 72 206 104 206 138C206 166 214 176 228 188C234 194 230 204 222 204L34 204C26 204 22 194 28 188C42 176 50 166 50 138C50 104 60 72 94 58C98 46 106 34 128 34z';
const seven =
  'M40 44C40 38 44 34 50 34L214 34C220 34 224 38 224 44L224 78C224 84 222 88 218 92C184 124 160 168 156 214C155 220 152 224 146 224L92 224C86 224 82 220 83 214C90 170 112 128 146 96L96 96C88 96 84 100 82 106C80 112 76 114 70 114L48 114C44 114 40 110 40 104z';

/** The most valued symbols: a face in a gold rim. */
const rimmed = (d: string, tones: Tones) =>
  ink(d, 30, { filter: shadow(5, 4, 0.5) }) +
  line(d, lin(GOLD), 18, { filter: bevel(2.5, '#7a3200', 0.8, 0.5) }) +
  ink(d, 4) +
  path(d, { fill: lin(tones), filter: bevel(6, darker(tones[2], 0.3), 0.7) }) +
  within(
    d,
    path('M0 0H256V104C190 128 70 118 0 150z', {
      fill: lin([
        ['#fff', 0, 0.5],
        ['#fff', 1, 0.08],
      ]),
    }),
  );

/**
 * Inside, y counts from the top of the plate; only the surrounding at call knows the final height.
 * A plate is 66 high, so the label at 33 sits on its middle line.
 */
const bar = (y: number, light: string, dark: string) => {
  // A width of 224 from x 16 leaves 16 free on both sides. Outline and gold fill share this path
  // so that their edges agree.
  const plate = box(16, 0, 224, 66, 14);
  return at(
    0,
    y,
    1,
    ink(plate, 10, { filter: shadow(4, 3, 0.45) }),
    path(plate, { fill: lin(GOLD), filter: bevel(3, '#7a3200') }),
    path(box(25, 9, 206, 48, 8), { fill: lin([light, dark]), filter: bevel(3, '#14021f', 0.4) }),
    label('BAR', 128, 33, 50, { fill: GOLD, spacing: 12, lineWidth: 7, drop: 2 }),
    path(box(28, 11, 200, 15, 6), { fill: '#fff', opacity: 0.14 }),
  );
};

export const classics = {
  // The clapper comes first and the bell covers its upper part. It reaches down to y 234, so 30
  // show below the bell's edge at 204.
  bell: () =>
    solid([
      { d: oval(128, 212, 26, 22), c: METAL, round: true, soft: 4 },
      { d: bell, c: ['#fff4a8', '#ffc51f', '#c96a04'], dir: [0.1, 0, 0.8, 1], soft: 8 },
    ]) +
    path('M50 146C96 160 160 160 206 146L208 164C160 178 96 178 49 164z', { fill: '#b35504', opacity: 0.55 }) +
    line('M50 146C96 160 160 160 206 146', '#fff3b0', 4, { opacity: 0.9 }) +
    path('M96 74C76 86 70 112 70 140C78 142 86 143 92 144C90 118 96 92 112 72C106 70 100 71 96 74z', {
      fill: lin([
        ['#fff', 0, 0.95],
        ['#fff', 1, 0.15],
      ]),
    }) +
    glint(182, 84, 26),
  // Half of a stroke lies outside its path, so the widths 30, 18 and 4 reach out 15, 9 and 2. From
  // the outside in this shows 6 of ink, 7 of gold and 2 of ink before the face begins. The path
  // must stay at least 15 from the border of the field, or the rim is cut off.
  seven: () => rimmed(seven, ['#ff7a5c', '#ee1730', '#8a0327']) + glint(206, 46, 26),
  // Steps of 75 leave 9 between plates of 66, and the last one ends at 236. The outlines reach 5
  // out from each plate, so they close that gap.
  bar: () => bar(20, '#ff4d6d', '#a80736') + bar(95, '#5a54f0', '#1c1182') + bar(170, '#27c26b', '#04603d'),
};
